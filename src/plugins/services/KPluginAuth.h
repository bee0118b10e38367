#pragma once

#include "platform/Export.h"

#include <QObject>

// For plug-ins whose requests the suite's servers let through only with credentials. Any thread.
class CORVANE_EXPORT KPluginAuth : public QObject
{
    Q_OBJECT

public:
    ~KPluginAuth() override;

    static KPluginAuth& instance();

    static bool needCheckAuthorization(const QString& pluginName);
    // Empty as long as nobody has an answer; asked for again then.
    static QString getAccessKey();
    static QString getSecretKey();
    static QString getClientType();
    // Otherwise the user is asked to sign in; nobody waits for that.
    static bool checkLogined();

private:
    explicit KPluginAuth(QObject* parent = nullptr);
};
