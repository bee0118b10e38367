#include "services/telemetry/KAppLifeInfoHelper.h"

#include "core/BackgroundTasks.h"
#include "platform/krt/PerfSpan.h"
#include "services/telemetry/KAppLifeInfoSender.h"
#include "services/telemetry/KDcInfoC.h"
#include "services/telemetry/KDcInfoCDetail.h"

#include <QSet>

namespace {

QSet<QString>& startedPrograms()
{
    static QSet<QString> names;
    return names;
}

} // namespace

void KAppLifeInfoHelper::sendStart(const QString& applicationName, const QHash<QString, QString>& extraValues)
{
    startedPrograms().insert(applicationName);
    auto* const sender = new KAppLifeInfoSender(applicationName);
    sender->doInit();
    sender->addValues(extraValues);
    corvane::runInBackground(sender);
}

void KAppLifeInfoHelper::sendEnd(const QString& applicationName)
{
    const krt::PerfMethodSpan span("KAppLifeInfoHelper::sendEnd");
    if (startedPrograms().isEmpty())
        return;
    if (KDcInfoC* const bridge = KDcInfoC::instance()) {
        bridge->postGeneralEvent("app_end", KAppLifeInfoSender(applicationName).endValues());
        if (KDcInfoCDetail::isFirebasePlatform())
            bridge->postGeneralEvent(
                "oversea_quit",
                KDcInfoC::Values{{"duration", QString::number(KAppLifeInfoSender::uptimeSeconds())}});
    }
    startedPrograms().remove(applicationName);
}
