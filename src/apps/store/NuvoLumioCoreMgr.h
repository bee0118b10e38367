#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QPointer>
#include <QVariantMap>

namespace lumio {

class KLumioCoreInterface;

// The way to the template store, whose add-on brings its own logic. It tells when that, and the remote
// configuration that it needs, are ready; the add-on calls notifyLumioCoreInit and notifyTqlInit by name. One
// a process, in the GUI thread.
class CORVANE_EXPORT NuvoLumioCoreMgr : public QObject
{
    Q_OBJECT

public:
    // Both are null once the program quits, the second one also where there is no store.
    static NuvoLumioCoreMgr* Instance();
    static KLumioCoreInterface* GetLumioCore();

    explicit NuvoLumioCoreMgr(QObject* parent);

    bool isLumioCoreInited() const { return m_isCoreReady; }
    bool isTqlInitFinished() const { return m_isConfigurationReady; }
    // Nothing happens without a store.
    void openLumioResourceShop(QVariantMap& parameters);

Q_SIGNALS:
    void sigLumioCoreInited();
    void sigTqlInitFinished();

protected:
    KLumioCoreInterface* getLumioCoreImpl();

private Q_SLOTS:
    void onAboutToQuit();
    void notifyLumioCoreInit();
    void notifyTqlInit();

private:
    QPointer<QObject> m_core;
    bool m_isCoreReady = false;
    bool m_isConfigurationReady = false;
    bool m_isQuitting = false;
};

} // namespace lumio
