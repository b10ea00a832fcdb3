#pragma once

/// Version of the annotation model that the host is configured for, stamped on features.
class KOVAnnConfiguration {
public:
    static constexpr int GetCurrentAnnVersion() { return 62200; }
    /// Whether a change of the model holds in this configuration.
    bool IsEffective(int change) const { return change <= version_; }

    explicit KOVAnnConfiguration(int version = GetCurrentAnnVersion()) : version_(version) {}

private:
    const int version_;
};
