#pragma once

#include "platform/Export.h"

#include <QObject>

// Tells whoever looks for a mistake what online configurations do, on the standard error output. It is on
// while the user's settings of add-ons have "kappconfig/isWriteLog". Owned by the application object.
class CORVANE_EXPORT AppConfigLogger : public QObject
{
    Q_OBJECT

public:
    // Null without an application object.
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
