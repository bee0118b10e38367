#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QPointer>
#include <QVariantMap>

namespace lumio {

class KLumioCoreInterface;

// Gives access to the template store, whose add-on contains the logic. Emits signals when the add-on and the
// remote configuration that it needs are ready; the add-on calls notifyLumioCoreInit() and notifyTqlInit() by
// name. One instance for each process. GUI thread only.
class CORVANE_EXPORT NuvoLumioCoreMgr : public QObject
{
    Q_OBJECT

public:
    // Returns the only instance, or null while the program quits.
    static NuvoLumioCoreMgr* Instance();
    // Returns the store's add-on, or null if there is no store or the program quits.
    static KLumioCoreInterface* GetLumioCore();

    explicit NuvoLumioCoreMgr(QObject* parent);

    bool isLumioCoreInited() const { return m_isCoreReady; }
    bool isTqlInitFinished() const { return m_isConfigurationReady; }
    // Opens the store. Does nothing if there is none.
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

// Creates the store. Defined by its add-on.
extern "C" Q_DECL_EXPORT void StartLumioCore();
