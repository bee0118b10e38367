#pragma once

#include "platform/Export.h"

class QObject;
class QString;

// The setting that decides whether the signed-in user's new documents are saved to the cloud. GUI thread
// only.
class CORVANE_EXPORT IKNewCloudDocSwitch
{
public:
    virtual ~IKNewCloudDocSwitch() = default;

    // Returns whether the setting is offered to users at all.
    virtual bool isFeatureSupported() = 0;
    virtual bool isSwitchOn() = 0;
    // Changes the setting. Returns false if the user may not change it or it can't be stored.
    virtual bool setSwitchOn(bool isOn) = 0;
    virtual bool isChangeable() = 0;
    // Returns whether the user is notified of the setting.
    virtual bool isShowToast() = 0;

    // Calls the receiver's member with that name when the setting may have changed, with a QVariantMap that
    // contains "switch" and "changeable". If the receiver already has a member, returns false and keeps that
    // one.
    virtual bool addListener(QObject* receiver, const QString& member) = 0;
    virtual bool removeListener(QObject* receiver) = 0;
};
