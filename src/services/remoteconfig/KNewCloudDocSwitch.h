#pragma once

#include "services/remoteconfig/IKNewCloudDocSwitch.h"
#include "services/remoteconfig/ZarnNotifyHandler.h"

#include <QPointer>
#include <QVector>

// The cloud service's client owns it.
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
    // Null when there is none; those that have gone are forgotten.
    Listener* find(const QObject* receiver);

    QVector<Listener> m_listeners;
};
