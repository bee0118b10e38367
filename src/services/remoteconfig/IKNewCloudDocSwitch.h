#pragma once

#include "platform/Export.h"

class QObject;
class QString;

// Whether new documents of the user who is signed in are saved to the cloud. GUI thread.
class CORVANE_EXPORT IKNewCloudDocSwitch
{
public:
    virtual ~IKNewCloudDocSwitch() = default;

    // Whether people are offered it at all.
    virtual bool isFeatureSupported() = 0;
    virtual bool isSwitchOn() = 0;
    // False when the user may not, or it can't be stored.
    virtual bool setSwitchOn(bool isOn) = 0;
    virtual bool isChangeable() = 0;
    // Whether people are told about it.
    virtual bool isShowToast() = 0;

    // The member of that name gets a QVariantMap with "switch" and "changeable" when one of them may have
    // changed. Each receiver has one.
    virtual bool addListener(QObject* receiver, const QString& member) = 0;
    virtual bool removeListener(QObject* receiver) = 0;
};
