/*
 * Runs strings, lists, text files, errors, traces and message lookups through small examples and
 * compares what comes back. Many tests loop over a table of inputs with their expected results and
 * print the input of a case that fails. The file tests share a fixture that writes a temporary
 * file, reads it back piece by piece and removes it. Trace output is redirected for the whole
 * process, so a test that sends it to a local string must set it back to null before that string
 * is gone.
 */
#include "KOVCollections.h"
#include "KOVError.h"
#include "KOVMsgCatalog.h"
#include "KOVTextFile.h"
#include "KOVTrace.h"
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <unistd.h>

namespace {

// --- strings

TEST(UnicodeString, KeepsEveryTextThroughUTF8)
{
    struct Case {
        const char* utf8;
        std::u16string_view units;
    };
    // Each byte that does not belong to a valid sequence becomes a U+FFFD of its own: the two
    // bytes E2 82 give two of them, F4 90 80 80 gives four.
    const Case cases[] = {
        {"", u""},
        {"a\u00E9\u20AC", u"a\u00E9\u20AC"},
        {"\U0001D11E!", u"\xD834\xDD1E!"},
        {"\xFF!", u"\uFFFD!"},
        {"\xE2\x82", u"\uFFFD\uFFFD"},                     // cut off
        {"\xC0\xAF", u"\uFFFD\uFFFD"},                     // longer than need be
        {"\xED\xA0\x80", u"\uFFFD\uFFFD\uFFFD"},           // half of a pair
        {"\xF4\x90\x80\x80", u"\uFFFD\uFFFD\uFFFD\uFFFD"}, // past the last code point
    };
    for (const Case& each : cases) {
        const KOVUnicodeString text(each.utf8);
        EXPECT_EQ(text.GetView(), each.units) << each.utf8;
        EXPECT_EQ(KOVUnicodeString(text.ConvertToUTF8()).GetView(), each.units) << each.utf8;
    }
    EXPECT_EQ(KOVUnicodeString(u"\xD834").ConvertToUTF8(), "\uFFFD") << "half of a pair, kept as a unit, has no UTF-8";
    EXPECT_EQ(KOVUnicodeString(u"\xD834").GetLengthInChar(), 1);
    EXPECT_TRUE(KOVUnicodeString(static_cast<const char*>(nullptr)).IsEmpty());
}

TEST(UnicodeString, SearchesAndCutsWithinItsLength)
{
    const KOVUnicodeString text("one two one");
    EXPECT_EQ(text.SearchSubString("one"), 0);
    EXPECT_EQ(text.SearchSubString("one", 1), 8);
    EXPECT_EQ(text.SearchSubString("one", 99), -1);
    EXPECT_EQ(text.SearchSubString("One"), -1);
    EXPECT_EQ(text.SearchLastSubString("one"), 8);

    struct Case {
        int start, length;
        const char* part;
    };
    // Positions count from 0 here. A negative length means up to the end, a length of 99 is cut to
    // what is there, and a start of -5 counts as 0, so three characters from it are the first
    // "one".
    for (auto [start, length, part] : {Case{4, 3, "two"}, {8, -1, "one"}, {8, 99, "one"}, {-5, 3, "one"}, {99, 3, ""}})
        EXPECT_EQ(text.GetSubString(start, length), part) << start << ", " << length;

    struct Change {
        int start, count;
        const char* result;
    };
    // A count of 0 inserts, as at 4 before "two". Unlike the length in GetSubString, a negative
    // count takes nothing away, so {-1, -1} puts the dash in front of the whole text.
    for (auto [start, count, result] : {Change{0, 3, "- two one"},
                                        {4, 0, "one -two one"},
                                        {8, 99, "one two -"},
                                        {99, 1, "one two one-"},
                                        {-1, -1, "-one two one"}}) {
        KOVUnicodeString changed = text;
        changed.Replace(start, count, "-");
        EXPECT_EQ(changed, result) << start << ", " << count;
    }
    KOVUnicodeString changed = text;
    // What was just put in must not be searched again, or "oneone" would be replaced without end.
    changed.ReplaceSubString("one", "oneone");
    EXPECT_EQ(changed, "oneone two oneone");
    changed.Truncate(99);
    EXPECT_EQ(changed, "oneone two oneone");
    changed.Truncate(-1);
    EXPECT_TRUE(changed.IsEmpty());
    EXPECT_EQ(KOVUnicodeString(" \t a b\r\n").Strip(), "a b");
    EXPECT_EQ(KOVUnicodeString(" \n").Strip(), "");
}

TEST(UnicodeString, ReadsAndWritesNumbers)
{
    struct Case {
        const char* text;
        int number; ///< -1 where there is none
    };
    // Blanks in front and text behind the digits are passed over, while a number beyond the range
    // of int fails instead of wrapping round.
    for (auto [text, number] : {Case{"42", 42},
                                {" -7mm", -7},
                                {"+5", 5},
                                {"2147483647", 2147483647},
                                {"-2147483648", -2147483647 - 1},
                                {"2147483648", -1},
                                {"", -1},
                                {"-", -1},
                                {"x1", -1}}) {
        // Starts at the mark for no number, so the second check also shows that a failed
        // conversion leaves the value alone. No case can therefore expect a true -1.
        int value = -1;
        EXPECT_EQ(KOVUnicodeString(text).ConvertToNum(value), number != -1) << text;
        EXPECT_EQ(value, number) << text;
    }
    EXPECT_EQ(KOVUnicodeString::BuildFromNum(-1234567), "-1234567");
    EXPECT_EQ(KOVUnicodeString::BuildFromReal(0.1 + 0.2), "0.3");
    EXPECT_EQ(KOVUnicodeString::BuildFromReal(12.5), "12.5");
    EXPECT_EQ(KOVUnicodeString::BuildFromReal(-0.0), "0");
}

TEST(UnicodeString, ShortOneNeedsNoMemoryOfItsOwn)
{
    const KOVUnicodeString text("M6 x 12");
    const auto* place = reinterpret_cast<const char*>(text.GetView().data());
    const auto* object = reinterpret_cast<const char*>(&text);
    EXPECT_TRUE(place >= object && place < object + sizeof text);
}

// --- lists

TEST(List, CountsFromOne)
{
    KOVRawCollint list{10, 20, 30};
    EXPECT_EQ(list[1], 10);
    EXPECT_EQ(list.GetAt(0), 0);
    EXPECT_EQ(list.GetAt(4), 0);
    EXPECT_EQ(list.Locate(30), 3);
    EXPECT_EQ(list.Locate(5), 0);
    list.InsertAt(1, 5);
    list.InsertAt(list.Size() + 1, 40);
    EXPECT_EQ(list, (KOVRawCollint{5, 10, 20, 30, 40}));
    list.RemovePosition(2);
    EXPECT_TRUE(list.RemoveValue(40));
    EXPECT_FALSE(list.RemoveValue(40));
    EXPECT_EQ(list, (KOVRawCollint{5, 20, 30}));

    for (int position = list.Size(); position >= 1; --position) // from the end, what is still to come stays in place
        if (list[position] != 20) list.RemovePosition(position);
    EXPECT_EQ(list, (KOVRawCollint{20}));
}

TEST(List, TakesItselfAndDropsDuplicates)
{
    KOVListValKOVUnicodeString list{"a text that lies on the heap", "b", "b"};
    // The list is source and target at once, so it must not read from memory that its own growth
    // has given up. The sizes are 3, then 6, then 7.
    list.Append(list);
    list.Append(list[1]);
    EXPECT_EQ(list.Size(), 7);
    list.RemoveDuplicates();
    EXPECT_EQ(list, (KOVListValKOVUnicodeString{"a text that lies on the heap", "b"}));
}

// --- text files

class TextFile : public testing::Test {
protected:
    ~TextFile() override { std::filesystem::remove(name_); }
    /// The pieces that a file is read in, each with a bar behind it, until its end or a failure.
    std::string Read(std::string_view content, int bufferSize = 99) const
    {
        // The temporary stream closes at the end of this statement, so the whole content is
        // written before the file is opened.
        std::ofstream(name_, std::ios::binary) << content;
        KOVTextFile* file = nullptr;
        EXPECT_EQ(KOVFOpen(name_.c_str(), "rt", file), S_OK);
        std::size_t size = 0;
        EXPECT_EQ(KOVFSize(file, size), S_OK);
        EXPECT_EQ(size, content.size());
        std::string pieces, buffer(std::size_t(bufferSize), 'x');
        // KOVFEof is true as long as no read has met the end, the reverse of feof in C.
        while (KOVFEof(file)) {
            if (Failed(KOVFGets(buffer.data(), bufferSize, file))) {
                pieces += "failed";
                break;
            }
            pieces += buffer.c_str() + std::string("|");
        }
        KOVFClose(file);
        return pieces;
    }
    const std::string name_ = std::filesystem::temp_directory_path() / ("KOVTextFileTest" + std::to_string(getpid()));
};

TEST_F(TextFile, TakesAnyLineEnd)
{
    // Each of \n, \r\n and \r ends a line and comes out as \n. In \r\r\n the first \r ends the
    // line with d, and \r\n then ends an empty one.
    EXPECT_EQ(Read("a\nb\r\nc\rd\r\r\n\ne"), "a\n|b\n|c\n|d\n|\n|\n|e|");
    EXPECT_EQ(Read("a\n"), "a\n||") << "the end is met by the read after the last line";
    EXPECT_EQ(Read("a\r\n"), "a\n||");
    EXPECT_EQ(Read("a\r"), "a\n||");
    EXPECT_EQ(Read(""), "|");
    // Four bytes hold three characters and the closing zero, so the line end no longer fits behind
    // "def" and comes as a piece of its own.
    EXPECT_EQ(Read("abcdef\r\ng", 4), "abc|def|\n|g|");
    EXPECT_EQ(Read("\xEF\xBB\xBFz"), "z|");
    EXPECT_EQ(Read("\xEF\xBB"), "\xEF\xBB|");
    EXPECT_EQ(Read(std::string_view("ab\nc\0d", 6)), "ab\n|failed");
}

TEST_F(TextFile, IsAFileThatCanBeRead)
{
    KOVTextFile* file = nullptr;
    for (const char* name : {"/no/such/file", "/tmp", "/dev/zero", ""}) EXPECT_EQ(KOVFOpen(name, "rt", file), E_FAIL);
    std::ofstream(name_) << "a";
    EXPECT_EQ(KOVFOpen(name_.c_str(), "w", file), E_FAIL);
    EXPECT_FALSE(file);
}

// --- errors, traces, messages

class ToleranceError : public KOVError {
    KOV_CLASS(ToleranceError, KOVError)
};

TEST(Error, IsCaughtWhateverItsClass)
{
    try {
        (new ToleranceError(12, "TooTight"))->raise();
    } catch (const KOVError::ThrowSmartPtr& caught) {
        EXPECT_EQ(caught->GetId(), 12u);
        EXPECT_TRUE(caught->IsAKindOf("ToleranceError"));
        EXPECT_TRUE(caught->IsAKindOf("KOVError"));

        std::string written;
        KOVTrace::Redirect(&written);
        KOVTrace::Activate("Errors");
        caught.Flush();
        KOVTrace::Activate("Errors", false);
        caught.Flush();
        KOVTrace::Redirect(nullptr);
        EXPECT_EQ(written, "TooTight\n") << "the key stands in for a text that no catalog has";
        return;
    }
    FAIL() << "nothing was thrown";
}

TEST(Trace, PrintsWhileSwitchedOnAndIndentsWhatIsInside)
{
    const KOVTrace trace("TestTrace", "", 0, "STDERR", 32), other("OtherTrace", "");
    std::string written;
    KOVTrace::Redirect(&written);
    trace.Print("unheard\n");
    KOVTrace::Activate("TestTrace");
    {
        const KOVDibTraAutoInOutAndIndent scope(trace, "Build", "%d groups\n", 3), silent(other, "Move", "\n");
        // A line of at most 32 bytes holds 31 characters and the closing zero: two blanks of
        // indentation and 29 of the 100 x. No line end follows, so "<- Build" comes right behind.
        trace.Print("%s%s", KOVDibIndentation(), std::string(100, 'x').c_str());
    }
    // The scope writes its last line when it ends, so the output may be set back only after the
    // block.
    KOVTrace::Redirect(nullptr);
    EXPECT_EQ(written, "-> Build: 3 groups\n  " + std::string(29, 'x') + "<- Build\n");
}

TEST(MessageCatalog, AnswersTheDefaultWhereItHasNoText)
{
    EXPECT_EQ(KOVMsgCatalog::BuildMessage("NoSuchCatalog", "Key", "Text Parameter"), "Text Parameter");
    EXPECT_EQ(KOVMsgCatalog::BuildMessage("NoSuchCatalog", "Key"), "");
}

} // namespace
