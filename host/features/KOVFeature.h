#pragma once
#include "KOVDibObservable.h"
#include "KOVFeatureType.h"
#include "KOVIEventPublisher.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include <list>

class KOVFeatureContainer;
class KOVSteps;

/// The feature itself: what every one has, whatever extensions its type adds or puts in its place.
///
/// An attribute refers to another feature without keeping it alive: the container does that. Each feature knows who
/// refers to it, so that its removal is as long as that list.
class KOVFeature final : public KOVISpecObject {
public:
    /// Identity of the class, for `KOVSysDynamicCast<KOVFeature>`.
    static const IID& ClassId();

    KOVFeature(const KOVFeatureType& type, KOVFeatureContainer* container);
    ~KOVFeature() override;

    /// Whether the feature is another one or belongs to it, at any depth.
    bool LiesIn(const KOVFeature* other) const;
    /// Changes nothing where this one is above the father: whoever goes up from father to father comes to an end.
    void SetFather(KOVFeature* father);
    /// Copies what lies on the feature itself; references are answered by `map`, which may answer null.
    void CopyAttributes(KOVFeature& source, const std::function<KOVFeature*(KOVFeature*, bool component)>& map);
    /// Those of its type and those that were added to it, with a value or without.
    std::vector<const KOVISpecAttrKey*> ListKeys() const;
    /// The features in component attributes that have this one as father.
    KOVListPtr<KOVFeature> ListOwnComponents();
    /// The features of the kind `KOVISharedPart` that belong to this one and others. Into the document of a target, it
    /// takes along what it shows too.
    KOVListPtr<KOVFeature> ListSharedParts(const KOVIContainer_var& target = nullptr);

    bool SharesDocumentWith(const KOVFeature& other) const;
    bool SharesDocumentWith(const KOVIContainer_var& container) const;
    /// Whether an attribute names something that is neither the whole nor lies in it.
    bool NamesOutside(const KOVFeature* whole);
    /// Takes the feature out of what others name it in, unless it belongs to them there.
    void LeaveAttributesOf(const KOVListValKOVISpecObject_var& others);
    /// Ends what leads into other documents, and from there to here.
    void EndForeignReferences();

    /// Runs a build, the host's or the one that the feature's type puts in its place.
    int Build(KOVISpecObject& behaviour);
    /// Null when the attribute has no link.
    KOVExternalLink* FindExternalLink(const KOVISpecAttrKey* key);
    /// A higher number after each change of the feature, of its components, or of what they depend on.
    std::uint64_t GetRevision();
    /// The feature was modified in a way that its attributes don't show: what depends on it is out of date.
    void SignalChange();
    /// Only the look of the feature was modified, such as its colour: what shows a picture of it, or of what it belongs
    /// to, is out of date.
    void SignalLook();
    /// Something that the feature depends on was modified, or is out of date.
    void OnDependencyChanged(KOVFeature* dependency);
    /// Who else is told, as a `KOVIDrwUpdateListener`: features that depend on this one without naming it, and after
    /// them applications.
    struct UpdateListeners {
        KOVDibObservable features, applications;
    };
    UpdateListeners& GetUpdateListeners();
    bool HasUpdateListeners() const { return bool(listeners_); }

    /// The host's removal; whoever deletes a feature goes through its `LifeCycleObject`, which ends here.
    void Remove(int mode);
    bool IsBeingRemoved() const { return removing_; }

