#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QVariant>

// Gets an add-on that answers calls of pages.
class CORVANE_EXPORT KJsPluginLoader : public QObject
{
    Q_OBJECT

public:
    explicit KJsPluginLoader(QObject* parent = nullptr);
    ~KJsPluginLoader() override;

    // With pathOnly it is only looked for.
    virtual bool load(bool pathOnly) = 0;
    virtual QString dllPath() = 0;
    virtual bool isLoaded() = 0;
    // Has the add-on begin, once for each program.
    virtual void loadLumioJsapiService() = 0;

    // Invalid when there is no add-on.
    QVariant onJsCall(const QString& method, const QVariant& arguments);

private:
    using JsCall = void (*)(const QString& method, const QVariant& arguments, QVariant& result);
    JsCall resolveJsCall();
};
