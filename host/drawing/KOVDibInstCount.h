#pragma once

/// Counts the living instances of a class, for its traces.
class KOVDibInstCount {
public:
    explicit constexpr KOVDibInstCount(const char* name) : name_(name) {}
    const char* GetName() const { return name_; }
    int GetCount() const { return count_; }
    void operator++() { ++count_; }
    void operator--() { --count_; }

private:
    const char* const name_;
    int count_ = 0;
};
