/*
 * Checks the object model: objects named by type, the extensions bound to those types, handles,
 * weak references and failure reports. A Thing takes its type from a string, and asking it for an
 * interface looks up the bindings registered below for that type and its parents, then makes the
 * extension on first use. The small classes each provoke one situation, such as an extension that
 * asks for other interfaces while being made or destroyed. They report through shared variables,
 * which the tests read afterwards.
 */
#include "KOVCheck.h"
#include "KOVMetaClass.h"
#include "KOVNullHandleError.h"
#include "KOVOMModule.h"
#include <gtest/gtest.h>

namespace {

int ExtensionsAlive = 0;
// Written by the constructor of Counter and the destructor of Restless. The flags start as true so
// that the expected false can only come from code that really ran.
std::string NameWhileMade;
bool SelfWhileMade = true, NameAtTheEnd = true;

/// An object whose type is given by name, as a feature's is.
class Thing : public KOVBaseUnknown {
public:
    explicit Thing(const char* type) : type_(KOVMetaClass::Get(type)) {}
    using KOVBaseUnknown::SetRemoved;

private:
    // Bindings are looked up through this type and not through the C++ class, so one class can
    // stand for all the test types.
    KOVMetaClass* DoGetMetaObject() const override { return type_; }
    KOVMetaClass* const type_;
};

class ICounter : public KOVBaseUnknown {
    KOV_INTERFACE(ICounter, KOVBaseUnknown)
public:
    virtual int Count() = 0;
};
// The tie forwards each call to the implementation, which needs no common base with the interface.
// The second parameter lets a tie for a derived interface reuse this one.
template <class C, class I = ICounter> class TIEICounter : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    int Count() override { return this->implementation_->Count(); }
};

class IDoubleCounter : public ICounter {
    KOV_INTERFACE(IDoubleCounter, ICounter)
public:
    virtual int CountTwice() = 0;
};
template <class C, class I = IDoubleCounter> class TIEIDoubleCounter : public TIEICounter<C, I> {
public:
    using TIEICounter<C, I>::TIEICounter;
    int CountTwice() override { return this->implementation_->CountTwice(); }
};

class IName : public KOVBaseUnknown {
    KOV_INTERFACE(IName, KOVBaseUnknown)
public:
    virtual const char* GetName() = 0;
};

class IUnbound : public KOVBaseUnknown {
    KOV_INTERFACE(IUnbound, KOVBaseUnknown)
};

/// Keeps data, and asks for other interfaces of its object already while it is made.
class Counter : public KOVBaseUnknown {
public:
    explicit Counter(KOVBaseUnknown* object) : KOVBaseUnknown(object)
    {
        ++ExtensionsAlive;
        // A type that has Counter bound also needs an IName binding, since this handle is
        // dereferenced without a check.
        NameWhileMade = KOVHandle<IName>(this)->GetName();
        SelfWhileMade = bool(KOVHandle<ICounter>(this));
    }
    ~Counter() override { --ExtensionsAlive; }
    // Each call changes the count, so the returned number tells whether the same extension, with
    // its data, was reached.
    int Count() { return ++count_; }
    int CountTwice() { return Count() + Count(); }

private:
    int count_ = 0;
};

class Name : public IName {
public:
    using IName::IName;
    // Gives the type name of the extended object, not of this extension, so the tests can see
    // which object was reached.
    const char* GetName() override { return GetImpl()->IsA(); }
};
class ChildName : public IName {
public:
    using IName::IName;
    const char* GetName() override { return "child"; }
};

/// Its constructor defines a class, as one that makes its first notification does; its destructor looks for others.
class Restless : public ICounter {
public:
    explicit Restless(KOVBaseUnknown* object) : ICounter(object)
    {
        // Adds to the class table while the lookup that makes this extension is still under way;
        // the lookup must survive a table that changes beneath it.
        KOVMetaClass::Define("TestDefinedLate", "KOVBaseUnknown", KOVClassKind::Implementation);
    }
    ~Restless() override { NameAtTheEnd = bool(KOVHandle<IName>(this)); }
    int Count() override { return 7; }
};

