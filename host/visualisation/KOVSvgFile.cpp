/*
 * Checks that a file holds an SVG picture, finds its size in millimetres and keeps its outermost
 * element as UTF-8. Expat goes through the file and calls back into Reader, which examines the
 * first tag and copies the text into the page; a file in another encoding is converted and goes
 * through a second Reader. Test parses the stored page once more, this time with its entities
 * expanded. Refine puts a page into an outer element with three times the pixels, for which
 * FirstTag rewrites the first tag of the page.
 */
#include "KOVSvgFile.h"
#include <algorithm>
#include <cerrno>
#include <charconv>
#include <cmath>
#include <expat.h>
#include <iconv.h>
#include <iterator>
#include <memory>
#include <utility>

namespace {

constexpr float Pixel = 25.4f / 96;

// --- sizes

/// Takes a number off a text, with what separates it from the one before; 0 when there is none.
float TakeNumber(std::string_view& text)
{
    // from_chars takes neither leading blanks nor a plus. In a text of separators only, nothing
    // else is found, and the minimum then takes all of it off.
    text.remove_prefix(std::min(text.find_first_not_of(" \t\r\n,+"), text.size()));
    float number = 0;
    // Reads a decimal point whatever the locale is. Where no number stands it stops at once, and
    // both the text and the 0 stay as they are.
    const char* const end = std::from_chars(text.data(), text.data() + text.size(), number).ptr;
    text.remove_prefix(std::size_t(end - text.data()));
    return number;
}

/// In millimetres; 0 for one that isn't given, or depends on where the picture is shown.
float ReadLength(std::string_view text)
{
    constexpr struct {
        std::string_view name;
        float length;
    } Units[] = {{"", Pixel},   {"px", Pixel},      {"mm", 1},         {"cm", 10},
                 {"in", 25.4f}, {"pt", 25.4f / 72}, {"pc", 25.4f / 6}, {"Q", 0.25f}};
    const float number = TakeNumber(text);
    // What directly follows the number is the unit: 10mm gives 10, while 50% matches none and
    // gives 0.
    const std::string_view unit = text.substr(0, text.find_first_of(" \t\r\n"));
    for (const auto& each : Units)
        if (unit == each.name) return number * each.length;
    return 0;
}

/// Names and values in turn, up to a null.
using Attributes = const XML_Char* const*;

std::string_view GetAttribute(Attributes attributes, std::string_view name)
{
    for (; *attributes; attributes += 2)
        if (name == *attributes) return attributes[1];
    return {};
}

bool ReadSize(Attributes attributes, float& width, float& height)
{
    width = ReadLength(GetAttribute(attributes, "width"));
    height = ReadLength(GetAttribute(attributes, "height"));
    std::string_view box = GetAttribute(attributes, "viewBox");
    TakeNumber(box);
    TakeNumber(box);
    const float columns = TakeNumber(box), rows = TakeNumber(box);
    if (columns > 0 && rows > 0) { // what isn't given follows from it
        // With a view box of 0 0 200 100, a width of 50 mm alone gives a height of 25 mm; with
        // neither, each column counts as a pixel. The comparison is negated so that NaN counts as
        // not given too.
        if (!(width > 0)) width = height > 0 ? height * columns / rows : columns * Pixel;
        if (!(height > 0)) height = width * rows / columns;
    }
    return width > 0 && height > 0 && std::isfinite(width) && std::isfinite(height);
}

// --- files

constexpr const char* NoPicture = "This is no SVG picture";

/// The outermost element is the first one, so what it is called by stands in it.
bool IsSvg(std::string_view name, Attributes attributes)
{
    const std::size_t colon = name.find(':');
    // The parser doesn't resolve namespaces, so it is done by hand: svg:svg looks for xmlns:svg,
    // plain svg for xmlns. Without a colon, npos + 1 is 0 and the whole name is compared.
    const std::string prefix = colon == name.npos ? "xmlns" : "xmlns:" + std::string(name.substr(0, colon));
    return name.substr(colon + 1) == "svg" && GetAttribute(attributes, prefix) == "http://www.w3.org/2000/svg";
}

/// As UTF-8, with replacement characters for what is none in its encoding; nothing from an unknown encoding.
std::string ConvertToUTF8(std::string_view file, const std::string& encoding)
{
    const iconv_t converter = iconv_open("UTF-8", encoding.c_str());
    if (converter == iconv_t(-1)) return {};
    std::string converted;
    char* from = const_cast<char*>(file.data());
    for (std::size_t left = file.size(); left > 0;) {
        char piece[4096];
        char* to = piece;
        std::size_t room = sizeof piece;
        // A full piece is no trouble, as the next round goes on where iconv stopped. Otherwise
        // from points at what can't be converted; one byte of it is replaced and skipped, so the
        // loop comes to an end.
        const bool isStopped = iconv(converter, &from, &left, &to, &room) == std::size_t(-1) && errno != E2BIG;
        converted.append(piece, to);
        if (!isStopped) continue;
        converted += "\uFFFD";
        ++from, --left;
    }
    iconv_close(converter);
    return converted;
}

/// Copies a page as UTF-8 while it is parsed. References to entities stay as they are; expat limits those in
/// attributes.
class Reader {
public:
    /// Without an encoding, the file says itself which one it has.
    explicit Reader(KOVSvgFile& svg, const char* encoding = nullptr)
        : svg_(svg), parser_(XML_ParserCreate(encoding), XML_ParserFree)
    {
        XML_SetUserData(parser_.get(), this);
        XML_SetDefaultHandler(parser_.get(), Copy);
        XML_SetElementHandler(parser_.get(), Begin, End);
        // With a handler of its own, the declaration doesn't reach Copy: it would name the old
        // encoding, and it may not stand within another page.
        XML_SetXmlDeclHandler(parser_.get(), [](void* data, const XML_Char*, const XML_Char* declared, int) {
            if (declared) static_cast<Reader*>(data)->encoding_ = declared;
        });
    }

