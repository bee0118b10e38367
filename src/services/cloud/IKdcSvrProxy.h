#pragma once

#include <QGenericArgument>
#include <QString>
#include <QStringList>

class QObject;
struct KCompanyInfoCache;
struct KdcLoginCache;
namespace apache::thrift {
class TBase;
}

// A program's client of the document centre, see KCoreApplication::kdcService(). Calls return an ID, or an
// empty string if nothing was sent. The receiver's member with the given name then gets the result, as with
// KCloudSvrProxy. Without the document centre, all functions return empty values or false.
class IKdcSvrProxy
{
public:
    // Returns the object that emits signalLoginStatusChanged() and signalNotifyCompanySecConfigUpdate(const
    // QMap<QString, QString>&).
    virtual QObject* kdcIpcInstance() = 0;
    virtual QString kdcAsyncCall(const QString& method, const apache::thrift::TBase* argument,
                                 QObject* receiver, const QString& member) = 0;
    // Sends a command line to the document centre.
    virtual QString cmdNotify(const QString& command) = 0;
    virtual QString asyncCall(const QString& method, const QStringList& arguments, QObject* receiver,
                              const QString& member) = 0;
    // Calls a method of the cloud service, which the document centre replaces in a company's network.
    virtual QString zarnAsyncCall(const QString& method, const QStringList& arguments, QObject* receiver,
                                  const QString& member) = 0;
    // Calls a method of the cloud service like zarnAsyncCall(), with a message as the argument.
    virtual QString zarnAsyncCallEx(const QString& method, const QGenericArgument& argument,
                                    QObject* receiver, const QString& member) = 0;
    virtual bool isLogined() = 0;
    // Returns whether the company requires everybody to sign in and nobody is signed in.
    virtual bool isVisitorMode() = 0;
    virtual bool isLoginModeConfigured() = 0;
    virtual bool isDocCenterRunning() = 0;
    virtual void startDocCenterProcess(const QString& commandLine) = 0;
    // Copies the record of the user who is signed in. If there is none, `record` is left unchanged.
    virtual void getLoginCache(KdcLoginCache* record) = 0;
    // Copies the record of the user's company. If there is none, `record` is left unchanged.
    virtual void getCompanyCache(KCompanyInfoCache* record) = 0;

protected:
    ~IKdcSvrProxy() = default;
};
