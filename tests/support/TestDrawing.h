#pragma once
#include "KOVDrawingDocument.h"
#include "KOVDrawingGeometry.h"
#include "KOVISpecObject.h"
#include "KOVUnicodeString.h"
#include "TestType.h"
#include <gtest/gtest.h>
#include <string>

// What happened in a test, in one line: fakes note what they are asked, `TestDrawing::Listen` what others hear.
void Note(const KOVUnicodeString& event);
/// The events since the last call, each with a blank behind it.
std::string TakeLog();

/// A drawing with a view that is neither at its origin nor at scale 1.
///
///     class Balloons : public TestDrawing {};
///     TEST_F(Balloons, Move)
///     {
///         const KOVIDrwText_var text = Listen(Add("DftBalloon"));
///         text->Move(1, 2);
///         EXPECT_EQ(TakeLog(), "OnAnnMove recorded KOVDrwTextModify ");
///     }
class TestDrawing : public testing::Test {
protected:
    explicit TestDrawing(const KOVDrawingDocument_var& drawing = new KOVDrawingDocument);
    ~TestDrawing() override;

    /// A new feature that lies nowhere yet.
    KOVISpecObject_var Make(const char* type) const { return container_->CreateFeature(type); }
    /// A new feature in the view, or in another one.
    KOVISpecObject_var Add(const char* type) const { return Add(type, view_); }
    KOVISpecObject_var Add(const char* type, const KOVISpecObject_var& view) const;
    /// A new feature in an attribute of another, at the end if that is a list.
    KOVISpecObject_var AddTo(const KOVISpecObject_var& owner, const char* attribute, const char* type) const;

    /// From here on it is noted what the annotation tells its listeners, what the view hears and what is recorded for
    /// undo. Answers the annotation.
    KOVISpecObject_var Listen(const KOVISpecObject_var& annotation);

    const KOVDrawingDocument_var drawing_;
    const KOVIContainer_var container_ = drawing_->GetContainer();
    const KOVISpecObject_var sheet_ = drawing_->CreateSheet("Sheet", 420, 297);
    const KOVISpecObject_var view_ = drawing_->CreateView(sheet_, "View", 100, 50, 2);
    const KOVDrawingGeometry geometry_{view_};

private:
    KOVBaseUnknown_var listener_, recorder_;
};
