#pragma once

#include "platform/Export.h"
#include "web/engine/KJSVariant.h"

// Where a page's script leaves a value that native code wants of it. Native code makes a slot and gives the
// script its token, and the script calls Application.WebJS2Variant(token, value). Belongs to whoever waits; on
// the GUI thread.
class CORVANE_TEST_EXPORT JSValueSlot
{
public:
    JSValueSlot();
    ~JSValueSlot();
    Q_DISABLE_COPY_MOVE(JSValueSlot)

    // A number that scripts can hold and can't guess.
    QString token() const { return QString::number(m_token); }
    // Empty until the script has answered.
    const KJSVariant& value() const { return m_value; }

    // Null when nobody waits for a value under that token.
    static JSValueSlot* find(qint64 token);
    // Takes texts, booleans and whole numbers; others change nothing.
    void take(const KJSVariant& value);

private:
    const qint64 m_token;
    KJSVariant m_value;
};
