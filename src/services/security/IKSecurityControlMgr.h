#pragma once

#include "platform/Export.h"

#include <QSharedPointer>
#include <QString>
#include <QVariant>

class QWidget;

// How a company has its documents' windows protected. Each is a single bit, so that one call can name
// several.
enum SecurityControllerType { SecurityAntiScreenShot = 1, SecurityBlindWaterMark = 2 };

// One protection of one window, or of several.
class CORVANE_EXPORT IKSecurityController
{
public:
    virtual ~IKSecurityController() = default;

    virtual int type() const = 0;
    virtual QString key() const = 0;
    // Whether it protects anything at the moment.
    virtual bool isActive() const = 0;
    virtual void notify(const QVariant& data) = 0;
    // The reasons for protection, one bit each.
    virtual quint64 flags() const = 0;
};

// Protects the windows that programs name, as long as the rules of the user's company ask for it
// (KCloudSvrProxy::getSecurityControlMgr). GUI thread.
class CORVANE_EXPORT IKSecurityControlMgr
{
public:
    // Whether the product has this protection at all.
    virtual bool isControllerSupported(int type) = 0;
    // Once for each window; further calls add their flags. False when the window can't have one of the types;
    // those before it are installed.
    virtual bool installController(int types, QWidget* window, quint64 flags) = 0;
    virtual void uninstallController(int type, QWidget* window) = 0;
    // Null where none is installed.
    virtual QSharedPointer<IKSecurityController> getController(int type, QWidget* window) = 0;
    // Tells all controllers of a type what a program knows of its document.
    virtual void notifyControllers(int type, const QVariant& data) = 0;

protected:
    ~IKSecurityControlMgr() = default;
};
