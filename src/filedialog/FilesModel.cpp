#include "filedialog/FilesModel.h"

#include "ui/icons/KDrawHelperIcon.h"
#include "ui/icons/KFileIconProvider.h"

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
    if (isDir(index))
        return folder;
    QIcon icon;
    KFileIconProvider* const icons = KFileIconProvider::instance();
    if (!icons || !icons->getIconAsync(const_cast<FilesModel*>(this), fileInfo(index), true, icon))
        icon = KDrawHelper::loadIcon("format_fill_other");
    return icon;
}

void FilesModel::onIconGot(const QIcon&)
{
    Q_EMIT iconsArrived();
}

#include "moc_FilesModel.cpp"