/// Serves `ICounter` only as what `IDoubleCounter` derives from.
class Pair : public IDoubleCounter {
public:
    using IDoubleCounter::IDoubleCounter;
    int Count() override { return 20; }
    int CountTwice() override { return 40; }
};

/// Implements its interface itself, without any binding.
class PlainName : public IName {
    KOV_CLASS(PlainName, IName)
public:
    const char* GetName() override { return "plain"; }
};

// The bindings form a small hierarchy. TestRestlessPair has both a direct ICounter and an
// IDoubleCounter that could serve as one, while the last two types each mask one interface of
// TestPair. A mask stops the inherited binding for that interface alone.
KOV_DEFINE_TYPE("TestBase", "KOVBaseUnknown")
KOV_DEFINE_TYPE("TestChild", "TestBase")
KOV_DEFINE_TYPE("TestMasked", "TestChild")
KOV_DEFINE_TYPE("TestRestless", "TestBase")
KOV_DEFINE_TYPE("TestPair", "TestBase")
KOV_DEFINE_TYPE("TestRestlessPair", "TestBase")
KOV_DEFINE_TYPE("TestPairWithoutCount", "TestPair")
KOV_DEFINE_TYPE("TestCountWithoutPair", "TestPair")
KOV_TIE(ICounter, Counter, "TestBase")
KOV_TIE(IDoubleCounter, Counter, "TestBase")
KOV_BOA(IName, Name, "TestBase")
KOV_BOA(IName, ChildName, "TestChild")
KOV_BOA(ICounter, Restless, "TestRestless", "TestRestlessPair")
KOV_BOA(IDoubleCounter, Pair, "TestPair", "TestRestlessPair")
KOV_MASK(ICounter, "TestMasked", "TestPairWithoutCount")
KOV_MASK(IDoubleCounter, "TestCountWithoutPair")
KOV_CREATE(PlainName)
KOV_DEFINE_INTERFACE(IName)

TEST(ObjectModeler, ExtensionIsMadeOnceAndDiesWithItsObject)
{
    {
        KOVBaseUnknown_var thing(new Thing("TestBase"));
        EXPECT_EQ(ExtensionsAlive, 0);
        KOVHandle<ICounter> counter(thing);
        EXPECT_EQ(counter->Count(), 1);
        counter = nullptr;
        counter = thing;
        EXPECT_EQ(counter->Count(), 2) << "the same extension, its data kept";
        // The count stood at 2, so CountTwice adds 3 and 4; a separate extension for this
        // interface would start afresh and give 1 + 2.
        EXPECT_EQ(KOVHandle<IDoubleCounter>(counter)->CountTwice(), 3 + 4) << "one extension behind both interfaces";
        EXPECT_EQ(ExtensionsAlive, 1);
    }
    EXPECT_EQ(ExtensionsAlive, 0);
}

TEST(ObjectModeler, HandleToAnyInterfaceKeepsTheObjectAlive)
{
    KOVHandle<ICounter> counter;
    KOVBaseUnknown_WR weak;
    {
        KOVBaseUnknown_var thing(new Thing("TestBase"));
        counter = thing;
        // The weak reference is made through another interface yet must stand for the object
        // itself, so it later equals the counter handle and dies with the object.
        weak = KOVBaseUnknown_WR(KOVHandle<IName>(thing));
        EXPECT_TRUE(counter == thing);
    }
    EXPECT_EQ(counter->Count(), 1);
    EXPECT_TRUE(weak.Get() == counter);
    counter = nullptr;
    EXPECT_FALSE(weak);
    EXPECT_TRUE(weak.Get() == nullptr);
}

