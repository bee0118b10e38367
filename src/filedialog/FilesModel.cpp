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
    , m_noIcons(std::make_unique<NoIcons>())
{
    setIconProvider(m_noIcons.get());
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

#include "moc_FilesModel.cpp"
