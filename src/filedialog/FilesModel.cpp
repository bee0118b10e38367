#include "filedialog/FilesModel.h"

#include "filedialog/CloudDriveRoots.h"
#include "filedialog/FileIcons.h"
#include "filedialog/FileTexts.h"
#include "filedialog/KFileDialogEx.h"
#include "filedialog/TypedNames.h"
#include "filedialog/othercloud/KThirdCloudFileTableModel.h"
#include "platform/PathInside.h"
#include "runtime/threads/ThreadsAtEnd.h"
#include "ui/draw/PlainText.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QDateTime>
#include <QDir>
#include <QFileIconProvider>
#include <QMimeDatabase>
#include <QPointer>
#include <QThread>
#include <QVector>

#include <algorithm>
#include <filesystem>
#include <utility>

#include <private/qfilesystemmodel_p.h>

// Returns no icons. The model requests one for every file of a folder, which takes most of the time in large
// folders.
class FilesModel::NoIcons : public QFileIconProvider
{
public:
    QIcon icon(IconType) const override { return QIcon(); }
    QIcon icon(const QFileInfo&) const override { return QIcon(); }
};

FilesModel::FilesModel(QObject* parent)
    : QFileSystemModel(parent)
{
    // Never deleted, because the model's thread may use it until the process ends.
    static NoIcons& noIcons = *new NoIcons;
    setIconProvider(&noIcons);
    connect(this, &QFileSystemModel::directoryLoaded, this,
            [this](const QString& folder) { m_awaitedFolders.remove(folder); });
    setOption(DontUseCustomDirectoryIcons);
    setReadOnly(false);
    setNameFilterDisables(false);
}

FilesModel::~FilesModel() = default;

namespace {

// Returns whether both are paths of one file, as on drives that ignore case.
bool isSameFile(const QString& path, const QString& other)
{
    std::error_code problem;
    return std::filesystem::equivalent(QFile::encodeName(path).toStdString(),
                                       QFile::encodeName(other).toStdString(), problem);
}

// Returns the name's extension, or an empty string if it has none, as in "Plan 2.0".
QString extensionOf(const QString& name, const QStringList& patterns)
{
    const QString extension = QMimeDatabase().suffixForFileName(name);
    const bool isOfSuite = extension.isEmpty() && hasKnownExtension(name, '|' + patterns.join(';'));
    return isOfSuite ? QFileInfo(name).suffix() : extension;
}

// Returns why the file can't have the name, or an empty string.
QString refusalOf(const QString& name, const QFileInfo& file)
{
    const QDir folder = file.dir();
    if (!platform::isPlainFileName(name))
        return KFileDialogEx::tr("A file can't have this name.");
    if (isNameTooLong(folder.filePath(name)))
        return KFileDialogEx::tr("%1\nThis name is too long. Choose a shorter one.").arg(name);
    const QFileInfo other(folder.filePath(name));
    const bool isOnlyCaseNew = name.compare(file.fileName(), Qt::CaseInsensitive) == 0 &&
                               isSameFile(file.filePath(), other.filePath());
    if ((other.exists() || other.isSymLink()) && !isOnlyCaseNew)
        return KFileDialogEx::tr("%1\nThis name already exists.").arg(name);
    // The cloud drive finds its folder of shared files by the name.
    return QFileInfo(folder.path()).isWritable() && !cloudDriveIsShareFolder(file.filePath())
               ? QString()
               : KFileDialogEx::tr("You don't have permission to rename files here.");
}

} // namespace

// Checks the name first, because Qt would show a message box of its own.
bool FilesModel::setData(const QModelIndex& index, const QVariant& value, int role)
{
    if (role != Qt::EditRole || index.column() != 0 || value.toString().isEmpty())
        return false;
    const QFileInfo file(filePath(index));
    QString name = value.toString();
    const QString extension = isDir(index) ? QString() : extensionOf(file.fileName(), nameFilters());
    // Without its extension, the list could hide the file.
    if (!extension.isEmpty() && extensionOf(name, nameFilters()).isEmpty())
        name += '.' + extension;
    if (name == file.fileName())
        return true;
    const QString reason = refusalOf(name, file);
    if (!reason.isEmpty())
        Q_EMIT renamingRefused(reason);
    return reason.isEmpty() && QFileSystemModel::setData(index, name, role);
}