TEST(ObjectModeler, RemovalKillsWeakReferencesWhileHandlesStayUsable)
{
    // The plain pointer is kept only because SetRemoved is reached through Thing; the handle owns
    // the object.
    Thing* object = new Thing("TestBase");
    KOVBaseUnknown_var held(object);
    const KOVBaseUnknown_WR weak(held), same(KOVHandle<IName>{held});
    EXPECT_TRUE(weak == same);
    object->SetRemoved();
    EXPECT_FALSE(weak);
    // IsNull and the conversion to bool differ here: the first tells that the object was removed,
    // the second only that the handle still holds one.
    EXPECT_TRUE(held.IsNull());
    EXPECT_TRUE(held) << "the handle itself holds on";
    EXPECT_STREQ(KOVHandle<IName>(held)->GetName(), "TestBase");
    EXPECT_FALSE(KOVBaseUnknown_WR(held)) << "no new weak reference on a removed object";
}

TEST(ObjectModeler, BindingsAreInheritedOverriddenAndMasked)
{
    KOVBaseUnknown_var base(new Thing("TestBase")), child(new Thing("TestChild")), masked(new Thing("TestMasked"));
    EXPECT_STREQ(KOVHandle<IName>(base)->GetName(), "TestBase");
    EXPECT_STREQ(KOVHandle<IName>(child)->GetName(), "child");
    EXPECT_STREQ(KOVHandle<IName>(masked)->GetName(), "child");
    EXPECT_TRUE(KOVHandle<ICounter>(child));
    EXPECT_FALSE(KOVHandle<ICounter>(masked));
    EXPECT_TRUE(KOVHandle<IDoubleCounter>(masked)) << "only the masked interface is taken away";
    EXPECT_FALSE(KOVHandle<IUnbound>(base));
    EXPECT_TRUE(masked->IsAKindOf("TestBase"));
    EXPECT_FALSE(base->IsAKindOf("TestChild"));
}

TEST(ObjectModeler, BindingServesTheInterfacesThatItsOwnDerivesFrom)
{
    // Returns 0 when the type has no ICounter, which no binding used here gives as a count.
    const auto count = [](const char* type) {
        const KOVBaseUnknown_var thing(new Thing(type));
        const KOVHandle<ICounter> counter(thing);
        return counter ? counter->Count() : 0;
    };
    // The order of search is: a direct binding on the type, then one on the same type for a
    // derived interface, then the parent types. TestPair therefore answers 20 from Pair and not 1
    // from the Counter on TestBase.
    EXPECT_EQ(count("TestPair"), 20) << "before what a type above has for it";
    EXPECT_EQ(count("TestRestlessPair"), 7) << "after what the type itself has for it";
    EXPECT_EQ(count("TestPairWithoutCount"), 0);
    EXPECT_EQ(count("TestCountWithoutPair"), 20) << "only the masked interface is taken away";

    const KOVHandle<ICounter> counter(new Thing("TestPair"));
    EXPECT_EQ(counter.Get(), KOVHandle<IDoubleCounter>(counter).Get()) << "one extension behind both";
}

TEST(ObjectModeler, ReportsABindingOnATypeThatDoesNotExist)
{
    // Registrations and module are static because the module keeps pointers into the array and is
    // itself registered by address. One of the two type names exists and the other is misspelt, so
    // exactly one failure is expected.
    static const KOVRegistration registrations[] = {[] {
        KOVBind({IUnbound::ClassId(), "IUnbound", "Name", KOVClassKind::CodeExtension, KOVMakeExtension<Name>, nullptr,
                 KOVAsInterface<Name>, nullptr},
                {"TestChild", "TestChidl"});
    }};
    static const KOVOMModule module{"misspelt", std::begin(registrations), std::end(registrations)};
    // The log must exist before the module is registered, or the failure would not be collected
    // here.
    KOVCheckLog log;
    KOVRegisterModule(&module);
    ASSERT_EQ(log.GetFailures().size(), 1u);
    EXPECT_EQ(log.GetFailures()[0].expression, "No such type: TestChidl");
    // Taking the module back also removes the valid binding on TestChild, so later tests find
    // IUnbound without one again.
    EXPECT_TRUE(KOVUnregisterModule(&module));
}

