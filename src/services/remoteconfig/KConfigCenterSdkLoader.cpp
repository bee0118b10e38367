#include "services/remoteconfig/KConfigCenterSdkLoader.h"

#include "runtime/KxLoggerLite.h"
#include "services/telemetry/KDcInfoC.h"

namespace {

constexpr char LogTag[] = "kccsdk";

void ccSdkLogFunc(const char* text, int number, const QString& message)
{
    KxLoggerLite::writeInfo(LogTag,
                            QString("%1:%2, %3").arg(QString::fromLatin1(text)).arg(number).arg(message));
}

void ccSdkPostFunc(const QString& event, const QMap<QString, QString>& values, int probability,
                   unsigned first, unsigned second)
{
    if (KDcInfoC* const reports = KDcInfoC::instance())
        reports->postGeneralEvent(event, values, first, second, KDcProbability(probability));
}

} // namespace

KConfigCenterSdkLoader::KConfigCenterSdkLoader(QObject* parent)
    : QObject(parent)
{
    krt::kcc::service()->setLoader(this);
}

KConfigCenterSdkLoader::~KConfigCenterSdkLoader()
{
    krt::kcc::service()->setLoader(nullptr);
}

void KConfigCenterSdkLoader::init()
{
    if (m_proxy)
        return;
    KxLoggerLite::writeInfo(LogTag, "KConfigCenterSdkLoader::init");
    m_proxy = std::make_unique<krt::kcc::KConfigCenterSdkProxy>();
    m_proxy->init({
        {"ccSdkLoader", QVariant::fromValue<QObject*>(this)},
        {"ccSdkLogFunc", QVariant::fromValue(reinterpret_cast<void*>(&ccSdkLogFunc))},
        {"ccSdkPostFunc", QVariant::fromValue(reinterpret_cast<void*>(&ccSdkPostFunc))},
    });
}
