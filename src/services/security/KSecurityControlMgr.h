#pragma once

#include "services/security/IKSecurityControlMgr.h"

#include <QMap>
#include <QObject>

#include <functional>

class KSecurityControllerBase;
namespace vek::zarn {
class NotifyCompanyConfigChangedArg;
}
// Slots write it so.
using vek::zarn::NotifyCompanyConfigChangedArg;

// The cloud service's client owns it.
class KSecurityControlMgr final : public QObject, public IKSecurityControlMgr
{
    Q_OBJECT

public:
    explicit KSecurityControlMgr(QObject* parent);
    ~KSecurityControlMgr() override;

    bool isControllerSupported(int type) override;
    bool installController(int types, QWidget* window, quint64 flags) override;
    void uninstallController(int type, QWidget* window) override;
    QSharedPointer<IKSecurityController> getController(int type, QWidget* window) override;
    void notifyControllers(int type, const QVariant& data) override;

private Q_SLOTS:
    void slot_loginstatusChanged();
    void slot_notifyCompanyConfigChanged(const NotifyCompanyConfigChangedArg& change);
    // The same from the document centre, with the group and the key among the values.
    void slot_notifyCompanyConfigChangedV7(const QMap<QString, QString>& values);
    void slot_notifyToRemove(const QString& key);

private:
    using Controller = QSharedPointer<KSecurityControllerBase>;
    // A type and a window. Only the address is used.
    using Place = QPair<int, const QObject*>;

    void hearNews();
    Controller getOrCreateController(int type, QWidget* window, quint64 flags, const QString& recordedKey);
    void forEach(const std::function<void(KSecurityControllerBase& controller)>& tell);
    void tellChange(const QString& group, const QString& key, const QMap<QString, QString>& values);
    void onWindowDestroyed(const QObject* window);
    // Controllers that are left without a window go.
    void forget(const std::function<bool(const Place& place)>& isMeant);

    QMap<QString, Controller> m_controllers;
    QMap<Place, QString> m_keys;
};
