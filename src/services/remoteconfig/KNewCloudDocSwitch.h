#pragma once

#include "services/remoteconfig/IKNewCloudDocSwitch.h"
#include "services/remoteconfig/ZarnNotifyHandler.h"

#include <QPointer>
#include <QVector>

// The library's implementation of IKNewCloudDocSwitch. Owned by the cloud service's client.
class KNewCloudDocSwitch final : public IKNewCloudDocSwitch, public ZarnNotifyHandler
{
public:
    KNewCloudDocSwitch();
    ~KNewCloudDocSwitch() override;

    bool isFeatureSupported() override;
    bool isSwitchOn() override;
    bool setSwitchOn(bool isOn) override;
    bool isChangeable() override;
    bool isShowToast() override;
    bool addListener(QObject* receiver, const QString& member) override;
    bool removeListener(QObject* receiver) override;

protected:
    void onNotifyActionsMapDefault(const QMap<QString, QString>& actions) override;
    void onLoginStatusChanged(bool isLogined) override;

private:
    struct Listener
    {
        QPointer<QObject> receiver;
        QString member;
    };

    void notifyListeners();
    // Returns the receiver's entry, or null if there is none. Removes entries of deleted receivers.
    Listener* find(const QObject* receiver);

    QVector<Listener> m_listeners;
};
