#pragma once
#include <cstdint>

/// Result code of every operation: negative values are failures.
using HRESULT = std::int32_t;

constexpr HRESULT S_OK = 0;
constexpr HRESULT S_FALSE = 1; ///< nothing was done
constexpr HRESULT E_NOTIMPL = static_cast<HRESULT>(0x80004001);
constexpr HRESULT E_NOINTERFACE = static_cast<HRESULT>(0x80004002);
constexpr HRESULT E_FAIL = static_cast<HRESULT>(0x80004005);
constexpr HRESULT E_UNEXPECTED = static_cast<HRESULT>(0x8000FFFF);
constexpr HRESULT E_OUTOFMEMORY = static_cast<HRESULT>(0x8007000E);
constexpr HRESULT E_INVALIDARG = static_cast<HRESULT>(0x80070057);

constexpr HRESULT KOV_S_NOTHANDLED = 0x00040201;     ///< not handled at this level; counts as a success
constexpr HRESULT KOV_S_NOVALUE = 0x00040202;        ///< there is no single value for what was asked
constexpr HRESULT KOV_S_STANDARDVALUES = 0x00040203; ///< the standard's values were applied

constexpr bool Succeeded(HRESULT result) { return result >= 0; }
constexpr bool Failed(HRESULT result) { return result < 0; }
