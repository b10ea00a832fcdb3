#pragma once
#include "ExpectNear.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDftLeader.h"
#include "KOVIDrwAnnotationComponent.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "TestDrawing.h"
#include <functional>

using Points = KOVListValKOVMathPoint2D;

/// While it is set, the application allows nothing.
inline bool ApplicationRefuses = false;
inline bool NoteIsShownByProxy = false;
/// What the application does while it is asked.
inline std::function<void()> ApplicationDoes;
/// Whether it raises an error when it hears of a new leader.
inline bool ApplicationFails = false;
/// What it never lets go.
inline KOVIDftLeader_var ProtectedLeader;

/// A note at (100, 20), 10 long, with two anchor points: 1 at its start and 2 at its end. Leaders leave it to either
/// side along its line. Its build is noted as "note built".
class NoteWithLeaders : public TestDrawing {
protected:
    static const char* GetNoteType();
    /// A note that is a geometric tolerance of version 20.
    static const char* GetToleranceType();
    static const char* GetApplicationType();

    NoteWithLeaders();
    /// A leader from an anchor point to its head.
    KOVIDrwLeader_var AddLeader(int anchor, const KOVMathPoint2D& head);
    /// From here on an application has its say, and notes what it hears.
    void AddApplication();

    const KOVISpecObject_var note_ = Add(GetNoteType());
    const KOVIDrwAnnotationComponent_var annotation_ = note_;
    const KOVIDrwEltWithLeader_var element_ = note_;
    const KOVIDftElementWithLeader_var owner_ = note_;
};
