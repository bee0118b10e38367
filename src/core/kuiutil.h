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

// A value with a saved copy: what was changed can be asked for, kept or taken back.
template<typename T>
class TriggerableValue
{
public:
    explicit TriggerableValue(const T& value)
        : m_saved(value)
        , m_current(value)
    {}

    TriggerableValue& operator=(const T& value)
    {
        if (!(m_current == value))
            m_current = value;
        return *this;
    }
    operator const T&() const { return m_current; }
    const T& current() const { return m_current; }

    bool isChanged() const { return !(m_current == m_saved); }
    // Both return whether there was a change.
    bool save() { return copyIfChanged(m_current, m_saved); }
    bool restore() { return copyIfChanged(m_saved, m_current); }

private:
    bool copyIfChanged(const T& from, T& to)
    {
        if (!isChanged())
            return false;
        to = from;
        return true;
    }

    T m_saved;
    T m_current;
};
extern template class CORVANE_EXPORT TriggerableValue<bool>;

// Whether a key presses the button that has the focus.
CORVANE_EXPORT bool isActivateKey(int key, bool spaceCounts);

// Does what the action is for and returns true; nothing when it is disabled, which QAction itself ignores.
CORVANE_TEST_EXPORT bool triggerEnabled(QAction* action);

// A widget can have a theme class of its own for a part that the style draws; it is kept as a property.
CORVANE_EXPORT QString themeClassPropertyName(QStyle::PrimitiveElement element);
CORVANE_EXPORT QString propertyByEnum(const QObject* object, QStyle::PrimitiveElement element);
CORVANE_EXPORT void setPropertyByEnum(QObject* object, QStyle::PrimitiveElement element, const QString& text);

} // namespace kuiutil
