#include "filedialog/VolumesModel.h"

#include "core/FileKinds.h"
#include "filedialog/KFileDialogEx.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QStorageInfo>

namespace {

// The system keeps many more for itself.
bool isForPeople(const QStorageInfo& volume)
{
    if (!volume.isValid() || !volume.isReady())
        return false;
    if (volume.isRoot())
        return true;
    const QString folder = volume.rootPath();
    const auto liesIn = [&folder](const char* parent) { return folder.startsWith(QLatin1String(parent)); };
    if (liesIn("/boot") || liesIn("/snap/") || liesIn("/var/"))
        return false;
    const QByteArray device = volume.device();
    return device.startsWith("/dev/") || device.contains(":/") || device.startsWith("//") ||
           liesIn("/media/") || liesIn("/run/media/") || liesIn("/mnt/");
}

} // namespace

VolumesModel::VolumesModel(QObject* parent)
    : QStandardItemModel(parent)
{}

void VolumesModel::refresh()
{
    clear();
    const QIcon icon = KDrawHelper::loadIcon("filedialog_place_computer");
    for (const QStorageInfo& volume : QStorageInfo::mountedVolumes()) {
        // Files can be mounted too.
        if (!isForPeople(volume) || !QFileInfo(volume.rootPath()).isDir())
            continue;
        const QString name = volume.isRoot()           ? KFileDialogEx::tr("System")
                             : volume.name().isEmpty() ? QFileInfo(volume.rootPath()).fileName()
                                                       : volume.name();
        const QString free = corvane::convertSpaceSizeToString(quint64(volume.bytesAvailable()), true, false);
        auto* const item =
            new QStandardItem(icon, KFileDialogEx::tr("%1 (%2)\n%3 free").arg(name, volume.rootPath(), free));
        item->setData(volume.rootPath(), Qt::UserRole);
        item->setEditable(false);
        appendRow(item);
    }
}
