#include "ui/skin/KQuillIconThemeMgr.h"

#include "platform/krt/settings.h"
#include "runtime/KScenarioEnvGuard.h"
#include "ui/skin/VuviziSkinUtil.h"

#include <QProcess>
#include <QProcessEnvironment>

namespace {

const QString DefaultTheme = QStringLiteral("default");

QString stored(const QString& key, const QString& defaultValue = QString())
{
    return krt::KPluginsSettings().value("kicontheme/" + key, defaultValue).toString();
}

} // namespace

KQuillIconThemeMgr::KQuillIconThemeMgr(QObject* parent)
    : QObject(parent)
{}

QList<KIconThemeInfo> KQuillIconThemeMgr::getIconThemeList() const
{
    return {{DefaultTheme, tr("2019default"), ":/icons_svg/other/icontheme_thumb_2019default.svg"}};
}

QString KQuillIconThemeMgr::getIconTheme() const
{
    return stored("IconThemeName", DefaultTheme);
}

QString KQuillIconThemeMgr::getIconThemePath() const
{
    return stored("IconThemePath");
}

bool KQuillIconThemeMgr::setIconTheme(const QString& name, const QString& path)
{
    krt::KPluginsSettings settings;
    settings.beginGroup("kicontheme");
    const bool isNameStored = settings.setValue("IconThemeName", name.isEmpty() ? DefaultTheme : name);
    return settings.setValue("IconThemePath", path) && isNameStored;
}

void KQuillIconThemeMgr::applyIconThemeAsync(const std::function<void(const QString&)>& callback)
{
    const QString program = VuviziSkinUtil::getInstance().mavmiscPath();
    const QString argument = "-changeicon";
    const QString theme = getIconTheme();
    auto* const process = new QProcess(this);
    const KScenarioEnvGuard scenario("mavmiscRunElevated", program, argument);
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    for (const auto& [name, value] : scenario.variables())
        environment.insert(name, value);
    process->setProcessEnvironment(environment);

    const auto finish = [process, callback](const QString& name) {
        process->disconnect();
        process->deleteLater();
        if (callback)
            callback(name);
    };
    connect(process, QOverload<int, QProcess::ExitStatus>::of(&QProcess::finished), this,
            [finish, theme](int exitCode, QProcess::ExitStatus status) {
                finish(status == QProcess::NormalExit && exitCode == 0 ? theme : QString());
            });
    // A process that has started always emits finished().
    connect(
        process, &QProcess::errorOccurred, this,
        [finish](QProcess::ProcessError error) {
            if (error == QProcess::FailedToStart)
                finish(QString());
        },
        Qt::QueuedConnection);
    process->start(program, {argument});
}

#include "moc_KQuillIconThemeMgr.cpp"
