/*
 * Fetches groups of parameters as JSON from a server and replaces the stored parameters with them.
 * followOnlineParameters() creates a Follower, which begins when the program's start is signalled,
 * or at once if no such signal is to come. From then on ask() runs after each update of the
 * service addresses, and take() either stores the answer or forgets the address.
 */
#include "services/remoteconfig/OnlineParameters.h"

#include "core/ProgramStart.h"
#include "platform/download/HttpRequest.h"
#include "platform/krt/onlineparams.h"
#include "runtime/JsonHelper.h"
#include "runtime/threads/KThreadTiming.h"
#include "services/domains/KDomainMgr.h"
#include "services/domains/ServiceDomains.h"

#include <QJsonArray>
#include <QJsonObject>
#include <QPointer>

namespace corvane {

namespace {

// Converts a value. Lists and objects are stored as JSON strings.
QVariant parameterOf(const QJsonValue& value)
{
    if (value.isObject())
        return JsonHelper::convertQJsonToString(value.toObject());
    return value.isArray() ? JsonHelper::convertQJsonToString(value.toArray()) : value.toVariant();
}

void store(const QJsonObject& values)
{
    QMap<QString, QVariantMap> groups;
    for (auto group = values.begin(); group != values.end(); ++group) {
        // A group that is empty or isn't an object has no parameters to loop over, so it doesn't
        // get into the map.
        const QJsonObject parameters = group->toObject();
        for (auto parameter = parameters.begin(); parameter != parameters.end(); ++parameter)
            groups[group.key()][parameter.key()] = parameterOf(*parameter);
    }
    krt::onlineparams::replaceAll(groups);
}

class Follower : public QObject
{
public:
    using QObject::QObject;

    void begin()
    {
        const KDomainMgr* const domains = domainMgr();
        if (!domains)
            return;
        connect(domains, &KDomainMgr::configUpdated, this, &Follower::ask);
        ask();
    }

private:
    void ask()
    {
        const QString url = domainUrl("dwParametersServer");
        // m_url stays set after a success, so an update that leaves the address unchanged causes
        // no new request.
        if (url.isEmpty() || url == m_url)
            return;
        m_url = url;
        // At most one request exists at a time, so a late answer from the previous address can't
        // reach take(). The QPointer is null if that request is already gone, and deleting null
        // does nothing.
        delete m_request;
        m_request = new platform::HttpRequest({url}, this);
        connect(m_request, &platform::HttpRequest::finished, this, &Follower::take);
        m_request->get();
    }

    void take(const platform::HttpAnswer& answer)
    {
        // Not deleted at once, because this function is called from the request's own signal.
        m_request->deleteLater();
        const QJsonValue values = JsonHelper::convertByteArrayToQJson(answer.body)["values"];
        if (answer.statusCode() == 200 && values.isObject())
            store(values.toObject());
        else
            m_url.clear(); // try again after the next update of the service addresses
    }

    QString m_url; // the last requested address
    QPointer<platform::HttpRequest> m_request;
};

} // namespace

void followOnlineParameters(QObject* parent)
{
    auto* const follower = new Follower(parent);
    if (const KThreadTiming* const start = comingStart())
        QObject::connect(start, &KThreadTiming::threadTiming, follower, &Follower::begin);
    else
        follower->begin();
}

} // namespace corvane