    const char* GetType() override { return IsA(); }
    KOVISpecObject_var GetFather() override { return father_.Get(); }
    KOVIContainer_var GetFeatContainer() override;
    int DoBuild() override;
    int Update(const KOVBaseUnknown_var& domain) override;
    bool IsUpToDate(const KOVBaseUnknown_var&) override { return building_ || state_ == State::UpToDate; }
    void SetUpToDate(bool upToDate) override;
    const KOVISpecAttrKey* AddAttribute(const char* name, KOVAttributeKind kind, KOVAttributeKind elementKind,
                                        bool forComponents) override;
    void RemoveComponent(const KOVISpecObject_var& component, int mode) override;
    KOVListValKOVBaseUnknown_var ListComponents(const IID& interfaceId) override;
    HRESULT MoveToList(const KOVISpecObject_var& component, const KOVISpecObject_var& target,
                       const KOVISpecAttrKey* targetList) override;
    KOVISpecObject_var InstanciateForCopy(const KOVIContainer_var& container, const KOVUnicodeString& name) override;

private:
    /// The attributes' face of the feature.
    class Attributes final : public KOVISpecAttrAccess {
    public:
        explicit Attributes(KOVFeature* feature) : KOVISpecAttrAccess(feature), feature_(*feature) {}

        const KOVISpecAttrKey* GetAttrKey(const char* name) override;
        bool HasValue(const KOVISpecAttrKey* key) override;
        bool IsLocalValue(const KOVISpecAttrKey* key) override;
        HRESULT UnsetValue(const KOVISpecAttrKey* key) override;
        int GetInteger(const KOVISpecAttrKey* key, int index) override;
        HRESULT SetInteger(const KOVISpecAttrKey* key, int value, int index) override;
        bool GetBoolean(const KOVISpecAttrKey* key) override;
        HRESULT SetBoolean(const KOVISpecAttrKey* key, bool value) override;
        double GetDouble(const KOVISpecAttrKey* key, int index) override;
        HRESULT SetDouble(const KOVISpecAttrKey* key, double value, int index) override;
        const KOVUnicodeString& GetString(const KOVISpecAttrKey* key, int index) override;
        HRESULT SetString(const KOVISpecAttrKey* key, const KOVUnicodeString& value, int index) override;
        KOVISpecObject_var GetSpecObject(const KOVISpecAttrKey* key, int index) override;
        HRESULT SetSpecObject(const KOVISpecAttrKey* key, const KOVISpecObject_var& value, int index) override;
        KOVIOmbUniversalLink_var GetUniversalLink(const KOVISpecAttrKey* key) override;
        HRESULT SetUniversalLink(const KOVISpecAttrKey* key, const KOVIOmbUniversalLink_var& link) override;
        int GetListSize(const KOVISpecAttrKey* key) override;
        HRESULT InsertSpecObject(const KOVISpecAttrKey* key, const KOVISpecObject_var& value, int position) override;
        HRESULT RemovePosition(const KOVISpecAttrKey* key, int position) override;
        HRESULT RemoveSpecObject(const KOVISpecAttrKey* key, const KOVISpecObject_var& value) override;
        int GetPositionInList(const KOVISpecAttrKey* key, const KOVISpecObject_var& value) override;
        const KOVRawCollint& GetIntegerList(const KOVISpecAttrKey* key) override;
        HRESULT SetIntegerList(const KOVISpecAttrKey* key, const KOVRawCollint& values) override;
        const KOVRawColldouble& GetDoubleList(const KOVISpecAttrKey* key) override;
        HRESULT SetDoubleList(const KOVISpecAttrKey* key, const KOVRawColldouble& values) override;
        const KOVListValKOVUnicodeString& GetStringList(const KOVISpecAttrKey* key) override;
        HRESULT SetStringList(const KOVISpecAttrKey* key, const KOVListValKOVUnicodeString& values) override;
        KOVListValKOVISpecObject_var GetSpecObjectList(const KOVISpecAttrKey* key) override;
        KOVListValKOVISpecObject_var GetPointingObjects() override;

    private:
        template <class T> const T* Find(const KOVISpecAttrKey* key) const;
        template <class T> const T& FindList(const KOVISpecAttrKey* key) const;
        template <class T> HRESULT Set(const KOVISpecAttrKey* key, KOVAttributeKind kind, T value);
        template <class T> T GetEntry(const KOVISpecAttrKey* key, int index) const;
        template <class T>
        HRESULT SetEntry(const KOVISpecAttrKey* key, KOVAttributeKind kind, const T& value, int index);

