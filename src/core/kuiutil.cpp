#include "core/kuiutil.h"

#include <QAction>
#include <QMetaEnum>
#include <QVariant>

namespace kuiutil {

template class TriggerableValue<bool>;

FlagTrigger::FlagTrigger(Flag* flag)
    : m_flag(flag)
{
    if (m_flag)
        *m_flag = true;
}

FlagTrigger::~FlagTrigger()
{
    if (m_flag)
        *m_flag = false;
}

SignalBlocker::SignalBlocker(QObject* object)
    : m_object(object)
{
    if (m_object)
        m_blockedBefore = m_object->blockSignals(true);
}

SignalBlocker::~SignalBlocker()
{
    if (m_object)
        m_object->blockSignals(m_blockedBefore);
}

bool isActivateKey(int key, bool spaceCounts)
{
    return key == Qt::Key_Return || key == Qt::Key_Enter || (key == Qt::Key_Space && spaceCounts);
}

bool triggerEnabled(QAction* action)
{
    if (!action || !action->isEnabled())
        return false;
    // Called by name, because a menu item that represents another action has its own slot.
    return QMetaObject::invokeMethod(action, "trigger", Qt::DirectConnection);
}

QString themeClassPropertyName(QStyle::PrimitiveElement element)
{
    return QStringLiteral("__k_themeClassName_of_") +
           QLatin1String(QMetaEnum::fromType<QStyle::PrimitiveElement>().valueToKey(element));
}

QString propertyByEnum(const QObject* object, QStyle::PrimitiveElement element)
{
    return object ? object->property(themeClassPropertyName(element).toLatin1()).toString() : QString();
}

void setPropertyByEnum(QObject* object, QStyle::PrimitiveElement element, const QString& text)
{
    if (object && !text.isEmpty())
        object->setProperty(themeClassPropertyName(element).toLatin1(), text);
}

} // namespace kuiutil
