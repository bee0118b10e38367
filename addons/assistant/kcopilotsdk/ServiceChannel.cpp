#include "ServiceChannel.h"

#include "platform/download/HttpRequest.h"
#include "runtime/JsonHelper.h"
#include "runtime/sharing/KSharedMemoryCommon.h"
#include "services/account/AccountClient.h"
#include "services/account/AuthorizedRequest.h"
#include "services/account/KAccountSdkProxy.h"

#include <QPointer>
#include <QUuid>

namespace {

constexpr char ServiceAway[] = "service_away";
constexpr char AnswerBroken[] = "answer_broken";
constexpr char PointsName[] = "ai_points_cn";

const QStringList& serviceMethods()
{
    static const QStringList all{"get_guide_content", "get_prompt_tpl_list", "get_guess_tpl_list",
                                 "get_chat_session",  "send_completion_msg", "chat_msg_comment"};
    return all;
}

// Returns the contents of a document, which the assistant's manager has shared in memory. record names the
// memory.
QString sharedText(const QJsonObject& record)
{
    const QJsonObject place = record["shared_memory_data"].toObject();
    const QString key = place["key"].toString();
    // Only the manager's memory has a UUID as its key. Other memory of this user mustn't be sent.
    if (QUuid(key).isNull() || QUuid(key).toString() != key)
        return {};
    KSharedMemoryCommon memory(key);
    if (!memory.attach(IKSharedMemoryWrapper::ReadOnly))
        return {};
    const auto* const text = static_cast<const char*>(memory.constData());
    return text ? QString::fromUtf8(text, qBound(0, place["size"].toInt(), memory.dataSize())) : QString();
}

// Returns the question with the document's contents in place of the record, because the service can't read
// this machine's memory.
QString withDocument(const QString& data)
{
    QJsonObject question = JsonHelper::convertStringToQJson(data);
    if (!question["document"].isObject())
        return data;
    question["document"] = sharedText(question["document"].toObject());
    return JsonHelper::convertQJsonToString(question);
}

} // namespace

QString errorMessage(const QString& code)
{
    if (code == ServiceAway)
        return ServiceChannel::tr("The assistant can't be reached. Try again later.");
    if (code == AnswerBroken)
        return ServiceChannel::tr("The answer was cut off. Ask again to get all of it.");
    return {};
}

// One call. Deleted after its last result.
class ServiceChannel::Task : public QObject
{
public:
    Task(ServiceChannel& channel, const http::Request& request, bool isPaid, QObject* receiver,
         const QString& member)
        : QObject(&channel)
        , m_channel(channel)
        , m_request(request)
        , m_isPaid(isPaid)
        , m_receiver(receiver)
        , m_member(member.toLatin1())
    {
        m_request.setStreamed(true);
        connect(&m_request, &platform::HttpRequest::received, this, &Task::take);
        connect(&m_request, &platform::HttpRequest::finished, this, &Task::finish);
    }

    const QString id = QUuid::createUuid().toString(QUuid::WithoutBraces);

    void post(const QByteArray& body) { m_request.post(body); }

private:
    void take(const QByteArray& part)
    {
        m_rest += part;
        const QPointer<Task> self(this);
        for (int end = m_rest.indexOf('\n'); end >= 0; end = m_rest.indexOf('\n')) {
            const QJsonObject answer = JsonHelper::convertByteArrayToQJson(m_rest.left(end));
            m_rest.remove(0, end + 1);
            if (!m_isFinished && !answer.isEmpty())
                tell(answer.toVariantMap());
            // The receiver can close the page, which deletes the channel.
            if (!self)
                return;
        }
    }

    void tell(const QVariantMap& values)
    {
        const bool hasFailed = !values["error_code"].toString().isEmpty();
        m_isFinished = hasFailed || values["msg_finished"].toBool();
        if (m_isFinished && m_isPaid && !hasFailed)
            m_channel.takePoint();
        const kcopilot::KCopilotIpcResult result{hasFailed, values};
        if (m_receiver) {
            QMetaObject::invokeMethod(m_receiver, m_member.constData(), Qt::DirectConnection,
                                      Q_ARG(QString, id), Q_ARG(kcopilot::KCopilotIpcResult, result));
        }
    }

    void finish(const platform::HttpAnswer& answer)
    {
        deleteLater();
        if (m_isFinished)
            return;
        const QString code =
            answer.isGood() || answer.error == platform::HttpAnswer::Broken ? AnswerBroken : ServiceAway;
        tell({{"error_code", code}, {"error_message", errorMessage(code)}, {"msg_finished", true}});
    }

    ServiceChannel& m_channel;
    platform::HttpRequest m_request;
    const bool m_isPaid;
    const QPointer<QObject> m_receiver;
    const QByteArray m_member;
    QByteArray m_rest; // the beginning of an incomplete line
    bool m_isFinished = false;
};

QString ServiceChannel::asyncCall(const QString& method, QGenericArgument argument, QObject* receiver,
                                  const QString& member)
{
    const QByteArray type = argument.name();
    if (method == "copilotIpcCall" && type == kcopilot::IpcArgType) {
        const auto& call = *static_cast<const kcopilot::KCopilotIpcArg*>(argument.data());
        return serviceMethods().contains(call.action) ? send(call.action, call.args, receiver, member)
                                                      : QString();
    }
    if (method == "getSessMsgHistory" && type == "QVariantMap") {
        QVariantMap question = *static_cast<const QVariantMap*>(argument.data());
        question["data"] = JsonHelper::convertQJsonToString(question["data"].toJsonObject());
        return send("get_sess_msg_history", question, receiver, member);
    }
    return {};
}

QString ServiceChannel::send(const QString& action, const QVariantMap& arguments, QObject* receiver,
                             const QString& member)
{
    QNetworkRequest request(m_url + action);
    request.setHeader(QNetworkRequest::ContentTypeHeader, "application/json");

    kacctoutsdk::IAccount* const account = corvane::currentAccount();
    QJsonObject body = QJsonObject::fromVariantMap(arguments);
    body["data"] = withDocument(arguments["data"].toString());
    body["user"] = account ? account->userId() : QString();
    auto* const task = new Task(*this, corvane::authorizedRequest(request, "POST"),
                                action == "send_completion_msg", receiver, member);
    task->post(JsonHelper::convertQJsonToString(body).toUtf8());
    return task->id;
}

// Uses up one of the user's points for an answer, if there are any.
void ServiceChannel::takePoint()
{
    kacctoutsdk::IAccount* const account = corvane::currentAccount();
    kacctoutsdk::IAccountPrivilege* const privileges = account ? account->privilegeService() : nullptr;
    if (!privileges)
        return;
    const auto take = [](QObject*, const QMap<QString, kacctoutsdk::_PrivilegeInfo>& found) {
        const kacctoutsdk::_PrivilegeInfo points = found.value(PointsName);
        kacctoutsdk::KAccountSdkProxy* const sdk = corvane::accountSdk();
        if (!sdk || points.consumed >= points.value)
            return;
        const QVariantMap change{
            {"privileges", QVariantMap{{PointsName, QVariantMap{{"used", points.consumed + 1}}}}}};
        QMetaObject::invokeMethod(sdk->getInternealSdk(), "changeAccount", Q_ARG(QVariantMap, change));
    };
    privileges->getPrivilegeInfo({PointsName}, this, take);
}

#include "moc_ServiceChannel.cpp"
