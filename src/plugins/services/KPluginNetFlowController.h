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

// Sends the requests and reports about downloads of plug-ins, a few at a time unless the user waits for them.
// Deleted with the application object. GUI thread only.
class CORVANE_EXPORT KPluginNetFlowController : public QObject
{
    Q_OBJECT

public:
    // Returns null if there is no application object.
    static KPluginNetFlowController* instance();

    // Creates a request and sends it. The caller owns it and must delete it after completed(). Returns null
    // after term().
    KPluginQueryFlowRequest* queryFlow(const KPluginFlowRequestInfo& info);
    void reportDownInfo(const KPluginFlowRequestInfo& info, bool isSucceeded, qint64 size);

    // Returns the types of the signed-in user or, if nobody is signed in, of the last one.
    QStringList userTypes();
    // Returns the ID of the signed-in user or, if nobody is signed in, of the last one.
    QString accountId();

    // Deletes all pending requests. Their completed() isn't emitted.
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
