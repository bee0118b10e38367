/*
 * Decides which of two add-ons serves which project. The setting "comb_switch" is a JSON object
 * that can list project IDs under each add-on's name, and readProjects() turns it into a map. The
 * functions below keep their results in static variables, so a change of the setting has no effect
 * on them after their first call.
 */
#include "services/remoteconfig/TesselProjects.h"

#include "platform/krt/kcc.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

namespace {

const QString Tessel = QStringLiteral("ktessel");
const QString Hexfold = QStringLiteral("khexfold");
constexpr std::initializer_list<qint64> AllProjects = {60, 128, 119};

QJsonObject readCombSwitch()
{
    const QString text = krt::kcc::flushRead("vekoffice/common/comb_switch").toString();
    // Text that is missing or isn't a JSON object gives an empty object, which counts as no
    // setting.
    return QJsonDocument::fromJson(text.toUtf8()).object();
}

QMap<QString, QList<qint64>> readProjects()
{
    const QJsonObject choice = readCombSwitch();
    QMap<QString, QList<qint64>> projects;
    for (const auto& [addOn, otherwise] :
         {std::pair(Hexfold, QList<qint64>()), std::pair(Tessel, QList<qint64>(AllProjects))}) {
        // An add-on that isn't named gets its default, whereas one that is named with something
        // other than an array gets no projects.
        if (!choice.contains(addOn)) {
            projects[addOn] = otherwise;
        } else if (choice[addOn].isArray()) {
            QList<qint64>& listed = projects[addOn];
            for (const QJsonValue& project : choice[addOn].toArray())
                listed << project.toInt();
        }
    }
    // Every project must have an add-on.
    const bool isComplete = std::all_of(AllProjects.begin(), AllProjects.end(), [&](qint64 project) {
        return projects.value(Tessel).contains(project) || projects.value(Hexfold).contains(project);
    });
    // With {"ktessel":[60],"khexfold":[128]}, project 119 has no add-on, so the whole setting is
    // ignored and ktessel gets 60, 128 and 119. With {"khexfold":[60]}, ktessel keeps its default
    // of all three, so the choice is complete.
    return isComplete ? projects : QMap<QString, QList<qint64>>{{Tessel, AllProjects}, {Hexfold, {}}};
}

} // namespace

const QMap<QString, QList<qint64>>& addonProjectMap()
{
    static const auto projects = readProjects();
    return projects;
}

const QList<qint64>& tesselProjects()
{
    static const QList<qint64> projects = addonProjectMap().value(Tessel);
    return projects;
}

const QList<qint64>& hexfoldProjects()
{
    static const QList<qint64> projects = addonProjectMap().value(Hexfold);
    return projects;
}

bool useTessel()
{
    static const bool isUsed = readCombSwitch().isEmpty() || !tesselProjects().isEmpty();
    return isUsed;
}

bool useHexfold()
{
    // Without a setting this is true although the add-on then has no projects, so
    // isHexfoldProject() still returns false.
    static const bool isUsed = readCombSwitch().isEmpty() || !hexfoldProjects().isEmpty();
    return isUsed;
}

bool isHexfoldProject(qint64 projectId)
{
    return useHexfold() && hexfoldProjects().contains(projectId);
}
