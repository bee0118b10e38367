/*
 * Fills a temporary folder with empty files and shows its entries in two lists, with small and
 * with large icons. A FileItem adds a row to both lists and asks KFileIconProvider for the icon;
 * if it isn't known yet, the rows get a general one. An icon that comes later enters through
 * onIconGot, which changes both rows and emits iconCame, and the page adds the file's name to the
 * label above the lists. The folder must be filled before it is read.
 */
#include "Pages.h"
#include "pages/PageParts.h"
#include "ui/draw/Scaling.h"

#include "ui/icons/KDrawHelperIcon.h"
#include "ui/icons/KFileIconProvider.h"

#include <QDir>
#include <QGuiApplication>
#include <QLabel>
#include <QListWidget>
#include <QStandardPaths>
#include <QTemporaryDir>

// Shows a folder as in a file dialog. The library contains icons for the suite's documents; others are loaded
// from the desktop's theme.

namespace {

// Chooses an icon theme if there is no desktop that has chosen one.
void chooseIconTheme()
{
    if (QGuiApplication::platformName() != "offscreen")
        return;
    QIcon::setThemeSearchPaths(QStandardPaths::locateAll(QStandardPaths::GenericDataLocation, "icons",
                                                         QStandardPaths::LocateDirectory));
    QIcon::setThemeName("Adwaita");
}

// One file, which is in both lists.
class FileItem : public QObject
{
    Q_OBJECT

public:
    FileItem(const QFileInfo& info, const QList<QListWidget*>& lists, QObject* parent)
        : QObject(parent)
    {
        // An item created with a list as its parent is appended to that list and owned by it, so
        // m_items holds borrowed pointers.
        for (QListWidget* list : lists)
            m_items.append(new QListWidgetItem(info.fileName(), list));
        QIcon icon;
        const bool isKnown = KFileIconProvider::instance()->getIconAsync(this, info, false, icon);
        setIcon(isKnown ? icon : KDrawHelper::loadIcon("format_fill_other"));
    }

Q_SIGNALS:
    void iconCame(const QString& fileName);

public Q_SLOTS:
    void onIconGot(const QIcon& icon)
    {
        setIcon(icon);
        // The rows of a file have the same text, so the first one stands for both.
        Q_EMIT iconCame(m_items.first()->text());
    }

private:
    void setIcon(const QIcon& icon)
    {
        for (QListWidgetItem* item : qAsConst(m_items))
            item->setIcon(icon);
    }

    QList<QListWidgetItem*> m_items;
};

class FilesPage : public QWidget
{
public:
    FilesPage()
    {
        chooseIconTheme();
        fillFolder();
        auto* const small = createList(tr("Files with small icons"), 16);
        auto* const large = createList(tr("Files with large icons"), 48);
        large->setViewMode(QListView::IconMode);
        // In icon mode items can be dragged about by default; Static prevents that. Adjust
        // arranges them anew when the list is resized.
        large->setMovement(QListView::Static);
        large->setResizeMode(QListView::Adjust);
        // With an icon of 48, the height of 104 leaves 56 for the wrapped name and the spacing.
        large->setGridSize(Scaling::dpiScaledSize(132, 104));
        large->setWordWrap(true);
        const QDir folder(m_folder.path());
        // Folders come first, then the files by name. addLate needs m_late, which is created after
        // this loop, so iconCame mustn't reach the page before that.
        for (const QFileInfo& info :
             folder.entryInfoList(QDir::AllEntries | QDir::NoDotAndDotDot, QDir::DirsFirst | QDir::Name))
            connect(new FileItem(info, {small, large}, this), &FileItem::iconCame, this, &FilesPage::addLate);

        auto* layout = new QVBoxLayout(this);
        layout->setSpacing(scaled(12));
        m_late = new QLabel;
        m_late->setWordWrap(true);
        layout->addWidget(m_late);
        auto* lists = new QHBoxLayout;
        lists->setSpacing(scaled(12));
        lists->addWidget(small, 1);
        lists->addWidget(large, 2);
        layout->addLayout(lists, 1);
    }

private:
    void addLate(const QString& fileName)
    {
        m_lateNames << fileName;
        m_late->setText(tr("Icons of documents come with the library, others from the desktop: %1")
                            .arg(m_lateNames.join(", ")));
    }

    void fillFolder()
    {
        QDir(m_folder.path()).mkdir(tr("Pictures"));
        for (const char* name :
             {"Annual report.docx", "Budget.xlsx", "Contract.pdf", "Holidays.zip", "Invitation.vek",
              "Kick-off.pptx", "Measures.csv", "Music.flac", "Notes.txt", "Photo.jpg", "Plan.tarf",
              "Register.ofd", "Rooms.vsdx", "Start page.html", "Survey.form", "Without a suffix"}) {
            // Opening for writing creates the file, and the destructor of QFile closes it. It
            // stays empty, so nothing but the name tells its type.
            QFile file(m_folder.filePath(name));
            file.open(QFile::WriteOnly);
        }
    }

    static QListWidget* createList(const QString& name, int iconSize)
    {
        auto* list = named(name, new QListWidget);
        list->setIconSize(Scaling::dpiScaledSize(iconSize, iconSize));
        list->setMinimumHeight(scaled(420));
        return list;
    }

    // Deletes the folder and its files when the page is destroyed.
    QTemporaryDir m_folder;
    QLabel* m_late;
    QStringList m_lateNames;
};

QWidget* createPage()
{
    return new FilesPage;
}

const Page page(PageGroup::Machine, "files", "Files", "A folder with its icons, small and large",
                "KFileIconProvider", createPage);

} // namespace

#include "FilesPage.moc"
