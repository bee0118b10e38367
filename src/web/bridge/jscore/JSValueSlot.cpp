#include "web/bridge/jscore/JSValueSlot.h"

#include <QHash>
#include <QRandomGenerator>

namespace {

// The largest whole number that scripts can store exactly.
constexpr quint64 LargestToken = (quint64(1) << 53) - 1;

QHash<qint64, JSValueSlot*>& waitingSlots()
{
    static QHash<qint64, JSValueSlot*> all;
    return all;
}

qint64 newToken()
{
    return qint64(QRandomGenerator::system()->generate64() & LargestToken);
}

} // namespace

JSValueSlot::JSValueSlot()
    : m_token(newToken())
{
    waitingSlots().insert(m_token, this);
}

JSValueSlot::~JSValueSlot()
{
    waitingSlots().remove(m_token);
}

JSValueSlot* JSValueSlot::find(qint64 token)
{
    return waitingSlots().value(token);
}

void JSValueSlot::take(const KJSVariant& value)
{
    switch (value.type) {
    case VT_I4:
    case VT_INT:
    case VT_BOOL:
    case VT_BSTR:
        m_value = value;
        break;
    default:
        break;
    }
}
