// A scene as bytes: a mark, then each representation with what it holds after it. Numbers are as the machine has them.
#include "KOVSceneGraph.h"
#include "KOV2DCustomRep.h"
#include "KOVFont.h"
#include "KOVPixelImage.h"
#include "KOVVectorImage.h"
#include <algorithm>
#include <cstring>

namespace {

// Put copies numbers as the machine holds them. With the low byte first, the mark is written as
// the bytes 56 53 47 31; a machine of the other byte order finds another number here and turns the
// whole scene down.
constexpr std::uint32_t Mark = 0x31475356; // "VSG1"
/// No scene is nested deeper; bytes that say so are no scene.
constexpr int MaximumDepth = 200;

/// Limits stand before a representation that has some.
enum class Node : std::uint8_t { Bag, Custom, Limits };
// The values stand in the bytes and serve as indices into Needed in Make, so a new kind goes at
// the end and gets its count there. Another order would change what scenes written earlier mean.
enum class Kind : std::uint8_t { Line, Polygon, Rectangle, Arc, Symbol, Arrow, FixedArrow, Text, Picture };

/// A primitive as the numbers and texts that it was made from.
struct Record {
    Kind kind;
    std::vector<float> numbers;
    KOVUnicodeString text, font;
};

// Takes a primitive apart into numbers in the order in which Make reads them by index, so the two
// have to change together.
Record Describe(KOVBaseUnknown* primitive)
{
    // The type or the filling comes first, then x and y of each point: a line of two points gives
    // five numbers, from which Make gets (5 - 1) / 2 = 2 points again.
    auto describePoints = [](Kind kind, int type, const KOV2DPointsGP& points) {
        Record record{kind, {float(type)}, {}, {}};
        for (KOVMathPoint2Df point : points.GetPoints())
            record.numbers.insert(record.numbers.end(), {point.x, point.y});
        return record;
    };
    if (const auto* line = KOVSysDynamicCast<KOV2DLineGP>(primitive))
        return describePoints(Kind::Line, line->GetKind(), *line);
    if (const auto* polygon = KOVSysDynamicCast<KOV2DPolygonGP>(primitive))
        return describePoints(Kind::Polygon, polygon->IsFilled(), *polygon);
    if (const auto* rectangle = KOVSysDynamicCast<KOV2DRectangleGP>(primitive)) {
        const KOV2DBoundingBox box = rectangle->GetBox();
        return {Kind::Rectangle, {float(rectangle->IsFilled()), box.xmin, box.ymin, box.xmax, box.ymax}, {}, {}};
    }
    if (const auto* arc = KOVSysDynamicCast<KOV2DArcEllipseGP>(primitive))
        return {Kind::Arc,
                {float(arc->IsFilled()), arc->GetCentre().x, arc->GetCentre().y, arc->GetXRadius(), arc->GetYRadius(),
                 arc->GetStart(), arc->GetEnd()},
                {},
                {}};
    if (const auto* symbol = KOVSysDynamicCast<KOV2DSymbolGP>(primitive))
        return {Kind::Symbol,
                {float(symbol->GetType()), symbol->GetPoint().x, symbol->GetPoint().y, symbol->GetSize()},
                {},
                {}};
    if (const auto* arrow = KOVSysDynamicCast<KOV2DArrowSymbolGP>(primitive))
        return {Kind::Arrow,
                {float(arrow->GetType()), arrow->GetTip().x, arrow->GetTip().y, arrow->GetDirection().x,
                 arrow->GetDirection().y, arrow->GetLength(), arrow->GetAngle()},
                {},
                {}};
    if (const auto* arrow = KOVSysDynamicCast<KOV2DFixedArrowGP>(primitive))
        return {Kind::FixedArrow,
                {arrow->GetBottom().x, arrow->GetBottom().y, arrow->GetHead().x, arrow->GetHead().y,
                 arrow->GetHeadLength(), arrow->GetHeadAngle()},
                {},
                {}};
    if (const auto* picture = KOVSysDynamicCast<KOV2DImageGP>(primitive)) {
        const bool isVector = picture->GetImage()->IsAKindOf(KOVVectorImage::ClassName());
        Record record{Kind::Picture, {float(isVector)}, {}, {}};
        // The order differs from that of the rectangle above because Make fills the members of the
        // two boxes straight from these numbers.
        for (const KOV2DBoundingBox& box : {picture->GetWhole(), picture->GetBox()})
            record.numbers.insert(record.numbers.end(), {box.xmin, box.xmax, box.ymin, box.ymax});
        SEQUENCE_octet image;
        picture->GetImage()->Stream(image);
        record.text = KOVUnicodeString(std::u16string(image.begin(), image.end())); // a character for each byte
        return record;
    }
    const auto& run = *KOVSysDynamicCast<KOV2DGeometricTextGP>(primitive);
    const KOV2DGeometricTextGP::Style& style = run.GetStyle();
    return {Kind::Text,
            {run.GetOrigin().x, run.GetOrigin().y, style.height, style.spacing, style.ratio, style.slant,
             float(style.bold), style.angle, style.offset, float(style.symbolFont)},
            run.GetText(),
            run.GetFont()->GetFileName()};
}

/// Null for a record that lacks numbers, or has some that are none.
KOVGraphicPrimitive_var Make(const Record& record)
{
    // In the order of Kind: a text is read up to n[9], so it needs 10. The kind comes from the
    // bytes and may be any value of a byte, so it is compared with the size of this table before
    // it serves as an index.
    constexpr std::size_t Needed[] = {1, 1, 5, 7, 4, 7, 6, 10, 9};
    const std::vector<float>& n = record.numbers;
    if (std::size_t(record.kind) >= std::size(Needed) || n.size() < Needed[std::size_t(record.kind)]) return nullptr;
    if (!std::all_of(n.begin(), n.end(), [](float number) { return std::isfinite(number); })) return nullptr;
    const int points = int(n.size() - 1) / 2;
    // A float beyond the range of int has no defined conversion, so 1000 and more, either way from
    // zero, becomes 0; 3.7 becomes 3.
    const auto toInteger = [](float number) { return std::abs(number) < 1000 ? int(number) : 0; };
    switch (record.kind) {
    case Kind::Line:
        return new KOV2DLineGP(&n[1], points, toInteger(n[0]));
    case Kind::Polygon:
        return new KOV2DPolygonGP(&n[1], points, toInteger(n[0]));
    case Kind::Rectangle:
        return new KOV2DRectangleGP({n[1], n[2]}, {n[3], n[4]}, n[0] != 0);
    case Kind::Arc:
        if (n[3] == n[4]) return new KOV2DArcCircleGP({n[1], n[2]}, n[3], n[5], n[6], n[0] != 0);
        return new KOV2DArcEllipseGP({n[1], n[2]}, n[3], n[4], n[5], n[6], n[0] != 0);
    case Kind::Symbol:
        return new KOV2DSymbolGP({n[1], n[2]}, n[3], KOVSymbolType(toInteger(n[0])));
    case Kind::Arrow:
        return new KOV2DArrowSymbolGP({n[1], n[2]}, {n[3], n[4]}, n[5], n[6], KOVSymbolType(toInteger(n[0])));
    case Kind::FixedArrow: {
        const KOVMathPoint2Df bottom{n[0], n[1]}, head{n[2], n[3]};
        // The record has both ends, but the constructor takes a direction and a length: from (0,
        // 0) to (3, 4) the length is 5.
        return new KOV2DFixedArrowGP(bottom, KOVMathDirection2Df::Between(bottom, head),
                                     std::hypot(head.x - bottom.x, head.y - bottom.y), n[4], n[5]);
    }
    case Kind::Picture: {
        const KOVImage_var image(n[0] ? static_cast<KOVImage*>(new KOVVectorImage) : new KOVPixelImage);
        const std::u16string_view bytes = record.text.GetView();
        const KOV2DBoundingBox whole{n[1], n[2], n[3], n[4]}, window{n[5], n[6], n[7], n[8]};
        // Each character is cut back to the byte it stands for. An image that can't be read, or
        // boxes that IsVisible turns down, make no primitive, and that ends the reading of the
        // whole scene.
        if (Failed(image->UnStream({bytes.begin(), bytes.end()})) || !KOV2DImageGP::IsVisible(whole, window))
            return nullptr;
        return new KOV2DImageGP(image, whole, window);
    }
    default:
        return new KOV2DGeometricTextGP({n[0], n[1]}, record.text, KOVFont::sGetFont(record.font),
                                        {n[2], n[3], n[4], n[5], n[6] != 0, n[7], n[8], toInteger(n[9])});
    }
}

// Serves as the stream for representations bound to KOVProtocolDmuStream as well: these call Write
// back for each of their parts while the bag around them is still being written.
class Writer final : public KOVSceneGraphStream {
public:
    explicit Writer(SEQUENCE_octet& bytes) : bytes_(bytes) { Put(Mark); }
    std::uint32_t GetNumberWritten() const { return written_; }

