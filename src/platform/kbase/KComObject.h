#pragma once

#include "platform/Export.h"
#include "platform/kbase/xo_comptr.h"

#include <atomic>

namespace kbase {

// A count of references that any thread may change. The first one belongs to the creator.
class CORVANE_EXPORT KMultiThreadModel
{
public:
    quint32 increment() { return m_count.fetch_add(1, std::memory_order_relaxed) + 1; }
    quint32 decrement() { return m_count.fetch_sub(1, std::memory_order_acq_rel) - 1; }
    // From now on nobody's reference is the last one.
    void keep() { m_count = 0x7FFFFFFF; }

private:
    std::atomic<quint32> m_count{1};
};

// Adds the count to a class that implements interfaces; the object deletes itself with its last reference.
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
            // What the destructor of a class above this one calls may take and give back references.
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

// What an object's QueryInterface answers when it has these interfaces:
// return kbase::queryInterface<IFirst, ISecond>(this, identifier, object);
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

// The same for classes that derive from their count.
template<typename Interface>
using Jarvex_RefCountWarp = kbase::KComObject<Interface>;