TEST(ObjectModeler, ConstructorOfAnExtensionReachesOtherInterfacesButNotItsOwn)
{
    KOVBaseUnknown_var thing(new Thing("TestBase"));
    EXPECT_EQ(KOVHandle<ICounter>(thing)->Count(), 1);
    EXPECT_EQ(NameWhileMade, "TestBase");
    EXPECT_FALSE(SelfWhileMade);
}

TEST(ObjectModeler, FirstHandleOnANewObjectMayAskForAnExtension)
{
    // The new object has no other holder while its extension is made. The short-lived handle in
    // the constructor must not bring the reference count down to zero and destroy the object
    // halfway.
    const KOVHandle<ICounter> counter(new Thing("TestBase")); // whose constructor makes and drops another handle
    EXPECT_EQ(counter->Count(), 1);
}

TEST(ObjectModeler, ExtensionMayDefineClassesWhileMadeAndGetsNoNewOnesAtItsEnd)
{
    KOVHandle<ICounter> counter(new Thing("TestRestless"));
    EXPECT_EQ(counter->Count(), 7);
    // Dropping the last handle destroys the object and its extension. The destructor asks for
    // IName, which was never made for this object, and must get nothing, since a new extension
    // would join an object that is already going away.
    counter = nullptr;
    EXPECT_FALSE(NameAtTheEnd);
}

TEST(ObjectModeler, NullHandleNamesWhatIsMissing)
{
    KOVHandle<ICounter> counter;
    try {
        counter->Count();
        ADD_FAILURE() << "a null handle was dereferenced";
    } catch (const KOVNullHandleError& error) {
        EXPECT_STREQ(error.what(), "NULL handler: no ICounter");
    }
}

TEST(ObjectModeler, PlainObjectAnswersItsOwnInterfacesAndClasses)
{
    void* found = nullptr;
    ASSERT_EQ(KOVInstantiateComponent("PlainName", IName::ClassId(), &found), S_OK);
    // The pointer comes back as void*, so it must be cast to exactly the interface that was asked
    // for.
    KOVHandle<IName> name(static_cast<IName*>(found));
    // Gives up the reference that came with the new object; the handle holds one of its own, so
    // the object stays alive.
    name->Release();
    EXPECT_STREQ(name->GetName(), "plain");
    EXPECT_STREQ(name->IsA(), "PlainName");
    EXPECT_TRUE(KOVSysDynamicCast<PlainName>(name.GetObject()));
    EXPECT_TRUE(KOVHandle<PlainName>(name));
    EXPECT_EQ(KOVInstantiateComponent("NoSuchClass", IName::ClassId(), &found), E_FAIL);
    // found still held the earlier object, so this shows that a failed call clears its output.
    EXPECT_FALSE(found);
    ASSERT_TRUE(KOVFindInterface("IName"));
    EXPECT_EQ(*KOVFindInterface("IName"), IName::ClassId());
}

TEST(Check, ReportsKindExpressionAndPlace)
{
    KOVCheckLog log;
    EXPECT_TRUE(KOVCheckTrue(true));
    // The next statement must directly follow this check, because it works out the expected line
    // number from its own position.
    EXPECT_FALSE(KOVCheckHandle(KOVBaseUnknown_var()));
    const int line = __LINE__ - 1;
    KOVCheckMessage("A message that is a good deal longer than forty characters");
    // The passing check leaves no entry, so only the null handle and the message are logged. The
    // message is cut after 40 characters, ending in "longer tha".
    ASSERT_EQ(log.GetFailures().size(), 2u);
    EXPECT_EQ(log.GetFailures()[0].text,
              ">> ASSERTION FAILED ON POINTER : NULL handler [File: ObjectModelerTest.cpp: " + std::to_string(line) +
                  "].<<\n");
    EXPECT_NE(log.GetFailures()[1].text.find(": A message that is a good deal longer tha [File"), std::string::npos);
}

} // namespace