    HRESULT Write(const KOVRep_var& rep) override
    {
        if (const KOVProtocolDmuStream_var other = rep) return other->Stream(*this);
        auto* plane = KOVSysDynamicCast<KOV2DRep>(rep.GetObject());
        if (!plane) return E_FAIL;
        // It stays on the stack while it is written, so that it can impose its attributes on the
        // primitives below it. It comes off whatever the result, or its siblings would get them
        // too.
        around_.push_back(plane);
        const HRESULT result = Write(*plane);
        around_.pop_back();
        return result;
    }

private:
    HRESULT Write(KOV2DRep& plane)
    {
        if (auto* bag = KOVSysDynamicCast<KOV2DBagRep>(&plane)) {
            WriteHead(Node::Bag, plane);
            Put(bag->GetMatrix());
            // How many representations will follow isn't known yet, so a zero holds the place
            // until the end. Of three children, of which one is left out and one writes itself as
            // two, the count is 3.
            const std::size_t count = bytes_.size();
            Put(std::uint32_t(0));
            // Nested bags use the same counter, so the count of the bag around is put aside here
            // and taken up again below, with this bag as one more.
            const std::uint32_t before = std::exchange(written_, 0);
            for (const KOVRep_var& child : bag->GetChildren()) Write(child); // what has no place in a plane is left out
            // Found by index, as the bytes may have moved in memory while they grew.
            std::memcpy(&bytes_[count], &written_, sizeof written_);
            written_ = before + 1;
            return S_OK;
        }
        if (auto* custom = KOVSysDynamicCast<KOV2DCustomRep>(&plane)) {
            WriteHead(Node::Custom, plane);
            Put(std::uint32_t(custom->GetGPSize()));
            for (int i = 0; i < custom->GetGPSize(); ++i) {
                const Record record = Describe(custom->GetGP(i).GetObject());
                KOVGraphicAttributeSet attributes = custom->GetAttribut(i);
                const unsigned priority = attributes.GetVisualPriority(); // the limits are written by themselves
                for (std::size_t k = around_.size(); k > 0; --k) around_[k - 1]->Impose(*custom->GetGP(i), attributes);
                attributes.SetVisualPriority(priority);
                Put(attributes);
                Put(record.kind);
                PutAll(record.numbers);
                PutAll(record.text.GetView());
                PutAll(record.font.GetView());
            }
            ++written_;
            return S_OK;
        }
        return E_FAIL;
    }

