#include "KOVAnnElementWithSymbolAdapter.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrawingDocument.h"
#include "KOVExtIAnnElementWithFrame.h"
#include "KOVIAnnContentDefinitionProvider.h"
#include "KOVIBuild.h"
#include "KOVISpecObject.h"
#include "StubKOVIDrwAnnFrame.h"
#include "StubKOVIDrwAnnotationComponent.h"
#include "TestType.h"
#include <gtest/gtest.h>

KOV_TEST_TYPE(CountedType, "AnnCalloutText")

namespace {

// --- frame

class Frame : public StubKOVIDrwAnnFrame<> {
public:
    HRESULT SetFill(int value) override { return fill = value, S_OK; }
    HRESULT GetFill(int& value) override { return value = fill, S_OK; }
    HRESULT SetMargins(double vertical, double horizontal) override
    {
        // S_FALSE is a success that differs from the S_OK of SetFill, so the test can tell whether
        // the frame's own result is passed on.
        return margins = {vertical, horizontal}, S_FALSE;
    }
    HRESULT GetMargins(double& vertical, double& horizontal) override
    {
        std::tie(vertical, horizontal) = margins;
        return S_FALSE;
    }

    int fill = 0;
    std::pair<double, double> margins;
};

class Annotation : public StubKOVIDrwAnnotationComponent<> {
public:
    KOVIDrwAnnFrame_var GetGlobalFrame() override { return frame; }
    // Null until a test sets it, which is how an annotation without a frame is played.
    KOVHandle<Frame> frame;
};

class ElementWithFrame : public KOVExtIAnnElementWithFrame {
public:
    explicit ElementWithFrame(KOVBaseUnknown* object, bool supported = true)
        : KOVExtIAnnElementWithFrame(object), supported_(supported)
    {
    }
    bool IsFrameFillSupported() override { return supported_; }
    bool IsFrameMarginSupported() override { return supported_; }

private:
    const bool supported_;
};

/// Sets 1 and (2, 3), then reads; the fill that was read.
int Exercise(ElementWithFrame& element, HRESULT fillResult, HRESULT marginResult)
{
    // None of the values set below is 9, so a 9 afterwards means that the call left its argument
    // alone.
    int fill = 9;
    double vertical = 9, horizontal = 9;
    EXPECT_EQ(element.SetFrameFill(1), fillResult);
    EXPECT_EQ(element.GetFrameFill(fill), fillResult);
    EXPECT_EQ(element.SetFrameMargin(2, 3), marginResult);
    EXPECT_EQ(element.GetFrameMargin(vertical, horizontal), marginResult);
    // S_FALSE counts as success here, so the margins are compared with 2 and 3 in that case too.
    if (Succeeded(marginResult)) {
        EXPECT_EQ(std::pair(vertical, horizontal), std::pair(2., 3.));
    } else {
        EXPECT_EQ(std::pair(vertical, horizontal), std::pair(9., 9.));
    }
    return fill;
}

TEST(ElementWithFrame, KeepsFillAndMarginsOnTheFrame)
{
    const KOVHandle<Annotation> annotation(new Annotation);
    ElementWithFrame element(annotation.Get()), unsupported(annotation.Get(), false), noAnnotation(nullptr);
    // The fill is set to 0 even though the call fails, while the margins keep their 9.
    EXPECT_EQ(Exercise(element, E_FAIL, E_FAIL), 0) << "no frame yet";
    annotation->frame = new Frame;
    // Support is asked for first: the fill stays 9 and the frame, which is there by now, isn't
    // touched.
    EXPECT_EQ(Exercise(unsupported, E_NOTIMPL, E_NOTIMPL), 9);
    EXPECT_EQ(annotation->frame->fill, 0);
    EXPECT_EQ(Exercise(element, S_OK, S_FALSE), 1) << "the frame's own answers come back";

    const KOVCheckLog log;
    // Fill is 0 or 1. The values just outside are refused before they reach the frame, which keeps
    // the 1 from the run above.
    for (int wrong : {2, -1}) {
        EXPECT_EQ(element.SetFrameFill(wrong), E_UNEXPECTED);
        EXPECT_EQ(annotation->frame->fill, 1);
    }
    // Written past the element, to show that a wrong value is also caught on reading. With the two
    // refused settings this makes three failures.
    annotation->frame->fill = -1;
    int fill = 1;
    EXPECT_EQ(element.GetFrameFill(fill), E_UNEXPECTED);
    EXPECT_EQ(log.GetFailures().size(), 3u);
    EXPECT_EQ(Exercise(noAnnotation, E_UNEXPECTED, E_FAIL), 0);
}

// --- symbols

/// The content that symbols got in this container; a null one is refused.
KOVListValKOVBaseUnknown_var Defined;

class ContentProvider : public KOVIAnnContentDefinitionProvider {
public:
    using KOVIAnnContentDefinitionProvider::KOVIAnnContentDefinitionProvider;
    HRESULT CreateDefaultContent(const KOVISpecObject_var&) override { return E_NOTIMPL; }
    HRESULT CreateContentFromReference(KOVBaseUnknown* reference, const KOVISpecObject_var& symbol) override
    {
        if (!reference) return E_FAIL;
        Defined = {reference, symbol};
        return S_OK;
    }
};

int Builds = 0;

class CountedBuild : public KOVIBuild {
public:
    using KOVIBuild::KOVIBuild;
    // Counts up and returns the new count.
    int Build() override { return ++Builds; }
};

class ElementWithSymbols : public KOVAnnElementWithSymbolAdapter {
public:
    using KOVAnnElementWithSymbolAdapter::KOVAnnElementWithSymbolAdapter;
    // Indexes run from 1 to 3, so the array below has four places and the one at 0 stays unused.
    int GetMaxSymbols() override { return 3; }
    KOVBaseUnknown_var GetSymbolSpec(int index) override { return symbols[index]; }
    // Hands back what was there and leaves null, so a second removal of the same index returns
    // null.
    KOVBaseUnknown_var RemoveSymbol(int index) override { return std::exchange(symbols[index], nullptr); }

