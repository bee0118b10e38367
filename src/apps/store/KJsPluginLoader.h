#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QVariant>

// The functions of an add-on that handles calls of pages.
extern "C" {
Q_DECL_EXPORT void onLumioJsCall(const QString& method, const QVariant& arguments, QVariant& result);
// Loads the libraries that the first call needs.
Q_DECL_EXPORT void loadJsapiService();
}

// Loads an add-on that handles calls of pages.
class CORVANE_EXPORT KJsPluginLoader : public QObject
{
    Q_OBJECT

public:
    explicit KJsPluginLoader(QObject* parent = nullptr);
    ~KJsPluginLoader() override;

    // Loads the add-on. If pathOnly is true, only finds it.
    virtual bool load(bool pathOnly) = 0;
    virtual QString dllPath() = 0;
    virtual bool isLoaded() = 0;
    // Initialises the add-on, once for each program.
    virtual void loadLumioJsapiService() = 0;

    // Calls a method of the add-on. Returns an invalid value if there is no add-on.
    QVariant onJsCall(const QString& method, const QVariant& arguments);

private:
    decltype(&onLumioJsCall) resolveJsCall();
};
