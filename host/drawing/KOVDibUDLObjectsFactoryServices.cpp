#include "KOVDibUDLObjectsFactoryServices.h"
#include "KOVBinding.h"
#include "KOVRep.h"

namespace {

/// Carries the record; its faces are extensions.
class KOVDibUDLAnnotation : public KOVBaseUnknown {
    KOV_CLASS(KOVDibUDLAnnotation, KOVBaseUnknown)
public:
    KOVDibUDLRecord record;
};

class KOVDibUDLTextWithLink : public KOVDibUDLAnnotation {
    KOV_CLASS(KOVDibUDLTextWithLink, KOVDibUDLAnnotation)
};

class KOVDibUDLTableWithLink : public KOVDibUDLAnnotation {
    KOV_CLASS(KOVDibUDLTableWithLink, KOVDibUDLAnnotation)
};

template <class I> class RecordFace : public I {
public:
    using I::I;

protected:
    KOVDibUDLRecord& GetRecord() { return KOVSysDynamicCast<KOVDibUDLAnnotation>(this)->record; }
    /// Keeps a value in the record.
    template <class T> HRESULT Keep(T KOVDibUDLRecord::*field, const T& value)
    {
        GetRecord().*field = value;
        return S_OK;
    }
};

using Record = KOVDibUDLRecord;

class KOVEUDLObject : public RecordFace<KOVIDibUDLObject> {
public:
    using RecordFace::RecordFace;
    HRESULT SetReference(const KOVUnicodeString& uuid) override { return Keep(&Record::reference, uuid); }
    HRESULT SetFontColor(int red, int green, int blue, int alpha) override
    {
        return Keep(&Record::red, red) | Keep(&Record::green, green) | Keep(&Record::blue, blue) |
               Keep(&Record::alpha, alpha);
    }
    HRESULT SetFontSize(double size) override { return Keep(&Record::fontSize, size); }
    HRESULT SetFontName(const KOVUnicodeString& name) override { return Keep(&Record::fontName, name); }
    HRESULT SetFontFamily(const KOVUnicodeString& name) override { return Keep(&Record::fontFamily, name); }
    HRESULT SetBold(bool bold) override { return Keep(&Record::bold, bold); }
    HRESULT SetItalic(bool italic) override { return Keep(&Record::italic, italic); }
};

class KOVEUDLSymbolComponent : public RecordFace<KOVIDibUDLSymbolComponent> {
public:
    using RecordFace::RecordFace;
    HRESULT SetIdentifier(const KOVUnicodeString& uuid) override { return Keep(&Record::identifier, uuid); }
    HRESULT SetFirstName(const KOVUnicodeString& name) override { return Keep(&Record::firstName, name); }
    HRESULT SetSecondName(const KOVUnicodeString& name) override { return Keep(&Record::secondName, name); }
    HRESULT SetTypeName(const KOVUnicodeString& name) override { return Keep(&Record::typeName, name); }
    HRESULT SetTransformation(const KOVMathTransformation2D& transformation) override
    {
        return Keep(&Record::transformation, transformation);
    }
};

class KOVEUDLWUQObject : public RecordFace<KOVIDibUDLWUQObject> {
public:
    using RecordFace::RecordFace;
    HRESULT SetRepresentation(const KOVRep_var& representation) override
    {
        return Keep(&Record::representation, representation);
    }
};

class KOVEUDLAnnotation : public RecordFace<KOVIDibUDLAnnotation> {
public:
    using RecordFace::RecordFace;
    HRESULT AddCell(const KOVIDibUDLAnnWithLink_var& cell) override
    {
        if (!cell || !IsAKindOf("KOVDibUDLTableWithLink")) return E_FAIL;
        GetRecord().cells.Append(cell);
        return S_OK;
    }
};

class KOVEUDLAnnWithLink : public RecordFace<KOVIDibUDLAnnWithLink> {
public:
    using RecordFace::RecordFace;
    HRESULT SetText(const KOVUnicodeString& text) override { return Keep(&Record::text, text); }
    HRESULT SetLinkName(const KOVUnicodeString& name) override { return Keep(&Record::linkName, name); }
    HRESULT SetCellIndex(int index) override { return Keep(&Record::cellIndex, index); }
    HRESULT SetPosition(double x, double y) override { return Keep(&Record::position, KOVMathPoint2D(x, y)); }
};

} // namespace

KOV_BOA(KOVIDibUDLObject, KOVEUDLObject, "KOVDibUDLAnnotation")
KOV_BOA(KOVIDibUDLSymbolComponent, KOVEUDLSymbolComponent, "KOVDibUDLAnnotation")
KOV_BOA(KOVIDibUDLWUQObject, KOVEUDLWUQObject, "KOVDibUDLAnnotation")
KOV_BOA(KOVIDibUDLAnnotation, KOVEUDLAnnotation, "KOVDibUDLAnnotation")
KOV_BOA(KOVIDibUDLAnnWithLink, KOVEUDLAnnWithLink, "KOVDibUDLTextWithLink")

KOVBaseUnknown_var KOVDibUDLObjectsFactoryServices::CreateDibUDLAnnotation() { return new KOVDibUDLAnnotation; }
KOVBaseUnknown_var KOVDibUDLObjectsFactoryServices::CreateDibUDLTextWithLink() { return new KOVDibUDLTextWithLink; }
KOVBaseUnknown_var KOVDibUDLObjectsFactoryServices::CreateDibUDLTableWithLink() { return new KOVDibUDLTableWithLink; }

const KOVDibUDLRecord* KOVDibUDLObjectsFactoryServices::GetRecord(const KOVBaseUnknown_var& object)
{
    const auto* annotation = KOVSysDynamicCast<KOVDibUDLAnnotation>(object.GetObject());
    return annotation ? &annotation->record : nullptr;
}
