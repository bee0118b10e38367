#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QPointer>
#include <QSharedPointer>

class CORVANE_OWN_NAME KPluginLoader;
class KxWebViewJSContext;
class QLibrary;

// The base class for the store's add-ons for resources. Downloads the add-on if it isn't installed, loads it
// and reports failures. GUI thread only.
class CORVANE_EXPORT KLumioResSDKBase : public QObject
{
    Q_OBJECT

public:
    KLumioResSDKBase();
    ~KLumioResSDKBase() override;

    QString pluginName() const { return m_pluginName; }
    // Loads the add-on if it isn't loaded yet, and returns whether it is loaded. If it isn't installed,
    // starts to download it.
    bool tryInit();
    bool isReady() const { return !m_library.isNull(); }
    // Calls the receiver's method with `context` each time that a download has ended.
    void addLoadLibFinishedWatch(QObject* receiver, const QString& method, const KxWebViewJSContext& context);

Q_SIGNALS:
    // Emitted when a download has ended. isReady() returns whether the add-on can be used.
    void finishLoadPlugin(bool ok);

public Q_SLOTS:
    void onPluginLoadFailed();
    void onPluginLoadSuccessed();

protected:
    void setPluginName(const QString& name) { m_pluginName = name; }
    // Loads the library and finds its functions. On failure, returns false and sets errorDescription and
    // errorCode.
    virtual bool loadLib(QString& errorDescription, QString& errorCode) = 0;

    // Loads the library's file. Called by loadLib(). missingPattern is the error description if there is no
    // such file, with %1 for its path.
    bool loadFile(const QString& missingPattern, QString& errorDescription, QString& errorCode);
    QFunctionPointer resolve(const char* name) const;

private:
    QString folder() const;
    void fetch();
    void endFetch();
    void reportLoad(const QString& errorDescription, const QString& errorCode);
    void bringUpToDate();

    QString m_pluginName;
    QSharedPointer<QLibrary> m_library;
    QPointer<KPluginLoader> m_loader;
    QString m_fetchedFolder;
    // Whether loading or downloading the add-on again is useless until there is a newer version.
    bool m_isHopeless = false;
};
