#pragma once

#include "platform/Export.h"

#include <QObject>

// Provides credentials for plug-ins whose requests to the suite's servers need them. Thread-safe.
class CORVANE_EXPORT KPluginAuth : public QObject
{
    Q_OBJECT

public:
    ~KPluginAuth() override;

    static KPluginAuth& instance();

    // Returns whether the user must be authorised to use the plug-in.
    static bool needCheckAuthorization(const QString& pluginName);
    // Returns the access key. While it isn't known, each call requests it and returns an empty string.
    static QString getAccessKey();
    static QString getSecretKey();
    // Returns the product's type in the requests.
    static QString getClientType();
    // Returns whether the user is signed in. If not, asks the user to sign in, without waiting for that.
    static bool checkLogined();

private:
    explicit KPluginAuth(QObject* parent = nullptr);
};
