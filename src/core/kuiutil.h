#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QPointer>
#include <QStyle>

class QAction;

// Small things that many widgets share.
namespace kuiutil {

// A boolean whose lifetime guards can watch.
class CORVANE_EXPORT Flag : public QObject
{
public:
    explicit Flag(bool value = false)
        : m_value(value)
    {}

    Flag& operator=(bool value)
    {
        m_value = value;
        return *this;
    }
    operator bool() const { return m_value; }

private:
    bool m_value;
};

// Raises a flag and lowers it when the scope ends, whatever it was before. The flag may go first.
class CORVANE_EXPORT FlagTrigger
{
public:
    explicit FlagTrigger(Flag* flag);
    ~FlagTrigger();
    Q_DISABLE_COPY_MOVE(FlagTrigger)

private:
    QPointer<Flag> m_flag;
};

// Blocks an object's signals until the scope ends, then restores what was before. The object may go first.
class CORVANE_EXPORT SignalBlocker
{
public:
    explicit SignalBlocker(QObject* object);
    ~SignalBlocker();
    Q_DISABLE_COPY_MOVE(SignalBlocker)

private:
    QPointer<QObject> m_object;
    bool m_blockedBefore = false;
};

// Whether a key presses the button that has the focus.
CORVANE_EXPORT bool isActivateKey(int key, bool spaceCounts);

// Does what the action is for and returns true; nothing when it is disabled, which QAction itself ignores.
CORVANE_EXPORT bool triggerEnabled(QAction* action);

// A widget can have a theme class of its own for a part that the style draws; it is kept as a property.
CORVANE_EXPORT QString themeClassPropertyName(QStyle::PrimitiveElement element);
CORVANE_EXPORT QString propertyByEnum(const QObject* object, QStyle::PrimitiveElement element);
CORVANE_EXPORT void setPropertyByEnum(QObject* object, QStyle::PrimitiveElement element, const QString& text);

} // namespace kuiutil
