#include "desktop/JumpLists.h"

#include "core/Launching.h"
#include "desktop/KCustomDestList.h"
#include "platform/WholeFile.h"
#include "platform/krt/dirs.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/product.h"
#include "platform/krt/settings.h"
#include "ui/theme/VuviZiRes.h"

#include <QDir>
#include <QFileInfo>
#include <QObject>

namespace {

constexpr int MostFiles = 20;
constexpr char Shell[] = "vekoffice";

struct Program
{
    const char* name;
    const char* appId;
    const char* file;
};

constexpr Program Programs[] = {{Shell, "Halvane.Divive.KQuillane", Shell},
                                {"vek", "Halvane.Divive.VEK", "vek"},
                                {"plix", "Halvane.Divive.Plix", "plix"},
                                {"vorn", "Halvane.Divive.VORN", "vorn"},
                                {"pdf", "Halvane.Divive.PDF", "vekpdf"}};

struct Opener
{
    const char* suffixes;
    const char* file;
    int icon;
};

constexpr Opener Openers[] = {
    {"doc;docm;docx;dot;dotm;dotx;rtf", "vek", 37},
    {"xla;xlam;xls;xlsm;xlsx;xlt;xltm;xltx;csv;xlsb", "plix", 39},
    {"pot;potx;potm;pps;ppsx;ppsm;ppt;pptx;pptm;sldx;sldm;ppam;ppa", "vorn", 38},
    {"pdf", "vekpdf", 13},
    {"", Shell, 0},
};

struct Task
{
    const char* title;
    const char* program;
    const char* kind;
    int icon;
};

constexpr Task Tasks[] = {{QT_TRANSLATE_NOOP("QObject", "New Document"), "vek", "vek", 1},
                          {QT_TRANSLATE_NOOP("QObject", "New Spreedsheet"), "plix", "plix", 3},
                          {QT_TRANSLATE_NOOP("QObject", "New Presentation"), "vorn", "vorn", 2},
                          {QT_TRANSLATE_NOOP("QObject", "New PDF"), "vekpdf", "pdf", 33}};

bool isOff()
{
    return krt::kcmc::support("PDFCustomProductName");
}

Program programOf(const QString& name)
{
    for (const Program& program : Programs) {
        if (name.compare(QLatin1String(program.name), Qt::CaseInsensitive) == 0)
            return program;
    }
    return {"", "", ""};
}

QString programPath(const char* file)
{
    return krt::dirs::app() + '/' + file;
}

QString iconLibrary()
{
    return krt::dirs::frameworks("vekofficeicon.dll");
}

const Opener& openerOf(const QString& path)
{
    const QString suffix = QFileInfo(path).suffix().toLower();
    const Opener* opener = std::begin(Openers);
    while (*opener->suffixes && !QString(opener->suffixes).split(';').contains(suffix))
        ++opener;
    return *opener;
}

KCustomDestItem recentItem(const QString& path)
{
    const Opener& opener = openerOf(path);
    const QFileInfo file(path);
    const char* const source =
        krt::kcmc::support("CustomDestListFromTaskbar") ? "/from=jumplist_recent" : "/from=taskbar_recent";
    KCustomDestItem item;
    item.exe = programPath(krt::product::isQuillShelllessMode(false) ? opener.file : Shell);
    item.arguments = corvane::quotedArgument(path) + ' ' + source;
    item.description = QString("%1(%2)").arg(file.baseName(), file.dir().path());
    item.title = file.fileName();
    item.iconPath = iconLibrary();
    item.iconIndex = opener.icon;
    return item;
}

KCustomDestItem taskItem(const Task& task)
{
    const bool isShellless = krt::product::isQuillShelllessMode(false);
    KCustomDestItem item;
    item.exe = programPath(isShellless ? task.program : "vek");
    item.arguments =
        QString("%1/newFromJumplist=%2 /from=taskbar_new_%2").arg(isShellless ? "" : "/quillane ", task.kind);
    item.title = item.description = QObject::tr(task.title);
    item.iconPath = iconLibrary();
    item.iconIndex = task.icon;
    return item;
}

// Replaces the stored list. Old entries are only removed after the new ones have been written.
void store(krt::KPluginsSettings& settings, const QStringList& files)
{
    QVariantMap entries;
    for (int i = 0; i < files.size(); ++i)
        entries[QString::number(i + 1)] = files[i];
    settings.setValues(entries);
    for (int i = files.size(); i < MostFiles; ++i)
        settings.remove(QString::number(i + 1));
}

void updateRecentList(const QString& name, const QString& newPath)
{
    VuviZiRes::ensureTranslator();
    const Program program = programOf(name);
    KCustomDestList list(program.appId);
    list.program = programPath(program.file);
    // Locked, because several programs of the suite can open files at the same time.
    const platform::WholeFileLock lock(list.path());
    krt::KPluginsSettings settings(QSettings::UserScope);
    settings.beginGroup("mavmisc/RecentFiles/" + name);
    QStringList files;
    if (!newPath.isEmpty())
        files << newPath;
    for (int i = 1; i <= MostFiles; ++i) {
        const QString file = settings.value(QString::number(i)).toString();
        if (!file.isEmpty() && !files.contains(file) && files.size() < MostFiles)
            files << file;
    }
    for (const QString& file : std::as_const(files))
        list.recent << recentItem(file);
    for (const Task& task : Tasks)
        list.tasks << taskItem(task);
    list.commitList();
    store(settings, files);
}

} // namespace

void AppendToRecentList(const QStringList& arguments)
{
    if (isOff() || arguments.size() < 3)
        return;
    const QString path = QString::fromUtf8(QByteArray::fromBase64(arguments[1].toUtf8()));
    for (const QString& name : arguments[2].split(';', Qt::SkipEmptyParts))
        updateRecentList(name, QDir::toNativeSeparators(path));
}

void CreateCustomDestList()
{
    for (const Program& program : Programs) {
        if (!isOff())
            updateRecentList(program.name, {});
    }
}

void ClearCustomDestList()
{
    for (const Program& program : Programs) {
        if (!isOff())
            KCustomDestList(program.appId).deleteList();
    }
}
