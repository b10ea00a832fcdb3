#pragma once
#include "KOVCollections.h"
#include "KOVDrwAnnotationVisuData.h"
#include "KOVIDrwPrivateText.h"
#include "KOVPrintMode.h"
#include <vector>

class KOVDrwTextGroup;

/// The same for a rich text.
struct KOVDrwComplexTextVisuData : KOVDrwAnnotationVisuData {
    KOVDrwFrameData textFrameData;
    float lineSpacing = 0;
    float charSlant = 0;
    float wrappingWidth = 0;
    // Parts of the font's height.
    float superscriptOffset = 0.725f;
    float subscriptOffset = 0.2772f;
    float superscriptSize = 0.604f;
    float subscriptSize = 0.604f;
    int subTextFrame = 0;
    int lineSpacingMode = 0;
    int symbolFontMode = 0;
    int textBackField = 0; ///< other than 0: a superscript stands above the subscript beside it
    KOVDrwAnnotationKind annotationKind = KOVKindText;
    KOVDrwWrappingMode wrappingMode = KOVNotWrapped;
    KOVPrintMode printMode = KOVOnScreen;

    /// The groups of the stored text with their lengths, when they were given other values to show; what comes behind
    /// one of them is more of its value. Empty when each group stands for itself.
    struct StoredGroup {
        const KOVDrwTextGroup* group;
        int length;
    };
    std::vector<StoredGroup> storedGroups;

    KOVListValKOVUnicodeString applicationKeyValues; ///< by the number of the key
    KOVListValKOVUnicodeString eaAttributeValues;
    KOVRawCollint eaAttributeIndexes; ///< the attribute of each of these values
    KOVDrwTextOwner ownerType = KOVTextOwnerNone;
    bool allUnderlined = false;
};
