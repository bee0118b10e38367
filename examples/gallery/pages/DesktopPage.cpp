#include "Pages.h"
#include "pages/ChosenFile.h"
#include "pages/PageParts.h"

#include "desktop/JumpLists.h"
#include "desktop/KCustomDestList.h"
#include "desktop/KDesktopShortcut.h"
#include "platform/desktop/DesktopEntry.h"
#include "platform/krt/dirs.h"
#include "platform/krt/ksafe.h"
#include "ui/controls/NuvoButton.h"

#include <QCoreApplication>
#include <QDir>
#include <QLabel>
#include <QMimeDatabase>
#include <QProcess>
#include <QStandardPaths>

// Shows how the suite is integrated into the desktop: the programs that open its files, the jump list, and a
// desktop shortcut.

namespace {

using krt::ksafe::KProcess;

constexpr char JumpListProgram[] = "Halvane.Divive.VEK";
constexpr char ShortcutName[] = "Shortcut from the gallery";
constexpr char ShortcutArguments[] = R"("Plan & budget.docx")";

QString programName(const QString& id)
{
    const auto entry = platform::DesktopEntry::read(platform::desktopEntryPath(id));
    return entry ? entry->value("Name") : QCoreApplication::translate("DesktopPage", "none");
}

class DesktopPage : public QWidget
{
public:
    DesktopPage()
        : m_actions(table(tr("Jump list"), {tr("Entry"), tr("Starts")}, 120))
        , m_open(button(tr("Open"), &DesktopPage::startShortcut))
        , m_delete(button(tr("Delete"), &DesktopPage::deleteShortcut))
        , m_aboutShortcut(new QLabel)
    {
        m_aboutShortcut->setTextFormat(Qt::PlainText);
        m_aboutShortcut->setWordWrap(true);
        auto* layout = new QVBoxLayout(this);
        layout->setSpacing(scaled(12));
        layout->addWidget(growingGroup(tr("Programs that open files"), {programs()}), 1);
        layout->addWidget(
            growingGroup(tr("Jump list, in the desktop's menu"),
                         {inOneLine({button(tr("Add a file…"), &DesktopPage::addFile),
                                     button(tr("Run the selected entry"), &DesktopPage::startAction),
                                     button(tr("Reset"), &DesktopPage::createList),
                                     button(tr("Clear"), &DesktopPage::clearList)}),
                          m_actions}),
            1);
        layout->addWidget(
            group(tr("Desktop shortcut"),
                  {inOneLine({button(tr("Create"), &DesktopPage::createShortcut), m_open, m_delete}),
                   m_aboutShortcut}));
        showActions();
        showShortcut();
    }

private:
    NuvoButton* button(const QString& text, void (DesktopPage::*use)())
    {
        auto* button = new NuvoButton(text);
        connect(button, &NuvoButton::clicked, this, use);
        return button;
    }

    QWidget* programs()
    {
        QTreeWidget* const list = table(tr("Programs"), {tr("Files"), tr("Kind"), tr("Opened by")}, 130);
        list->header()->setSectionResizeMode(1, QHeaderView::ResizeToContents);
        for (const char* suffix : {"docx", "doc", "rtf", "xlsx", "csv", "pptx", "pdf", "txt"}) {
            const QMimeType type = QMimeDatabase().mimeTypeForFile(QString("a.") + suffix);
            list->addTopLevelItem(
                new QTreeWidgetItem({QString(".") + suffix, type.comment(),
                                     programName(platform::defaultProgramFor(type.name()))}));
        }
        return list;
    }

    void addFile()
    {
        const QString path = chosenFile(this, tr("Which file?"), "All files|*.*");
        if (path.isEmpty())
            return;
        AppendToRecentList({"", path.toUtf8().toBase64(), "vek"});
        showActions();
    }

    void createList()
    {
        CreateCustomDestList();
        showActions();
    }

    void clearList()
    {
        ClearCustomDestList();
        showActions();
    }

    void showActions()
    {
        m_actions->clear();
        const auto entry = platform::DesktopEntry::read(KCustomDestList(JumpListProgram).path());
        if (!entry || entry->list("Actions").isEmpty())
            return showHint(m_actions, tr("The jump list is empty. Add a file, or reset the list."));
        for (const QString& id : entry->list("Actions")) {
            const QString part = "Desktop Action " + id;
            const QStringList command = entry->command(part);
            auto* const row = new QTreeWidgetItem({entry->value("Name", part), command.mid(1).join(' ')});
            row->setData(0, Qt::UserRole, command);
            m_actions->addTopLevelItem(row);
        }
    }

    void startAction()
    {
        const QTreeWidgetItem* const row = m_actions->currentItem();
        const QStringList command = row ? row->data(0, Qt::UserRole).toStringList() : QStringList();
        if (!command.isEmpty())
            KProcess::StartDetach(command.first(), command.mid(1));
    }

    void createShortcut()
    {
        QString error;
        const bool isMade = KDesktopShortcut::createDesktopShortCut(
            krt::dirs::launchExePath(), ShortcutArguments, QDir::homePath(), QString(),
            tr("Opens a document"), ShortcutName, 0, error);
        showShortcut(isMade ? QString() : error);
    }

    void startShortcut() { KProcess::StartDetach("gio", {"launch", shortcutPath()}); }

    void deleteShortcut()
    {
        KDesktopShortcut::deleteDesktopShortcut(ShortcutName);
        showShortcut();
    }

    static QString shortcutPath()
    {
        return QStandardPaths::writableLocation(QStandardPaths::DesktopLocation) + '/' + ShortcutName +
               ".desktop";
    }

    // Shows the shortcut's content and the result of the desktop's validator.
    void showShortcut(QString error = {})
    {
        QString target, arguments, icon;
        int index = 0;
        for (QWidget* const button : {m_open, m_delete})
            button->setEnabled(QFile::exists(shortcutPath()));
        if (!error.isEmpty() || !QFile::exists(shortcutPath())) {
            m_aboutShortcut->setText(error.isEmpty() ? tr("There is no shortcut yet.") : error);
            return;
        }
        if (!KDesktopShortcut::resolveDesktopShortcut(ShortcutName, target, arguments, icon, index, error)) {
            m_aboutShortcut->setText(error);
            return;
        }
        QProcess judge;
        judge.start("desktop-file-validate", {shortcutPath()});
        const bool isJudged = judge.waitForFinished(2000);
        const QString complaint = QString::fromLocal8Bit(judge.readAll()).trimmed();
        m_aboutShortcut->setText(tr("Opens %2 with %1").arg(target, arguments) + '\n' +
                                 (!isJudged ? tr("Not checked: desktop-file-validate isn't installed")
                                  : complaint.isEmpty() ? tr("Valid")
                                                        : complaint));
    }

    QTreeWidget* const m_actions;
    NuvoButton* const m_open;
    NuvoButton* const m_delete;
    QLabel* const m_aboutShortcut;
};

QWidget* createPage()
{
    return new DesktopPage;
}

const Page page(PageGroup::Machine, "desktop", "The desktop",
                "Desktop shortcuts, jump lists, and which program opens a file",
                "KDesktopShortcut, JumpLists", createPage);

} // namespace
