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

// The document centre, as programs ask it (KCoreApplication::kdcService). Calls answer with an id, empty when
// nothing was sent; the receiver's member of that name then gets the answer as from KCloudSvrProxy. Without
// the document centre every answer is empty or false.
class IKdcSvrProxy
{
public:
    // Emits signalLoginStatusChanged() and signalNotifyCompanySecConfigUpdate(const QMap<QString, QString>&).
    virtual QObject* kdcIpcInstance() = 0;
    virtual QString kdcAsyncCall(const QString& method, const apache::thrift::TBase* argument,
                                 QObject* receiver, const QString& member) = 0;
    // A command line.
    virtual QString cmdNotify(const QString& command) = 0;
    virtual QString asyncCall(const QString& method, const QStringList& arguments, QObject* receiver,
                              const QString& member) = 0;
    // What the cloud service is asked elsewhere, within a company's network.
    virtual QString zarnAsyncCall(const QString& method, const QStringList& arguments, QObject* receiver,
                                  const QString& member) = 0;
    virtual QString zarnAsyncCallEx(const QString& method, const QGenericArgument& argument,
                                    QObject* receiver, const QString& member) = 0;
    virtual bool isLogined() = 0;
    // Nobody is signed in, and the company wants everybody to be.
    virtual bool isVisitorMode() = 0;
    virtual bool isLoginModeConfigured() = 0;
    virtual bool isDocCenterRunning() = 0;
    virtual void startDocCenterProcess(const QString& commandLine) = 0;
    // The records stay as they are where there is none.
    virtual void getLoginCache(KdcLoginCache* record) = 0;
    virtual void getCompanyCache(KCompanyInfoCache* record) = 0;

protected:
    ~IKdcSvrProxy() = default;
};
