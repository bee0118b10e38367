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
    // Returns an empty string until the key is known. Requests it again with each call until then.
    static QString getAccessKey();
    static QString getSecretKey();
    // Returns the product's type in the requests.
    static QString getClientType();
    // Returns whether the user is signed in. If not, asks the user to sign in, without waiting for that.
    static bool checkLogined();

private:
    explicit KPluginAuth(QObject* parent = nullptr);
};
