#pragma once

#include "services/security/IKSecurityControlMgr.h"

#include <QHash>
#include <QMap>
#include <QObject>
#include <QPointer>

#include <functional>

class KSecurityControllerBase;
namespace vek::zarn {
class NotifyCompanyConfigChangedArg;
}
// Makes the type available without its namespace, because slots must be declared that way.
using vek::zarn::NotifyCompanyConfigChangedArg;

// The library's implementation of IKSecurityControlMgr. Owned by the cloud service's client.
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
    // Called for changes from the document centre. `values` contains the group and the key.
    void slot_notifyCompanyConfigChangedV7(const QMap<QString, QString>& values);
    void slot_notifyToRemove(const QString& key);

private:
    using Controller = QSharedPointer<KSecurityControllerBase>;
    // A type of protection and a window. The pointer is used as a key only and may be dangling.
    using Place = QPair<int, const QObject*>;

    void hearNews();
    Controller getOrCreateController(int type, QWidget* window, quint64 flags, const QString& recordedKey);
    void forEach(const std::function<void(KSecurityControllerBase& controller)>& tell);
    void tellChange(const QString& group, const QString& key, const QMap<QString, QString>& values);
    void onWindowDestroyed(const QObject* window);
    // Removes the matching places, and deletes controllers that have no window left.
    void forget(const std::function<bool(const Place& place)>& isMeant);

    QMap<QString, Controller> m_controllers;
    QMap<Place, QString> m_keys;
    QHash<const QObject*, QPointer<QWidget>> m_windows;
};