        KOVFeature& feature_;
    };
    friend class KOVFeatureContainer;
    struct Added {
        const KOVISpecAttrKey* key;
        KOVAttributeValue value;
    };
    /// One occurrence of this feature in an attribute.
    struct Reference {
        KOVFeature* owner;
        const KOVISpecAttrKey* key;
        bool operator==(const Reference&) const = default;
    };

    KOVMetaClass* DoGetMetaObject() const override { return type_.GetMetaClass(); }
    void* DoCast(const IID& id) override;
    KOVAttributeValue* Locate(const KOVISpecAttrKey* key);
    template <class Action> void ForEachAttribute(Action action);

    /// How the feature stands to its last build; the later ones include the earlier.
    enum class State : std::uint8_t {
        UpToDate,
        WithComponents, ///< nothing of it has to be built, but something that belongs to it
        Outdated,
    };
    friend bool KOVISpecObject::WaitsForBuild();
    friend void KOVISpecObject::ReleaseComponent(const KOVISpecObject_var&);
    /// Whether there is something to compute in features of this type.
    bool HasBuild() const;
    State GetStateWithComponents() const { return HasBuild() ? State::Outdated : State::WithComponents; }
    bool NeedsUpdate() const { return state_ != State::UpToDate || !outdated_.empty(); }
    bool WaitsForUpdate() const { return !building_ && !updating_ && NeedsUpdate(); }
    void Revise();
    void SetOutdated(State state);
    void OnWritten(const KOVISpecAttrKey* key);
    void NoteOutdated(KOVFeature* dependency);
    void ForgetOutdated(KOVFeature* former);
    bool IsBuiltTooEarly();
    void TellDependents();
    void TellDirectDependents();
    void FindDependencies();
    bool UpdateDependencies(const KOVBaseUnknown_var& domain);

    using Parts = std::vector<KOVHandle<KOVFeature>>;
    Parts MoveToContainer(KOVFeatureContainer* container);
    static void FetchSharedParts(const Parts& parts, KOVFeatureContainer* container, KOVSteps& steps);
    void ReplaceNamed(KOVFeature* target, const KOVISpecObject_var& replacement);
    std::vector<KOVFeature*> ListNamed();
    void Refer(const KOVISpecAttrKey* key, KOVFeature* target);
    void Unrefer(const KOVISpecAttrKey* key, KOVFeature* target);
    void Clear(const KOVISpecAttrKey* key, KOVAttributeValue& value);
    void TakeOut(const KOVISpecAttrKey* key, KOVFeature* target);
    /// Takes the feature out of the attributes that are meant. Who hears of it may change others, or remove them.
    void LeaveAttributes(const std::function<bool(const Reference&)>& isMeant);
    /// Ends the feature alone, without its components.
    void Leave();
    /// Takes the feature out of all attributes that name it, and lets go of those that it names.
    void Detach();

    const KOVFeatureType& type_;
    KOVFeatureContainer* container_;
    std::list<KOVHandle<KOVFeature>>::iterator place_; ///< in the container
    KOVBaseUnknown_WR father_;
    std::vector<KOVAttributeValue> values_;
    std::vector<Added> added_;
    KOVReferenceList<Reference> references_;
    std::unique_ptr<KOVEventPublisher> events_; ///< made for the first who subscribes
    Attributes attributes_;
    std::unique_ptr<UpdateListeners> listeners_;
    std::vector<KOVBaseUnknown_WR> outdated_; ///< dependencies that have gone out of date since the last update
    State state_ = State::Outdated;
    std::uint64_t revision_ = 0; ///< without the components
    int stuckIn_ = 0;            ///< the run in which it could not be brought up to date
    bool building_ = false, updating_ = false, removing_ = false;
    bool waitsForBuild_ = false; ///< in its update
};
