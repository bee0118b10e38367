#pragma once

#include <QtCore/qglobal.h>

#include <array>

// The base of objects that are passed between libraries: identifiers of interfaces, results of calls, and the
// three functions that each object has.

// The result of a call. 0 and above mean success.
using HRESULT = qint32;

constexpr HRESULT S_OK = 0;
constexpr HRESULT E_NOTIMPL = HRESULT(0x80004001);
constexpr HRESULT E_NOINTERFACE = HRESULT(0x80004002);
constexpr HRESULT E_POINTER = HRESULT(0x80004003);
constexpr HRESULT E_ABORT = HRESULT(0x80004004);
constexpr HRESULT E_FAIL = HRESULT(0x80004005);
constexpr HRESULT E_OUTOFMEMORY = HRESULT(0x8007000E);
constexpr HRESULT E_INVALIDARG = HRESULT(0x80070057);

// The identifier of an interface. It can be written in braces or without:
// GUID("00000000-0000-0000-C000-000000000046").
struct GUID
{
    constexpr GUID() = default;
    constexpr explicit GUID(const char* text)
    {
        unsigned count = 0;
        for (; *text; ++text) {
            const char c = *text;
            const int digit = c >= '0' && c <= '9'   ? c - '0'
                              : c >= 'A' && c <= 'F' ? c - 'A' + 10
                              : c >= 'a' && c <= 'f' ? c - 'a' + 10
                                                     : -1;
            if (digit >= 0 && count < 2 * bytes.size()) {
                bytes[count / 2] = quint8(bytes[count / 2] << 4 | digit);
                ++count;
            }
        }
    }

    std::array<quint8, 16> bytes{};
};

constexpr bool operator==(const GUID& a, const GUID& b)
{
    for (std::size_t i = 0; i < a.bytes.size(); ++i) {
        if (a.bytes[i] != b.bytes[i])
            return false;
    }
    return true;
}

constexpr bool operator!=(const GUID& a, const GUID& b)
{
    return !(a == b);
}

// The base of all interfaces. Each interface defines its own identifier as iid. A function that returns an
// object gives the caller a reference, which the caller must release.
class IUnknown
{
public:
    static constexpr GUID iid{"00000000-0000-0000-C000-000000000046"};

    // Sets `object` to the interface with this identifier and adds a reference. If the object doesn't have
    // the interface, sets it to null and returns E_NOINTERFACE. Implement it with kbase::queryInterface().
    virtual HRESULT QueryInterface(const GUID& identifier, void** object) = 0;
    // Adds a reference and returns the new number of references.
    virtual quint32 AddRef() = 0;
    // Removes a reference and returns the new number of references. The last one deletes the object.
    virtual quint32 Release() = 0;

protected:
    virtual ~IUnknown() = default;
};
