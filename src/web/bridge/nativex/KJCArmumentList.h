#pragma once

#include "web/engine/KJSVariant.h"
#include "web/engine/host/IJSExtentionObject.h"

// The arguments of one call, as the functions of a native library get them. Doesn't own them.
class KJCArmumentList final : public IJSArgumentList
{
public:
    KJCArmumentList() = default;
    explicit KJCArmumentList(const JSApiArguments& arguments)
        : m_arguments(arguments)
    {}

    quint64 GetCount() const override { return m_arguments.count; }
    const KJSVariant* GetArgument(quint64 index) const override
    {
        return index < m_arguments.count ? m_arguments.values + index : nullptr;
    }

private:
    const JSApiArguments m_arguments;
};
