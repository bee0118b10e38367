#include "filedialog/FilesModel.h"

#include "filedialog/FileIcons.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QFileIconProvider>

// The model asks for the icon of every file of a folder; with thousands of them, that takes longer than all
// the rest.
class FilesModel::NoIcons : public QFileIconProvider
{
public:
    QIcon icon(IconType) const override { return QIcon(); }
    QIcon icon(const QFileInfo&) const override { return QIcon(); }
};

FilesModel::FilesModel(QObject* parent)
    : QFileSystemModel(parent)
{
    // The model's thread may use it as long as the program runs.
    static NoIcons& noIcons = *new NoIcons;
    setIconProvider(&noIcons);
    connect(this, &QFileSystemModel::directoryLoaded, this,
            [this](const QString& folder) { m_awaitedFolders.remove(folder); });
    setOption(DontUseCustomDirectoryIcons);
    setReadOnly(false);
    setNameFilterDisables(false);
}

FilesModel::~FilesModel() = default;

QVariant FilesModel::data(const QModelIndex& index, int role) const
{
    if (role != Qt::DecorationRole || index.column() != 0)
        return QFileSystemModel::data(index, role);
    static const QIcon folder = KDrawHelper::loadIcon("format_fill_folder");
    return isDir(index) ? folder : fileIconFor(this, fileInfo(index));
}

void FilesModel::onIconGot(const QIcon&)
{
    Q_EMIT iconsArrived();
}

void FilesModel::fetchMore(const QModelIndex& parent)
{
    if (canFetchMore(parent))
        m_awaitedFolders.insert(filePath(parent));
    QFileSystemModel::fetchMore(parent);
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
}

#include "moc_FilesModel.cpp"
