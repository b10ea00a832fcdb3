#pragma once
#include <memory>

class KOVBaseUnknown;

/// Gives a table the selection and the focus back that it had, after others were needed for a while:
///
///     const KOVKeptTableSelection selection(table);
///     editor->SelectCells(row, 1, row, 1);
///     editor->SetPicture(picture);
class KOVKeptTableSelection {
public:
    explicit KOVKeptTableSelection(KOVBaseUnknown* table);
    ~KOVKeptTableSelection();
    KOVKeptTableSelection(const KOVKeptTableSelection&) = delete;

private:
    struct Kept;
    const std::unique_ptr<const Kept> kept_;
};
