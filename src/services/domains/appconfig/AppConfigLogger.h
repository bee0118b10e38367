#pragma once

#include "platform/Export.h"

#include <QObject>

// Writes what online configurations do to the standard error output, for debugging. Enabled by
// "kappconfig/isWriteLog" in the user's settings of add-ons. Owned by the application object.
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
