/*
 * Lets the user pick a folder in a tree that is backed by a file system model. The tree's current
 * index is the only record of the choice: folder() reads it, setFolder() and createFolder() move
 * it, and each move updates which buttons are enabled. browse() wraps this in a modal call.
 */
#include "filedialog/controls/KDrawBrowserWnd.h"

#include "filedialog/KFileDialogEx.h"
#include "filedialog/controls/KDrawButton.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"

#include <QDir>
#include <QFileSystemModel>
#include <QHeaderView>
#include <QTreeView>
#include <QVBoxLayout>

KDrawBrowserWnd::KDrawBrowserWnd(QWidget* owner)
    : NuvoDialog(owner, Qt::Dialog | Qt::FramelessWindowHint)
    , m_folders(new QFileSystemModel(this))
    , m_tree(new QTreeView)
    , m_newFolder(KDrawButton::createFormButton(14150, KFileDialogEx::tr("New Folder")))
    , m_ok(KDrawButton::createFormButton(1, KFileDialogEx::tr("OK")))
{
    const QString title = KFileDialogEx::tr("Browse for folder");
    setWindowTitle(title);
    setFrameSize(Scaling::dpiScaledSize(360, 440));
    m_folders->setFilter(QDir::AllDirs | QDir::NoDotAndDotDot);
    // The model is read-only by default, and then the name of a new folder couldn't be edited.
    m_folders->setReadOnly(false);
    m_folders->setRootPath("/");
    m_tree->setModel(m_folders);
    m_tree->setHeaderHidden(true);
    // Clicks don't start renaming. createFolder() opens the editor itself.
    m_tree->setEditTriggers(QAbstractItemView::EditKeyPressed);
    m_tree->setAccessibleName(title);
    // Column 0 holds the name; the others hold details such as size and date.
    for (int column = 1; column < m_folders->columnCount(); ++column)
        m_tree->hideColumn(column);

    KDrawButton* const cancel = KDrawButton::createFormButton(2, KFileDialogEx::tr("Cancel"));
    m_ok->setDefault(true);
    connect(m_newFolder, &NuvoButton::clicked, this, &KDrawBrowserWnd::createFolder);
    connect(m_ok, &NuvoButton::clicked, this, &QDialog::accept);
    connect(cancel, &NuvoButton::clicked, this, &QDialog::reject);
    // Connected after setModel(), which gives the tree a new selection model, and before the first
    // setFolder(), which thereby sets the buttons' initial state. Without a current index the path
    // is empty, isDir() is false and both buttons are disabled.
    connect(m_tree->selectionModel(), &QItemSelectionModel::currentChanged, this, [this] {
        const QFileInfo chosen(folder());
        m_ok->setEnabled(chosen.isDir());
        m_newFolder->setEnabled(chosen.isDir() && chosen.isWritable());
    });

    auto* const heading = new NuvoLabel(title);
    heading->setBold(true);
    heading->setPixelSize(scaled(16));
    auto* const buttons = new QHBoxLayout;
    buttons->setSpacing(scaled(12));
    buttons->addWidget(m_newFolder);
    buttons->addStretch();
    buttons->addWidget(m_ok);
    buttons->addWidget(cancel);
    auto* const column = new QVBoxLayout(this);
    column->setContentsMargins(shadowContentsMargins() + scaled(20));
    column->setSpacing(scaled(12));
    column->addWidget(heading);
    column->addWidget(m_tree, 1);
    column->addLayout(buttons);
    setFolder(QDir::homePath());
    m_tree->setFocus();
}

QString KDrawBrowserWnd::browse(QWidget* owner, const QString& folder)
{
    KDrawBrowserWnd window(owner);
    if (!folder.isEmpty())
        window.setFolder(folder);
    // The window still exists after exec() returns, so its tree can be read.
    return window.exec() == Accepted ? window.folder() : QString();
}

QString KDrawBrowserWnd::folder() const
{
    return m_folders->filePath(m_tree->currentIndex());
}

void KDrawBrowserWnd::setFolder(const QString& path)
{
    // If the model can't find the path, the index is invalid: the tree then has no current folder,
    // and OK is disabled until the user picks one.
    const QModelIndex index = m_folders->index(path);
    m_tree->setCurrentIndex(index);
    m_tree->expand(index);
    m_tree->scrollTo(index);
}

void KDrawBrowserWnd::createFolder()
{
    const QDir parent(folder());
    const QString name = KFileDialogEx::tr("New Folder");
    QString free = name;
    // If "New Folder" is taken, tries "New Folder (2)", then "New Folder (3)" and so on. Numbers
    // start at 2 because the plain name counts as the first.
    for (int number = 2; parent.exists(free); ++number)
        free = QString("%1 (%2)").arg(name).arg(number);
    const QModelIndex index = m_folders->mkdir(m_tree->currentIndex(), free);
    // The index is invalid if the folder couldn't be created; the choice then stays as it was.
    if (!index.isValid())
        return;
    // The new folder becomes the choice, so OK returns it, and its name opens for typing.
    m_tree->setCurrentIndex(index);
    m_tree->edit(index);
}

#include "moc_KDrawBrowserWnd.cpp"
