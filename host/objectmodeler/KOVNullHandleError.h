#pragma once
#include <stdexcept>
#include <string>

/// Thrown when a null handle is dereferenced: the object isn't there, or hasn't the interface.
class KOVNullHandleError : public std::logic_error {
public:
    explicit KOVNullHandleError(const char* interfaceName)
        : std::logic_error(std::string("NULL handler: no ") + interfaceName)
    {
    }
};
