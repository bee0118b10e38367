#pragma once

#include <QtCore/qglobal.h>

#include <array>

// What objects that cross library borders have in common: identifiers of interfaces, results of calls and the
// three operations that each of them has.

// 0 and above is a success.
using HRESULT = qint32;

constexpr HRESULT S_OK = 0;
constexpr HRESULT E_NOTIMPL = HRESULT(0x80004001);
constexpr HRESULT E_NOINTERFACE = HRESULT(0x80004002);
constexpr HRESULT E_POINTER = HRESULT(0x80004003);
constexpr HRESULT E_ABORT = HRESULT(0x80004004);
constexpr HRESULT E_FAIL = HRESULT(0x80004005);
constexpr HRESULT E_OUTOFMEMORY = HRESULT(0x8007000E);
constexpr HRESULT E_INVALIDARG = HRESULT(0x80070057);

// An identifier, written as usual: GUID("00000000-0000-0000-C000-000000000046"), also in braces.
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

// An interface derives from this one and names its own identifier as `iid`. Whoever gets an object owns one
// reference to it.
class IUnknown
{
public:
    static constexpr GUID iid{"00000000-0000-0000-C000-000000000046"};

    // The object as that interface, with a reference added; else null and E_NOINTERFACE. See
    // kbase::queryInterface.
    virtual HRESULT QueryInterface(const GUID& identifier, void** object) = 0;
    // Both return the new count.
    virtual quint32 AddRef() = 0;
    virtual quint32 Release() = 0;

protected:
    virtual ~IUnknown() = default;
};
