#include "filedialog/NameCompleter.h"

#include <QDir>
#include <QFileSystemModel>
#include <QListView>

NameCompleter::NameCompleter(QFileSystemModel* files, std::function<QString()> folder,
                             std::function<bool(const QString& folder)> isHidden, QObject* parent)
    : QCompleter(files, parent)
    , m_files(files)
    , m_folder(std::move(folder))
    , m_isHidden(std::move(isHidden))
{
    setCaseSensitivity(Qt::CaseInsensitive);
    // Without this, the list measures every file of the folder at each key.
    static_cast<QListView*>(popup())->setUniformItemSizes(true);
}

QString NameCompleter::pathFromIndex(const QModelIndex& index) const
{
    const QString path = m_files->filePath(index);
    const QString folder = m_folder();
    const QString prefix = folder.endsWith('/') ? folder : folder + '/';
    // A path that was typed from the root or from home stays a full path.
    if (completionPrefix().startsWith('/') || !path.startsWith(prefix))
        return path;
    return path.mid(prefix.size());
}

QStringList NameCompleter::splitPath(const QString& path) const
{
    if (path.isEmpty())
        return {QString()};
    const QStringList nothing{"//"}; // no file has this name
    QString whole = path;
    if (path == "~" || path.startsWith("~/")) {
        whole = QDir::homePath() + path.mid(1);
    } else if (!path.startsWith('/')) {
        // Places such as "Recent" have no folder in which the name could begin.
        if (m_folder().isEmpty())
            return nothing;
        whole = m_folder() + '/' + path;
    }
    const int name = whole.lastIndexOf('/') + 1;
    // The model doesn't know "..".
    const QString folder = QDir::cleanPath(whole.left(name));
    if (m_isHidden(folder))
        return nothing;
    // The model's first item is the root folder.
    return QStringList("/") + folder.split('/', Qt::SkipEmptyParts) + QStringList(whole.mid(name));
}
