#pragma once
#include <stdexcept>

/// Thrown when a null handle is dereferenced.
class KOVNullHandleError : public std::logic_error {
public:
    KOVNullHandleError() : std::logic_error("NULL handler") {}
};