    KOVBaseUnknown_var symbols[4];
};

TEST(ElementWithSymbols, GetsTheirContentFromTheContainer)
{
    const KOVDrawingDocument_var drawing(new KOVDrawingDocument("ContainerWithContents")),
        other(new KOVDrawingDocument("ContainerWithoutContents"));
    const KOVISpecObject_var annotation = drawing->GetContainer()->CreateFeature(CountedType);
    ElementWithSymbols element(annotation.GetObject());
    element.symbols[1] = element.symbols[3] = drawing->GetContainer()->CreateFeature("DrwAnnSymbol");
    // The annotation's own container has a provider. That index 2 fails all the same shows that
    // the provider is looked for in the symbol's container.
    element.symbols[2] = other->GetContainer()->CreateFeature("DrwAnnSymbol");
    int count = 0;
    EXPECT_EQ(element.GetMaximumNumberOfSymbols(count), S_OK);
    EXPECT_EQ(count, 3);

    // From an up-to-date annotation, a build counted below is due to the new content and not to
    // its creation.
    annotation->SetUpToDate(true);
    KOVBaseUnknown* const content = drawing->GetRoot().GetObject();
    // The rows follow the order of the checks: the index, the provider, then the provider's own
    // answer, whose E_FAIL for a null content comes back as E_UNEXPECTED.
    const struct {
        int index;
        KOVBaseUnknown* content;
        HRESULT result;
        const char* check;
    } cases[] = {
        {0, content, E_INVALIDARG, "_IsIndexValid(iIndex)"},
        {4, content, E_INVALIDARG, "_IsIndexValid(iIndex)"},
        {1, content, S_OK, ""},
        {2, content, E_UNEXPECTED, "qContentDefProvider"},
        {3, nullptr, E_UNEXPECTED, "SUCCEEDED(hr)"},
        {3, content, S_OK, ""},
    };
    Builds = 0;
    for (const auto& each : cases) {
        Defined.RemoveAll();
        // A success adds one build and a failure none: with Builds at 1, a good case expects 2 and
        // a refused one still 1.
        const int builds = Builds + Succeeded(each.result);
        const KOVCheckLog log;
        EXPECT_EQ(element.SetSymbolContent(each.index, each.content), each.result) << each.index;
        EXPECT_EQ(log.GetFailures().empty() ? "" : log.GetFailures()[0].expression, each.check);
        EXPECT_EQ(Builds, builds) << "a new content shows at once";
        if (Succeeded(each.result)) {
            EXPECT_EQ(Defined, (KOVListValKOVBaseUnknown_var{each.content, element.symbols[each.index]}));
        }
    }
    // Lets go of the features that the last good case left in this global list.
    Defined.RemoveAll();

    Builds = 0;
    EXPECT_EQ(element.DeleteSymbol(1), S_OK);
    // Deleting an empty place succeeds without a build, so the count stays at 1.
    EXPECT_EQ(element.DeleteSymbol(1), S_OK);
    EXPECT_EQ(Builds, 1) << "only when a symbol went";
    const KOVCheckLog log;
    EXPECT_EQ(element.DeleteSymbol(4), E_INVALIDARG);
    // The index is valid, but its symbol was deleted above, so the check for the symbol fails
    // before any content is made.
    EXPECT_EQ(element.SetSymbolContent(1, content), E_UNEXPECTED);
    EXPECT_EQ(log.GetFailures().back().expression, "qSymbolSpec");
}

} // namespace

// The two containers share a base. The mask makes sure that the second has no provider, whatever
// that base may bring along.
KOV_DEFINE_TYPE("ContainerWithContents", "KOVFeatureContainer")
KOV_BOA(KOVIAnnContentDefinitionProvider, ContentProvider, "ContainerWithContents")
KOV_BOA(KOVIBuild, CountedBuild, CountedType)
KOV_DEFINE_TYPE("ContainerWithoutContents", "KOVFeatureContainer")
KOV_MASK(KOVIAnnContentDefinitionProvider, "ContainerWithoutContents")
