#pragma once

#include "platform/Export.h"
#include "services/cloud/IKdcSvrProxy.h"

#include <QObject>

#include <memory>

// A program's only client of the document centre. Owned by the application object. The first call or
// connection loads the add-on that communicates with the document centre. GUI thread only.
class CORVANE_EXPORT KdcSvrProxy : public QObject, public IKdcSvrProxy
{
    Q_OBJECT

public:
    explicit KdcSvrProxy(QObject* parent = nullptr);
    ~KdcSvrProxy() override;

    QObject* kdcIpcInstance() override;
    QString kdcAsyncCall(const QString& method, const apache::thrift::TBase* argument, QObject* receiver,
                         const QString& member) override;
    QString cmdNotify(const QString& command) override;
    QString asyncCall(const QString& method, const QStringList& arguments, QObject* receiver,
                      const QString& member) override;
    QString zarnAsyncCall(const QString& method, const QStringList& arguments, QObject* receiver,
                          const QString& member) override;
    QString zarnAsyncCallEx(const QString& method, const QGenericArgument& argument, QObject* receiver,
                            const QString& member) override;
    bool isLogined() override;
    bool isVisitorMode() override;
    bool isLoginModeConfigured() override;
    bool isDocCenterRunning() override;
    void startDocCenterProcess(const QString& commandLine) override;
    void getLoginCache(KdcLoginCache* record) override;
    void getCompanyCache(KCompanyInfoCache* record) override;

Q_SIGNALS:
    // Emitted after each change of the sign-in, even if the mode hasn't changed.
    void sigVisitorModeChange();

protected:
    void connectNotify(const QMetaMethod& signal) override;

private Q_SLOTS:
    void getVisitorMode();

private:
    struct Private;
    const std::unique_ptr<Private> d;
};
