#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QPointer>
#include <QStyle>

class QAction;

// Small classes and functions that many widgets use.
namespace kuiutil {

// A boolean that a FlagTrigger can observe for deletion.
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

// Sets a flag, and resets it when the scope ends. The flag may be deleted earlier.
class CORVANE_EXPORT FlagTrigger
{
public:
    explicit FlagTrigger(Flag* flag);
    ~FlagTrigger();
    Q_DISABLE_COPY_MOVE(FlagTrigger)

private:
    QPointer<Flag> m_flag;
};

// Blocks an object's signals until the scope ends, then restores the previous state. The object may be
// deleted earlier.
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

// A value with a saved copy. Changes can be detected, saved or undone.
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
    // Saves the current value. Returns whether it had changed.
    bool save() { return copyIfChanged(m_current, m_saved); }
    // Restores the saved value. Returns whether it had changed.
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

// Returns whether a key presses the button with the focus.
CORVANE_EXPORT bool isActivateKey(int key, bool spaceCounts);

// Triggers the action and returns true, unless it is disabled. QAction itself doesn't check that.
CORVANE_TEST_EXPORT bool triggerEnabled(QAction* action);

// Returns the name of the widget property that contains the theme class for a part that the style draws.
CORVANE_EXPORT QString themeClassPropertyName(QStyle::PrimitiveElement element);
CORVANE_EXPORT QString propertyByEnum(const QObject* object, QStyle::PrimitiveElement element);
CORVANE_EXPORT void setPropertyByEnum(QObject* object, QStyle::PrimitiveElement element, const QString& text);

} // namespace kuiutil
