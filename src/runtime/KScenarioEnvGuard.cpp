#include "runtime/KScenarioEnvGuard.h"

#include <QDateTime>
#include <QFileInfo>

#include <atomic>

namespace {

const QString Prefix = QStringLiteral("_k_Scenario_t_");

bool isTagged(const QString& program, const QString& parameters)
{
    if (program.isEmpty() || parameters.isEmpty())
        return false;
    return QFileInfo(program).fileName().startsWith(QLatin1String("mavmisc"), Qt::CaseInsensitive) ||
           parameters.contains(QLatin1String("-User="));
}

} // namespace

KScenarioEnvGuard::KScenarioEnvGuard(const QString& tag, const QString& program, const QString& parameters)
{
    if (!isTagged(program, parameters))
        return;
    static std::atomic_int launches{0};
    // A program that was started in a scenario continues it.
    QString scenario = qEnvironmentVariable(qPrintable(Prefix));
    if (scenario.isEmpty())
        scenario = QString::number(QDateTime::currentSecsSinceEpoch());
    const QString list = Prefix + scenario;
    const QString entry = "&&" + tag + '_' + QString::number(++launches);
    m_variables[Prefix] = scenario;
    m_variables[list] = qEnvironmentVariable(qPrintable(list)) + entry;
    m_variables[list + entry] = parameters;
}
