/*
 * Turns the control counts of one run into two CSV reports and one usage event. For the reports,
 * saveUIStatistics() first builds all rows in memory, then merges them into the files within a
 * single VuviziSkinUtil::changeSkinConfig() call, so that both files change under the same lock
 * and checksum update. Merging reads the old rows into a sorted map, puts the new ones over those
 * with the same key and writes the whole file again. The event doesn't use the files:
 * reportUICoverage() condenses the same counts into short text, and only for a random selection of
 * runs.
 */
#include "ui/skin/UIStatistics.h"

#include "core/UsageEvents.h"
#include "platform/WholeFile.h"
#include "ui/skin/VuviziSkinUtil.h"
#include "ui/theme/NuvoSkin.h"

#include <QCoreApplication>
#include <QFile>
#include <QRandomGenerator>
#include <QStringList>

namespace {

// Describes one report. The header, the kinds and the rows built in saveUIStatistics() must have
// the same columns in the same order, because readRow() interprets fields by position only.
struct ReportForm
{
    const char* fileName;
    const char* header;
    // The number of leading columns that identify a row. Rows that agree in them replace each
    // other in addRow().
    int keyColumns;
    // The types of the columns: t for text, i for integer, r for real number, f for flag.
    const char* kinds;
};

constexpr ReportForm DetailReport = {
    "ui_statistics_detail_report_%1.csv",
    "service,app,surface,instanceCount,targetCount,totalCount,coverage,extra", 3, "tttiiirt"};
constexpr ReportForm UnityReport = {
    "ui_statistics_unity_report_%1.csv",
    "service,app,surfaceCount,joinedCount,targetCount,totalCount,instanceIdCount,coverage,enable,extra", 2,
    "ttiiiiirft"};

using Rows = QMap<QString, QStringList>;

// Returns the text without characters that would have to be quoted in the report.
QString plainText(QString text)
{
    // readReport() splits at plain commas and line breaks, so a name such as "Cut, Copy" would
    // otherwise shift all columns after it.
    for (const QChar separator : {',', '\r', '\n'})
        text.replace(separator, ' ');
    return text;
}

QString realNumber(double value)
{
    // Six significant digits: 2 of 3 controls give "0.666667".
    return QString::number(value, 'g', 6);
}

QString share(quint64 part, quint64 whole)
{
    return realNumber(whole > 0 ? double(part) / double(whole) : 0);
}

void addRow(Rows& rows, const ReportForm& form, const QStringList& row)
{
    // insert() replaces a row with the same key, so the counts of a later run take the place of
    // the earlier ones and aren't summed. The map also keeps the file sorted by key.
    rows.insert(QStringList(row.mid(0, form.keyColumns)).join('_'), row);
}

// Returns the columns, with 0 for those that can't be read.
QStringList readRow(const QStringList& fields, const char* kinds)
{
    // Each case below appends exactly one column, so row.size() is the index of the next field.
    // The caller must pass at least as many fields as there are kinds; further fields are dropped.
    QStringList row;
    for (const char* kind = kinds; *kind; ++kind) {
        const QString& field = fields[row.size()];
        switch (*kind) {
        case 'i':
            row << QString::number(field.toInt());
            break;
        case 'r':
            row << realNumber(field.toDouble());
            break;
        case 'f':
            row << (field.toInt() > 0 ? "1" : "0");
            break;
        default:
            row << field;
        }
    }
    return row;
}

// Reads a report. Returns false if it exists but can't be read completely.
bool readReport(const QString& path, const ReportForm& form, Rows& rows)
{
    QFile file(path);
    // A missing report counts as read, with no rows, so that writeReport() creates it.
    if (!file.exists())
        return true;
    if (!file.open(QFile::ReadOnly))
        return false;
    const QString text = QString::fromUtf8(file.readAll()).remove('\r');
    // readAll() can return a part of the file after an error. Without this check, writeReport()
    // would replace the report with only that part.
    if (file.error() != QFile::NoError)
        return false;
    const QStringList lines = text.split('\n', Qt::SkipEmptyParts);
    for (const QString& line : lines.mid(1)) {
        const QStringList fields = line.split(',');
        // Skips lines with too few columns, which readRow() would index beyond their end. They are
        // gone from the file after the next write.
        if (fields.size() >= int(qstrlen(form.kinds)))
            addRow(rows, form, readRow(fields, form.kinds));
    }
    return true;
}

void writeReport(const QString& folder, const ReportForm& form, const QString& application,
                 const QList<QStringList>& counts)
{
    const QString path = folder + '/' + QString(form.fileName).arg(application);
    Rows rows;
    QString error = "it can't be read";
    // The old rows must be read first, so that the new ones win in the map. If reading fails,
    // nothing is written and the existing report stays as it is.
    bool isWritten = readReport(path, form, rows);
    if (isWritten) {
        for (const QStringList& row : counts)
            addRow(rows, form, row);
        QStringList lines = {form.header};
        for (const QStringList& row : qAsConst(rows))
            lines << row.join(',');
        isWritten = platform::writeWholeFile(path, (lines.join('\n') + '\n').toUtf8(), &error);
    }
    if (!isWritten)
        NuvoSkin::writeLog(QString("%1 was not changed: %2").arg(path, error), true);
}

int perCent(quint64 part, quint64 whole)
{
    // Adding 0.5 rounds to the nearest integer: 1 of 8 is 12.5 %, which gives 13. A share below
    // half a per cent gives 0.
    return whole > 0 ? int(double(part) / double(whole) * 100 + 0.5) : 0;
}

QString coverageOf(const QString& name, const UIServiceRecord& service)
{
    QStringList surfaces;
    for (auto surface = service.surfaces.begin(); surface != service.surfaces.end(); ++surface) {
        const int covered = perCent(surface->targetCount, surface->totalCount);
        // Leaves out surfaces that round to 0 %, and those whose name is visible text, so that
        // this text isn't sent.
        if (covered > 0 && !surface->isNamedByText)
            surfaces << QString("%1_%2").arg(plainText(surface.key())).arg(covered);
    }
    // For example, a service "a" with 1 of 2 controls themed, all in the surface "bar", gives
    // "a:1:50:bar_50". Without a surface to list, the last part is "0".
    return QString("%1:%2:%3:%4")
        .arg(plainText(name))
        .arg(service.targetCount)
        .arg(perCent(service.targetCount, service.totalCount))
        .arg(surfaces.isEmpty() ? QString("0") : surfaces.join(','));
}

} // namespace

