#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QPointer>
#include <QSharedPointer>

class KPluginLoader;
class KxWebViewJSContext;
class QLibrary;

// An add-on of the store for its resources: fetched when it isn't there, loaded, and reported when that
// fails. On the thread of the first caller, which is the GUI thread.
class CORVANE_EXPORT KLumioResSDKBase : public QObject
{
    Q_OBJECT

public:
    KLumioResSDKBase();
    ~KLumioResSDKBase() override;

    QString pluginName() const { return m_pluginName; }
    // Whether the add-on is loaded. Otherwise it is fetched, if that may help.
    bool tryInit();
    bool isReady() const { return !m_library.isNull(); }
    // Each time when fetching has ended, calls the receiver's method of that name with the context.
    void addLoadLibFinishedWatch(QObject* receiver, const QString& method, const KxWebViewJSContext& context);

Q_SIGNALS:
    // Whether it was fetched; isReady() tells whether it is of use.
    void finishLoadPlugin(bool ok);

public Q_SLOTS:
    void onPluginLoadFailed();
    void onPluginLoadSuccessed();

protected:
    void setPluginName(const QString& name) { m_pluginName = name; }
    // Loads the library and finds its functions. On failure it says why.
    virtual bool loadLib(QString& errorDescription, QString& errorCode) = 0;

    // For loadLib. The pattern is what to say when there is no such file, with %1 for its path.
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
    // Neither loading nor fetching it again would help before there is a newer one.
    bool m_isHopeless = false;
};
