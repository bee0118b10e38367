#pragma once

#include "web/engine/KJSVariant.h"
#include "web/engine/host/ScriptValues.h"

#include <QObject>

// Calls a page's function when a part of the remote configuration changes. Deleted with the page.
class KHexfoldJsEventObjPorxy : public QObject
{
    Q_OBJECT

public:
    // Calls the function when the module changes.
    static void watchModule(const JSContextEnv& page, const KJSVariant& callback, qint64 projectId,
                            qint64 id);
    // Calls the function when the group's first module changes.
    static void watchGroup(const JSContextEnv& page, const KJSVariant& callback, qint64 projectId,
                           qint64 groupId);
    ~KHexfoldJsEventObjPorxy() override;

public Q_SLOTS:
    void onAddWatchEvent(qint64 projectId, qint64 id);
    void onSubscribedMoudleGroupUpdated(qint64 projectId, qint64 groupId);

private:
    KHexfoldJsEventObjPorxy(const JSContextEnv& page, const KJSVariant& callback, qint64 projectId, qint64 id,
                            const char* member, QObject* parent);
    static void watch(const JSContextEnv& page, const KJSVariant& callback, qint64 projectId, qint64 id,
                      const char* member);
    void tell(const char* errorName, const QString& text) const;

    const JSContextEnv m_page;
    const KJSVariant m_callback;
    const qint64 m_projectId;
    const qint64 m_id;
    const QString m_member;
};
