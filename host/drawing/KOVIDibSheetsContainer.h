#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDibSheetsContainer);
KOV_DECLARE_HANDLE(KOVIDibSheetsContainerObservable);
KOV_DECLARE_HANDLE(KOVIDibSheetsContainerObserver);
KOV_DECLARE_HANDLE(KOVIDibViewsContainer);

/// The drawing as container of its sheets, which are numbered from 1.
class KOVIDibSheetsContainer : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDibSheetsContainer, KOVBaseUnknown)
public:
    virtual HRESULT GetNumberOfSheets(int& count) = 0;
    /// E_FAIL for a sheet of another drawing.
    virtual HRESULT GetSheetNumber(const KOVIDibViewsContainer_var& sheet, int& number) = 0;
};

/// A sheet as container of its views.
class KOVIDibViewsContainer : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDibViewsContainer, KOVBaseUnknown)
public:
    virtual int GetNumberOfViews() = 0;
};

/// Hears of the sheets of a drawing.
class KOVIDibSheetsContainerObserver : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDibSheetsContainerObserver, KOVBaseUnknown)
public:
    virtual HRESULT OnSheetAdded(const KOVBaseUnknown_var& sheet) = 0;
    /// The sheet is about to go: it is still there, and still counted and numbered.
    virtual HRESULT OnSheetRemoved(const KOVBaseUnknown_var& sheet) = 0;
    virtual HRESULT OnSheetMoved(const KOVBaseUnknown_var& sheet) = 0;
    /// The sheet, or a view on it, has another name, size, place or scale.
    virtual HRESULT OnSheetRenamed(const KOVBaseUnknown_var& sheet) = 0;
};

/// The observers of a drawing's sheets are held weakly and count once.
class KOVIDibSheetsContainerObservable : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDibSheetsContainerObservable, KOVBaseUnknown)
public:
    virtual HRESULT Register(const KOVIDibSheetsContainerObserver_var& observer) = 0;
    virtual HRESULT Unregister(const KOVIDibSheetsContainerObserver_var& observer) = 0;

    using SheetEvent = HRESULT (KOVIDibSheetsContainerObserver::*)(const KOVBaseUnknown_var& sheet);
    virtual void Notify(SheetEvent event, const KOVBaseUnknown_var& sheet) = 0;
};
