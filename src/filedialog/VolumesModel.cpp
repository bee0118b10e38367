#include "filedialog/VolumesModel.h"

#include "core/FileKinds.h"
#include "filedialog/KFileDialogEx.h"
#include "platform/FileUse.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QStorageInfo>

namespace {

// Returns whether users know the volume. Most others belong to the system.
bool isForPeople(const QString& folder, const platform::Mount& volume)
{
    if (folder == "/")
        return true;
    const auto liesIn = [&folder](const char* parent) { return folder.startsWith(QLatin1String(parent)); };
    if (liesIn("/boot") || liesIn("/snap/") || liesIn("/var/"))
        return false;
    const QByteArray& device = volume.device;
    return device.startsWith("/dev/") || device.contains(":/") || device.startsWith("//") ||
           liesIn("/media/") || liesIn("/run/media/") || liesIn("/mnt/");
}

// Returns the volume's text, or an empty string if it isn't a volume.
QString describe(const QString& folder, const platform::Mount& mount)
{
    // Reading a network drive could block the window.
    if (mount.isOnNetwork)
        return QStringLiteral("%1 (%2)").arg(QFileInfo(folder).fileName(), folder);
    const QStorageInfo volume(folder);
    // Single files can be mounted, too.
    if (!volume.isReady() || volume.bytesTotal() <= 0 || !QFileInfo(folder).isDir())
        return {};
    const QString name = volume.isRoot()           ? KFileDialogEx::tr("System")
                         : volume.name().isEmpty() ? QFileInfo(folder).fileName()
                                                   : volume.name();
    // The sizes of files have no space before the unit.
    const QString free =
        corvane::convertSpaceSizeToString(quint64(volume.bytesAvailable()), true, false).remove(' ');
    return KFileDialogEx::tr("%1 (%2)\n%3 free").arg(name, folder, free);
}

} // namespace

VolumesModel::VolumesModel(QObject* parent)
    : QStandardItemModel(parent)
{}

void VolumesModel::refresh()
{
    clear();
    const QIcon icon = KDrawHelper::loadIcon("filedialog_place_computer");
    const QMap<QString, platform::Mount> mounts = platform::mounts();
    for (auto mount = mounts.begin(); mount != mounts.end(); ++mount) {
        const QString text = isForPeople(mount.key(), *mount) ? describe(mount.key(), *mount) : QString();
        if (text.isEmpty())
            continue;
        auto* const item = new QStandardItem(icon, text);
        item->setData(mount.key(), Qt::UserRole);
        item->setEditable(false);
        appendRow(item);
    }
}
