#pragma once

#include "platform/Export.h"

#include <QSharedPointer>
#include <QString>
#include <QVariant>

class QWidget;

// The ways to protect the windows of a company's documents. Each value is one bit, so that they can be
// combined.
enum SecurityControllerType { SecurityAntiScreenShot = 1, SecurityBlindWaterMark = 2 };

// The protection of one or several windows.
class CORVANE_EXPORT IKSecurityController
{
public:
    virtual ~IKSecurityController() = default;

    virtual int type() const = 0;
    virtual QString key() const = 0;
    // Returns whether the windows are protected at the moment.
    virtual bool isActive() const = 0;
    virtual void notify(const QVariant& data) = 0;
    // Returns the reasons for the protection, one bit each.
    virtual quint64 flags() const = 0;
};

// Protects windows while the rules of the user's company require it, see
// KCloudSvrProxy::getSecurityControlMgr(). GUI thread only.
class CORVANE_EXPORT IKSecurityControlMgr
{
public:
    // Returns whether the product supports this protection.
    virtual bool isControllerSupported(int type) = 0;
    // Adds the given types of protection to a window. If the window already has one of them, adds `flags` to
    // that one. If the window doesn't support a type, returns false; only the types before it are then
    // installed.
    virtual bool installController(int types, QWidget* window, quint64 flags) = 0;
    virtual void uninstallController(int type, QWidget* window) = 0;
    // Returns the window's protection of this type, or null if it has none.
    virtual QSharedPointer<IKSecurityController> getController(int type, QWidget* window) = 0;
    // Passes information about a program's document to all controllers of the type.
    virtual void notifyControllers(int type, const QVariant& data) = 0;

protected:
    ~IKSecurityControlMgr() = default;
};
