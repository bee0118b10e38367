#pragma once

#include "platform/Export.h"
#include "plugins/services/KPluginFlowRequestInfo.h"

#include <QObject>

#include <memory>

class KPluginHttpRequest;
class KPluginQueryFlowRequest;
namespace platform {
struct HttpAnswer;
}

// Sends the questions and reports about downloads of plug-ins: a few at a time, except where the user waits.
// It lives on the GUI thread as long as the application object.
class CORVANE_EXPORT KPluginNetFlowController : public QObject
{
    Q_OBJECT

public:
    // Null without an application object.
    static KPluginNetFlowController* instance();

    // The caller owns the question and deletes it after completed(). Null once the controller has ended.
    KPluginQueryFlowRequest* queryFlow(const KPluginFlowRequestInfo& info);
    void reportDownInfo(const KPluginFlowRequestInfo& info, bool isSucceeded, qint64 size);

    // Of the user who is signed in, or was.
    QStringList userTypes();
    QString accountId();

    // What still waits is deleted, without completed().
    void term();

private Q_SLOTS:
    void onLoginStatusChanged();

private:
    enum Kind { AutomaticQuery, ManualQuery, Report };

    template<typename Object>
    friend Object* perApplication();
    explicit KPluginNetFlowController(QObject* parent);
    ~KPluginNetFlowController() override;
    void followAccount();
    void add(Kind kind, KPluginHttpRequest* request);
    void sendNext(Kind kind);
    void send(Kind kind, KPluginHttpRequest* request);
    void takeReply(Kind kind, KPluginHttpRequest* request, const platform::HttpAnswer& answer);
    void end(Kind kind, KPluginHttpRequest* request);

    struct Private;
    const std::unique_ptr<Private> d;
};