    // With limits, their mark stands where the node would, and the node itself comes after them.
    // Without limits nothing is written for them, and the reader keeps its default.
    void WriteHead(Node node, const KOV2DRep& rep)
    {
        if (!rep.GetPriorities().IsAll()) {
            Put(Node::Limits);
            Put(rep.GetPriorities());
        }
        Put(node);
        Put(rep.IsFiltered());
        Put(rep.GetBoundingElement());
        Put(rep.GetGraphicAttributeSet());
    }
    // Copies the value as it lies in memory, so a change to the members of the attributes, the
    // matrix or the box changes the format. The place in the bytes needn't be aligned for the
    // type, hence memcpy.
    template <class T> void Put(const T& value)
    {
        const std::size_t at = bytes_.size();
        bytes_.resize(at + sizeof value);
        std::memcpy(&bytes_[at], &value, sizeof value);
    }
    template <class List> void PutAll(const List& values)
    {
        Put(std::uint32_t(values.size()));
        for (const auto& value : values) Put(value);
    }

    SEQUENCE_octet& bytes_;
    std::uint32_t written_ = 0;           ///< representations in the bag at hand
    std::vector<const KOV2DRep*> around_; ///< from the outermost to the one at hand
};

/// Answers nothing, from the first read beyond the end on.
class Reader {
public:
    explicit Reader(const SEQUENCE_octet& bytes) : bytes_(bytes) {}

