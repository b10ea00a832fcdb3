#pragma once
#include "KOVISpecObject.h"
#include <utility>

/// A feature that is being made: it is deleted unless it is kept, whatever way its maker is left.
///
///     KOVNewFeature text(CreateNewFeatInstance());
///     if (!text || Failed(Init(text.Get()))) return E_UNEXPECTED;
///     return made = text.Keep(), S_OK;
class KOVNewFeature {
public:
    explicit KOVNewFeature(const KOVISpecObject_var& feature) : feature_(feature) {}
    KOVNewFeature(const KOVNewFeature&) = delete;
    KOVNewFeature& operator=(const KOVNewFeature&) = delete;
    ~KOVNewFeature();

    explicit operator bool() const { return bool(feature_); }
    const KOVISpecObject_var& Get() const { return feature_; }
    KOVISpecObject_var Keep() { return std::exchange(feature_, nullptr); }

private:
    KOVISpecObject_var feature_;
};
