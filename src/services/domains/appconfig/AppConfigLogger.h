#pragma once

#include "platform/Export.h"

#include <QObject>

// Logs the activity of online configurations to the standard error output, for debugging. Enabled by
// "kappconfig/isWriteLog" in the user's add-on settings. Owned by the application object.
class CORVANE_EXPORT AppConfigLogger : public QObject
{
    Q_OBJECT

public:
    // Returns null if there is no application object.
    static AppConfigLogger* getInstance();

    void writeLog(const QString& text) const;

public Q_SLOTS:
    void term();

private:
    template<typename Object>
    friend Object* perApplication();
    explicit AppConfigLogger(QObject* parent);

    const bool m_isEnabled;
};