    KOVRep_var Read()
    {
        if (Get<std::uint32_t>() != Mark) return nullptr;
        const KOVRep_var rep = ReadRep(0);
        // Bytes left over after the topmost representation make the scene invalid, just like
        // missing ones.
        return good_ && at_ == bytes_.size() ? rep : nullptr;
    }

private:
    KOV2DRep_var ReadRep(int depth)
    {
        auto node = Get<Node>();
        KOV2DRep::Priorities limits;
        if (node == Node::Limits) {
            limits = Get<KOV2DRep::Priorities>();
            node = Get<Node>();
        }
        KOV2DRep_var rep;
        const KOV2DBagRep_var bag(node == Node::Bag ? new KOV2DBagRep : nullptr);
        const KOV2DCustomRep_var custom(node == Node::Custom ? new KOV2DCustomRep : nullptr);
        if (bag) rep = bag.Get();
        if (custom) rep = custom.Get();
        // Past the end Get answers 0, which would pass for a bag, so good_ has to be asked too.
        // The topmost has depth 0 and the deepest one accepted 199, which bounds the recursion.
        good_ = good_ && rep && depth < MaximumDepth && limits.lowest <= limits.highest;
        if (!good_) return nullptr;

        rep->SetPriorities(limits);
        // Read as a number, since a bool must not be given a byte other than 0 or 1.
        rep->SetFiltered(Get<std::uint8_t>());
        rep->SetBoundingElement(Get<KOV2DBoundingBox>());
        rep->SetGraphicAttributeSet(Get<KOVGraphicAttributeSet>());
        if (bag) bag->SetMatrix(Get<KOV3x3Matrix>());
        // The count may be any number that the bytes hold: nothing is reserved for it, and the
        // loop ends after the first read that fails.
        for (auto count = Get<std::uint32_t>(); good_ && count > 0; --count) {
            if (bag)
                bag->AddChild(ReadRep(depth + 1));
            else
                ReadPrimitive(*custom);
        }
        return rep;
    }

    void ReadPrimitive(KOV2DCustomRep& rep)
    {
        const auto attributes = Get<KOVGraphicAttributeSet>();
        Record record{Get<Kind>(), {}, {}, {}};
        GetAll<float>([&](float number) { record.numbers.push_back(number); });
        GetAll<KOVUnicodeChar>([&](KOVUnicodeChar character) { record.text.Append(character); });
        GetAll<KOVUnicodeChar>([&](KOVUnicodeChar character) { record.font.Append(character); });
        const KOVGraphicPrimitive_var primitive = good_ ? Make(record) : nullptr;
        // This doesn't revive a failed read, as primitive is null then too.
        good_ = bool(primitive);
        rep.AddGP(primitive, attributes);
    }

    template <class T> T Get()
    {
        T value{};
        good_ = good_ && bytes_.size() - at_ >= sizeof value;
        if (good_) {
            std::memcpy(static_cast<void*>(&value), &bytes_[at_], sizeof value);
            at_ += sizeof value;
        }
        return value;
    }
    template <class T, class Take> void GetAll(Take take)
    {
        for (auto count = Get<std::uint32_t>(); good_ && count > 0; --count) take(Get<T>());
    }

    const SEQUENCE_octet& bytes_;
    std::size_t at_ = 0;
    bool good_ = true;
};

} // namespace

HRESULT KOVWriteSceneGraph(const KOVRep_var& rep, SEQUENCE_octet& bytes)
{
    // Written apart and moved at the end, so that a failure leaves the caller's bytes alone. The
    // count is asked as well, because a representation bound to the protocol can succeed with none
    // or several, while the reader takes exactly one at the top.
    SEQUENCE_octet written;
    Writer writer(written);
    if (Failed(writer.Write(rep)) || writer.GetNumberWritten() != 1) return E_FAIL;
    bytes = std::move(written);
    return S_OK;
}

KOVRep_var KOVReadSceneGraph(const SEQUENCE_octet& bytes) { return Reader(bytes).Read(); }