void saveUIStatistics(const UIStatistics& services)
{
    if (services.isEmpty() || !QCoreApplication::instance())
        return;
    // The lower-case name is used in the file name and in the key columns, so "App" and "app"
    // update the same rows.
    const QString application = plainText(QCoreApplication::applicationName().toLower());
    const auto number = [](auto value) { return QString::number(value); };
    QList<QStringList> details;
    QList<QStringList> sums;
    for (auto service = services.begin(); service != services.end(); ++service) {
        const QString name = plainText(service.key());
        for (auto surface = service->surfaces.begin(); surface != service->surfaces.end(); ++surface)
            details << QStringList{name,
                                   application,
                                   plainText(surface.key()),
                                   number(surface->instances.size()),
                                   number(surface->targetCount),
                                   number(surface->totalCount),
                                   share(surface->targetCount, surface->totalCount),
                                   "null"};
        // A service gets this row even if it has no surfaces. The "enable" column is 1 as soon as
        // one joined control was counted.
        sums << QStringList{name,
                            application,
                            number(service->surfaces.size()),
                            number(service->joinedCount),
                            number(service->targetCount),
                            number(service->totalCount),
                            number(service->instanceIds.size()),
                            share(service->targetCount, service->totalCount),
                            service->joinedCount > 0 ? "1" : "0",
                            "null"};
    }
    // If another program has locked the folder, the callback isn't called and both reports keep
    // their old rows.
    VuviziSkinUtil::getInstance().changeSkinConfig([&](const QString& folder) {
        writeReport(folder, DetailReport, application, details);
        writeReport(folder, UnityReport, application, sums);
    });
}

void reportUICoverage(const UIStatistics& services)
{
    // Without the setting, every run is selected. A value below 1, or text that isn't a number,
    // turns the event off; the check below also keeps such values away from bounded().
    const int oneIn =
        VuviziSkinUtil::getInstance().getCommonSettingsValue("ui_statistics_collDenom", 1).toInt();
    if (oneIn < 1 || services.isEmpty() || !QCoreApplication::instance())
        return;
    // Selects one run in oneIn. The parameter of postUsageEvent() would select users.
    if (QRandomGenerator::global()->bounded(oneIn) != 0)
        return;
    QStringList entries;
    for (auto service = services.begin(); service != services.end(); ++service)
        entries << coverageOf(service.key(), *service);
    // Services are separated by semicolons, as commas already separate the surfaces. The
    // denominator tells how many runs one event stands for on average.
    corvane::postUsageEvent("lite_uicontrols_statistics",
                            {{"action", "coverage_report"},
                             {"info", entries.join(';')},
                             {"count", QString::number(entries.size())},
                             {"version", "2"},
                             {"denominator", QString::number(oneIn)}});
}
