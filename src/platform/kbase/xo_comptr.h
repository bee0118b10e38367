#pragma once

#include "platform/Export.h"
#include "platform/kbase/IUnknown.h"

#include <utility>

namespace kbase {

// Owns one reference to an object.
template<typename Interface>
class CORVANE_EXPORT xo_comptr
{
public:
    xo_comptr() = default;
    xo_comptr(std::nullptr_t) {}
    // Adds a reference. To take over the caller's reference, use adopt().
    xo_comptr(Interface* object)
        : m_object(object)
    {
        if (m_object)
            m_object->AddRef();
    }
    xo_comptr(const xo_comptr& other)
        : xo_comptr(other.m_object)
    {}
    xo_comptr(xo_comptr&& other) noexcept
        : m_object(other.detach())
    {}
    template<typename Derived>
    xo_comptr(const xo_comptr<Derived>& other)
        : xo_comptr(other.get())
    {}
    ~xo_comptr()
    {
        if (m_object)
            m_object->Release();
    }
    xo_comptr& operator=(xo_comptr other) noexcept
    {
        std::swap(m_object, other.m_object);
        return *this;
    }

    static xo_comptr adopt(Interface* object)
    {
        xo_comptr pointer;
        pointer.m_object = object;
        return pointer;
    }

    Interface* get() const { return m_object; }
    Interface* operator->() const { return m_object; }
    Interface& operator*() const { return *m_object; }
    explicit operator bool() const { return m_object; }

    // Returns the object with its reference, which the caller must release.
    Interface* detach() { return std::exchange(m_object, nullptr); }
    // Releases the object and returns the place for another one. For functions that return an object through
    // a pointer.
    Interface** receive()
    {
        *this = nullptr;
        return &m_object;
    }
    // Returns another interface of the object, or null if the object doesn't have it.
    template<typename Other>
    xo_comptr<Other> query() const
    {
        void* object = nullptr;
        if (!m_object || m_object->QueryInterface(Other::iid, &object) < 0)
            return nullptr;
        return xo_comptr<Other>::adopt(static_cast<Other*>(object));
    }

private:
    Interface* m_object = nullptr;
};

} // namespace kbase
