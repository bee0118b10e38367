#include "services/domains/ground/KxConfigLoader.h"

#include "core/BackgroundTasks.h"
#include "platform/download/HttpRequest.h"
#include "platform/krt/dirs.h"
#include "platform/krt/kcmc.h"
#include "services/domains/ground/KxConfigInfoAsynWriter.h"
#include "services/domains/ground/KxConfigRWGuard.h"

#include <QCoreApplication>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

namespace {

constexpr qint64 FetchInterval = 4 * 60 * 60 * 1000;

QString copyPath()
{
    static const QString path = krt::dirs::diviveData() + "/groundconfig/_groundconfig.dat";
    return path;
}

} // namespace

KxConfigLoader::KxConfigLoader(QObject* parent)
    : QObject(parent)
{
    m_settings.beginGroup("UrlConfig");
}

void KxConfigLoader::fetchOnce()
{
    if (m_isLoaded || !krt::kcmc::support("RequestRemoteConfig") ||
        (m_sinceFetch.isValid() && m_sinceFetch.elapsed() < FetchInterval))
        return;
    connect(QCoreApplication::instance(), &QCoreApplication::aboutToQuit, this,
            &KxConfigLoader::onAboutAppQuit, Qt::UniqueConnection);
    m_sinceFetch.start();
    const QString usual = krt::kcmc::value("GroundConfig", "Url");
    delete m_request;
    m_request = new platform::HttpRequest({m_settings.value("config_url", usual).toString()}, this);
    connect(m_request, &platform::HttpRequest::finished, this, &KxConfigLoader::onReply);
    m_request->get();
}

void KxConfigLoader::onReply(const platform::HttpAnswer& answer)
{
    if (!answer.isGood() || !parse(answer.body))
        return;
    // Programs with the same name write the same file, so they share a lock.
    auto guard = std::make_unique<KxConfigRWGuardWin>(QCoreApplication::applicationName() +
                                                      "_VEKLEARNING_{DAF7D592-BCF9-11E9-9CB5-2A2AE2DBCCE4}");
    corvane::runInBackground(new KxConfigInfoAsynWriter(answer.body, copyPath(), std::move(guard)));
}

bool KxConfigLoader::parse(const QByteArray& body)
{
    const QJsonValue data = QJsonDocument::fromJson(body).object()["data"];
    if (!data.isArray())
        return false;
    const QJsonArray entries = data.toArray();
    for (const QJsonValue& value : entries) {
        if (!value.isObject())
            continue;
        const KxGroundInfo info{value["key"].toString(), value["title"].toString(), value["url"].toString()};
        m_entries.insert(info.key, QSharedPointer<KxGroundInfo>::create(info));
    }
    m_isLoaded = true;
    return true;
}

void KxConfigLoader::onAboutAppQuit()
{
    delete m_request;
}

#include "moc_KxConfigLoader.cpp"
