#pragma once

#include "platform/Export.h"
#include "web/engine/KJSVariant.h"

// Receives a value from a page's script. Native code creates a slot and passes its token to the script,
// which calls Application.WebJS2Variant(token, value). Owned by the code that needs the value. GUI thread
// only.
class CORVANE_TEST_EXPORT JSValueSlot
{
public:
    JSValueSlot();
    ~JSValueSlot();
    Q_DISABLE_COPY_MOVE(JSValueSlot)

    // Returns the slot's number as a string, which scripts can store exactly and can't guess.
    QString token() const { return QString::number(m_token); }
    // Returns the value, or an empty one if the script hasn't set it yet.
    const KJSVariant& value() const { return m_value; }

    // Returns the slot with the token, or null if there is none.
    static JSValueSlot* find(qint64 token);
    // Stores a string, a boolean or a whole number. Ignores other values.
    void take(const KJSVariant& value);

private:
    const qint64 m_token;
    KJSVariant m_value;
};