    const char* Read(std::string_view file)
    {
        const XML_Status status = XML_Parse(parser_.get(), file.data(), int(file.size()), true);
        if (fault_) return fault_;
        if (status != XML_STATUS_OK) return hasBegun_ ? GetFault(XML_GetErrorCode(parser_.get())) : NoPicture;
        // Entities are declared between brackets in the document type, so a prolog without a
        // bracket is left out.
        if (prolog_.find('[') != prolog_.npos) svg_.page.insert(0, prolog_);
        return nullptr;
    }
    /// The encoding of the file when expat doesn't know it, which has those of Unicode and Latin-1 only.
    std::string GetUnknownEncoding() const
    {
        return XML_GetErrorCode(parser_.get()) == XML_ERROR_UNKNOWN_ENCODING ? encoding_ : std::string();
    }

private:
    static const char* GetFault(XML_Error error)
    {
        constexpr XML_Error Truncated[] = {XML_ERROR_NO_ELEMENTS, XML_ERROR_UNCLOSED_TOKEN, XML_ERROR_PARTIAL_CHAR,
                                           XML_ERROR_UNCLOSED_CDATA_SECTION};
        const bool isTruncated = std::ranges::find(Truncated, error) != std::end(Truncated);
        return isTruncated ? "The picture is truncated" : "The picture is damaged";
    }
    static void Copy(void* data, const XML_Char* text, int length)
    {
        auto& reader = *static_cast<Reader*>(data);
        if (reader.depth_ > 0)
            reader.svg_.page.append(text, std::size_t(length));
        else if (!reader.hasBegun_)
            reader.prolog_.append(text, std::size_t(length));
    }
    static void Begin(void* data, const XML_Char* name, const XML_Char** attributes)
    {
        auto& reader = *static_cast<Reader*>(data);
        // Raised before the tag is handed on, so that Copy puts it into the page; End lowers it
        // only after the closing tag for the same reason. For an empty element expat reports an
        // end of no bytes, so nothing is copied twice.
        ++reader.depth_;
        if (!std::exchange(reader.hasBegun_, true)) {
            if (!IsSvg(name, attributes))
                reader.fault_ = NoPicture;
            else if (!ReadSize(attributes, reader.svg_.width, reader.svg_.height))
                reader.fault_ = "The picture doesn't say how large it is";
            if (reader.fault_) XML_StopParser(reader.parser_.get(), false);
        }
        XML_DefaultCurrent(reader.parser_.get());
    }
    static void End(void* data, const XML_Char*)
    {
        auto& reader = *static_cast<Reader*>(data);
        XML_DefaultCurrent(reader.parser_.get());
        --reader.depth_;
    }

