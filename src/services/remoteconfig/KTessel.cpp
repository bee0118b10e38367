#include "services/remoteconfig/KTessel.h"

#include "core/KCoreApplication.h"
#include "services/remoteconfig/KTesselData.h"
#include "services/remoteconfig/KTesselDataEx.h"

struct KTessel::Private
{};

int kzw::projectId(ProjectType type)
{
    switch (type) {
    case ProjectType::Second:
        return 119;
    case ProjectType::Third:
        return 128;
    default:
        return KTessel::k_defalutProjectId;
    }
}

KTessel::KTessel(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>())
{}

KTessel::~KTessel() = default;

KTessel* KTessel::getInstance()
{
    const KCoreApplication* const application = corvane::application();
    return application ? application->getTessel() : nullptr;
}

void KTessel::addInitFinishedWatch(QObject*, const QString&) {}
void KTessel::addInitFinishedWatch(qint64, QObject*, const QString&) {}
void KTessel::addWatch(qint64, qint64, QObject*, const QString&) {}
void KTessel::addWatch(qint64, QObject*, const QString&) {}
void KTessel::removeWatch(qint64, qint64, QObject*, const QString&) {}
void KTessel::removeWatch(qint64, QObject*, const QString&) {}

QSharedPointer<KTesselData> KTessel::getData(qint64, qint64) const
{
    return {};
}

QSharedPointer<KTesselData> KTessel::getData(qint64 id) const
{
    return getData(k_defalutProjectId, id);
}

QSharedPointer<KTesselDataEx> KTessel::getDataEx(qint64, qint64) const
{
    return {};
}

QSharedPointer<KTesselDataEx> KTessel::getDataEx(qint64 id) const
{
    return getDataEx(k_defalutProjectId, id);
}

QJsonObject KTessel::getMostApplicableGroupConfig(qint64, qint64) const
{
    return {};
}

QJsonObject KTessel::getHexfoldConfig(const QString&, kzw::ProjectType) const
{
    return {};
}

bool KTessel::hasInitFinished() const
{
    return hasInitFinished(k_defalutProjectId);
}

bool KTessel::hasInitFinished(qint64) const
{
    return false;
}

void KTessel::checkProjectInited(int, bool& known, bool& dataAvailable) const
{
    known = false;
    dataAvailable = false;
}

void KTessel::subscribeProjectInit(int, QObject*, const std::function<void(int, bool)>&) {}
void KTessel::pushMessage(const std::map<std::string, std::string>&, const QByteArray&) {}

QString KTessel::translateContext(const QString&, kzw::ProjectType, const QString& defaultText) const
{
    return defaultText;
}

QString KTessel::i18nFieldName(const QString& fieldName)
{
    return fieldName.isEmpty() ? QString() : "i18n_" + fieldName;
}

QString KTessel::getI18nCacheFromConfigCenter(const QString&) const
{
    return {};
}

void KTessel::setI18nCacheToConfigCenter(const QString&, kzw::ProjectType) {}
void KTessel::onThreadTiming_Init() {}
void KTessel::clean() {}
void KTessel::onLoginStatusChanged() {}
void KTessel::onInitFinished(qint64) {}
void KTessel::onProjectInited(qint64, bool) {}

#include "moc_KTessel.cpp"
