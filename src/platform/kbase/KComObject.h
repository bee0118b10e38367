#pragma once

#include "platform/Export.h"
#include "platform/kbase/xo_comptr.h"

#include <atomic>

namespace kbase {

// A thread-safe number of references. It starts with the creator's reference.
class CORVANE_EXPORT KMultiThreadModel
{
public:
    quint32 increment() { return m_count.fetch_add(1, std::memory_order_relaxed) + 1; }
    quint32 decrement() { return m_count.fetch_sub(1, std::memory_order_acq_rel) - 1; }
    // Prevents the number from reaching 0 again.
    void keep() { m_count = 0x7FFFFFFF; }

private:
    std::atomic<quint32> m_count{1};
};

// Adds reference counting to a class that implements interfaces. The object deletes itself when its last
// reference is released.
template<typename Object, typename Model = KMultiThreadModel>
class CORVANE_EXPORT KComObject : public Object
{
public:
    using Object::Object;

    quint32 AddRef() override { return m_references.increment(); }
    quint32 Release() override
    {
        const quint32 left = m_references.decrement();
        if (left == 0) {
            // Destructors of derived classes may call functions that add and release references.
            m_references.keep();
            delete this;
        }
        return left;
    }

protected:
    ~KComObject() override = default;

private:
    Model m_references;
};

template<typename Object, typename... Arguments>
xo_comptr<KComObject<Object>> create(Arguments&&... arguments)
{
    return xo_comptr<KComObject<Object>>::adopt(
        new KComObject<Object>(std::forward<Arguments>(arguments)...));
}

// Implements QueryInterface() for an object with these interfaces:
//   return kbase::queryInterface<IFirst, ISecond>(this, identifier, object);
template<typename First, typename... Others, typename Object>
HRESULT queryInterface(Object* self, const GUID& identifier, void** object)
{
    if (!object)
        return E_POINTER;
    *object = nullptr;
    if (identifier == First::iid || identifier == IUnknown::iid)
        *object = static_cast<First*>(self);
    ((identifier == Others::iid ? void(*object = static_cast<Others*>(self)) : void()), ...);
    if (!*object)
        return E_NOINTERFACE;
    static_cast<First*>(self)->AddRef();
    return S_OK;
}

} // namespace kbase

// An alias of kbase::KComObject for classes that derive from it.
template<typename Interface>
using Jarvex_RefCountWarp = kbase::KComObject<Interface>;