    KOVSvgFile& svg_;
    const std::unique_ptr<XML_ParserStruct, void (*)(XML_Parser)> parser_;
    const char* fault_ = nullptr;
    std::string prolog_, encoding_;
    int depth_ = 0;
    bool hasBegun_ = false;
};

// --- pages within pages

void AppendAttribute(std::string& tag, std::string_view name, std::string_view value)
{
    tag.append(" ").append(name).append("=\"");
    for (const char character : value) {
        // Expat has resolved the references in the value, so they have to be written anew; a raw
        // line break would be read back as a blank. The cast keeps bytes above 0x7F, negative
        // where char is signed, from counting as control characters.
        if (character == '&' || character == '<' || character == '"' || std::uint8_t(character) < ' ')
            tag += "&#" + std::to_string(int(character)) + ";";
        else
            tag += character;
    }
    tag += '"';
}

/// The first tag of a page, without what places and sizes it: it fills the page around it.
struct FirstTag {
    std::string tag;
    std::size_t begin = 0, end = 0; ///< of the one that the page has
    float width = 0, height = 0;

    explicit FirstTag(const std::string& page)
    {
        const std::unique_ptr<XML_ParserStruct, void (*)(XML_Parser)> parser(XML_ParserCreate("UTF-8"), XML_ParserFree);
        std::pair data(this, parser.get());
        XML_SetUserData(parser.get(), &data);
        XML_SetStartElementHandler(parser.get(), [](void* user, const XML_Char* name, const XML_Char** attributes) {
            auto [first, reading] = *static_cast<decltype(data)*>(user);
            first->Set(name, attributes);
            first->begin = std::size_t(XML_GetCurrentByteIndex(reading));
            first->end = first->begin + std::size_t(XML_GetCurrentByteCount(reading));
            XML_StopParser(reading, false);
        });
        XML_Parse(parser.get(), page.data(), int(page.size()), false);
        // end is still 0 when no tag was found. A slash before the last character means an element
        // without content, which has to stay closed.
        if (end) tag += page[end - 2] == '/' ? "/>" : ">";
    }

private:
    void Set(const char* name, Attributes attributes)
    {
        constexpr std::string_view OfPlace[] = {"x", "y", "width", "height"};
        ReadSize(attributes, width, height);
        tag = std::string("<") + name;
        for (; *attributes; attributes += 2)
            if (std::ranges::find(OfPlace, *attributes) == std::end(OfPlace))
                AppendAttribute(tag, attributes[0], attributes[1]);
    }
};

} // namespace

const char* KOVSvgFile::Read(std::string_view file)
{
    *this = {};
    Reader reader(*this);
    const char* const fault = reader.Read(file);
    const std::string encoding = reader.GetUnknownEncoding();
    // A page that stands word for word in the file needed no conversion. Otherwise expat has
    // converted it, or iconv has to; if iconv doesn't know the encoding either, the empty text is
    // reported as no SVG picture.
    if (encoding.empty() && (fault || file.find(page) != file.npos)) return fault;
    const std::string converted = encoding.empty() ? std::move(page) : ConvertToUTF8(file, encoding);
    *this = {};
    // The encoding given here takes precedence over the one that the converted file may still
    // declare.
    return Reader(*this, "UTF-8").Read(converted); // not every name is one in UTF-8 too
}

const char* KOVSvgFile::Test() const
{
    const std::unique_ptr<XML_ParserStruct, void (*)(XML_Parser)> parser(XML_ParserCreate("UTF-8"), XML_ParserFree);
    // Without this handler expat would pass over references to external entities; the answer 0
    // makes them an error. No default handler is set, so internal ones are expanded and checked.
    XML_SetExternalEntityRefHandler(
        parser.get(), [](XML_Parser, const XML_Char*, const XML_Char*, const XML_Char*, const XML_Char*) { return 0; });
    const XML_Status status = XML_Parse(parser.get(), page.data(), int(page.size()), true);
    return status == XML_STATUS_OK ? nullptr : "The picture is damaged";
}

std::string KOVSvgFile::Refine(const std::string& page)
{
    constexpr float Refinement = 3;
    const FirstTag first(page);
    if (!first.end || !(first.width > 0)) return page;
    std::string refined = page.substr(0, first.begin); // entities have to be declared first
    refined += "<svg xmlns=\"http://www.w3.org/2000/svg\"";
    auto add = [&refined](const char* before, float number) {
        char digits[64];
        refined.append(before).append(digits, std::to_chars(digits, std::end(digits), number).ptr);
    };
    // A width of 25.4 mm gives 96 * 3 = 288 pixels, while the view box stays 96 wide, so the
    // coordinates within keep their meaning. The text before each later number also closes the
    // attribute before it.
    add(" width=\"", first.width / Pixel * Refinement);
    add("\" height=\"", first.height / Pixel * Refinement);
    add("\" viewBox=\"0 0 ", first.width / Pixel);
    add(" ", first.height / Pixel);
    return refined + "\">" + first.tag + page.substr(first.end) + "</svg>";
}