QVariant FilesModel::data(const QModelIndex& index, int role) const
{
    if (role == Qt::ToolTipRole && index.column() == 0)
        return plainToolTip(fileName(index));
    // The base class formats sizes and times in the system's language, which may differ from that of the
    // dialog.
    if (role == Qt::DisplayRole && index.column() == Size && !isDir(index))
        return formatFileSize(size(index));
    if (role == Qt::DisplayRole && index.column() == Type && !isDir(index))
        return fileInfo(index).suffix().toUpper();
    if (role == Qt::DisplayRole && index.column() == Name && isDir(index) &&
        cloudDriveIsShareFolder(filePath(index)))
        return KFileDialogEx::tr("ShareFolder");
    if (role == Qt::DisplayRole && index.column() == Modified)
        return formatFileTime(lastModified(index));
    // The dialog's other lists align sizes like texts.
    if (role == Qt::TextAlignmentRole)
        return {};
    if (role != Qt::DecorationRole || index.column() != 0)
        return QFileSystemModel::data(index, role);
    static const QIcon folder = KDrawHelper::loadIcon("format_fill_folder");
    return isDir(index) ? folder : fileIconFor(this, fileInfo(index));
}

QVariant FilesModel::headerData(int section, Qt::Orientation orientation, int role) const
{
    if (section == Modified && orientation == Qt::Horizontal && role == Qt::DisplayRole)
        return KThirdCloudFileTableModel::tr("Modified");
    return QFileSystemModel::headerData(section, orientation, role);
}

bool FilesModel::hidesFiles(const QModelIndex& folder) const
{
    using Node = QFileSystemModelPrivate::QFileSystemNode;
    const auto& all = static_cast<const Node*>(folder.internalPointer())->children;
    return std::any_of(all.cbegin(), all.cend(), [](const Node* file) {
        return !file->isDir() && !file->isHidden() && !file->isVisible;
    });
}

void FilesModel::sortAgain()
{
    auto* const base = static_cast<QFileSystemModelPrivate*>(QObjectPrivate::get(this));
    base->forceSort = true;
    sort(base->sortColumn, base->sortOrder);
}

void FilesModel::onIconGot(const QIcon&)
{
    Q_EMIT iconsArrived();
}

void FilesModel::fetchMore(const QModelIndex& parent)
{
    // Qt doesn't report when the list of drives is complete.
    if (canFetchMore(parent) && !filePath(parent).isEmpty()) {
        if (m_awaitedFolders.isEmpty())
            m_waiting.start();
        m_awaitedFolders.insert(filePath(parent));
    }
    QFileSystemModel::fetchMore(parent);
}

bool FilesModel::isStuck() const
{
    return !m_awaitedFolders.isEmpty() && m_waiting.hasExpired(LongWait * 9 / 10);
}

void FilesModel::outliveWaiting()
{
    if (m_awaitedFolders.isEmpty())
        return;
    setParent(nullptr);
    connect(this, &QFileSystemModel::directoryLoaded, this, [this] {
        if (m_awaitedFolders.isEmpty())
            deleteLater();
    });
    // Its thread must not run while static objects are destroyed.
    static QVector<QPointer<FilesModel>> left;
    const auto haveFinished = [](int milliseconds) {
        const auto isWaiting = [](const FilesModel* model) {
            return model && !model->m_awaitedFolders.isEmpty();
        };
        if (std::any_of(left.cbegin(), left.cend(), isWaiting)) {
            QThread::msleep(ulong(milliseconds));
            return false;
        }
        for (const QPointer<FilesModel>& model : std::exchange(left, {}))
            delete model;
        return true;
    };
    if (left.isEmpty())
        corvane::awaitThreadsAtEnd(haveFinished, "FilesModel", LongWait / 10);
    left.append(this);
}

#include "moc_FilesModel.cpp"
