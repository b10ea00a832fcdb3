#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

// Texts and tables of a definition that each label has of its own. They know what they were given, and follow the
// element that they were made from in all that the label's user left so; their place always follows.

/// Puts a copy of an element into a label; null when that failed.
KOVBaseUnknown_var KOVMakeLabelElement(const KOVBaseUnknown_var& source, const KOVBaseUnknown_var& label);
/// Brings a copy in line with its element. False for a text that has to be made anew, as it shows another picture or
/// other words around values now.
bool KOVRefreshLabelElement(const KOVBaseUnknown_var& source, const KOVBaseUnknown_var& copy);
/// Deletes a copy for another one, which gets its leaders, what is tied to it and its proxies, and is master after it.
void KOVReplaceLabelElement(const KOVBaseUnknown_var& old, const KOVBaseUnknown_var& made);
/// Whether somebody typed into a copy, or gave it another look.
bool KOVIsLabelElementChanged(const KOVBaseUnknown_var& copy);
/// Whether a copy was last given the words that an element has, as far as it noted them.
bool KOVWasGivenWordsOf(const KOVBaseUnknown_var& element, const KOVBaseUnknown_var& copy);
/// What a text or the cells of a table say, but for values that change by themselves.
KOVUnicodeString KOVGetWordsOfLabelElement(const KOVBaseUnknown_var& element);
