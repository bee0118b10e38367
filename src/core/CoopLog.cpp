#include "core/CoopLog.h"

#include "platform/RuntimeFolder.h"
#include "platform/krt/dirs.h"

#include <QDateTime>
#include <QFile>
#include <QJsonDocument>
#include <QJsonObject>

namespace corvane {

QString coopGetDebugInfo()
{
    static const QString text = [] {
        for (const QString& folder : {krt::dirs::app(), platform::runtimeFolder()}) {
            QFile file(folder + "/coop_web_divive.flag");
            if (!folder.isEmpty() && file.open(QFile::ReadOnly | QFile::Text))
                return QString::fromUtf8(file.readAll());
        }
        return QString();
    }();
    return text;
}

bool coopIsLogGlobalInfo()
{
    static const bool isOn =
        QJsonDocument::fromJson(coopGetDebugInfo().toUtf8()).object().value("write_log").toBool(false);
    return isOn;
}

void coopLogGlobalInfo(const char* message)
{
    if (!coopIsLogGlobalInfo() || platform::runtimeFolder().isEmpty())
        return;
    QFile file(platform::runtimeFolder() + "/klog/coop/000000000000_global.log");
    if (!file.open(QFile::WriteOnly | QFile::Append))
        return;
    // In one call, so that lines of several programs don't mix.
    file.write(QDateTime::currentDateTime().toString("[yyyy-MM-dd hh:mm:ss]").toLatin1() + message + '\n');
}

} // namespace corvane
