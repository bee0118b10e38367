#include "filedialog/DriveAnswer.h"
#include "filedialog/FilesPanePrivate.h"

#include <QFileInfo>

bool FilesPane::canGoBack() const
{
    return !d->earlier.isEmpty();
}

// Waits for drives that don't answer. If the user stops waiting, skips all folders on such drives.
int FilesPane::awaitExisting(const QStringList& folders)
{
    for (int index = 0; index < folders.size(); ++index) {
        if (!awaitDrive(folders[index], window()))
            return indexOfExisting(folders);
        if (QFileInfo(folders[index]).isDir())
            return index;
    }
    return -1;
}

void FilesPane::goBack()
{
    // Finds the latest place that still exists. Places that aren't folders always exist.
    QStringList folders;
    int before = d->earlier.size() - 1;
    for (; before >= 0 && d->earlier[before].kind() == DialogPlace::Folder; --before)
        folders.append(d->earlier[before].path());
    const DialogPlace shown = d->place;
    const int folder = awaitExisting(folders);
    // The dialog can have opened another place while it waited.
    if (d->place != shown)
        return;
    const int target = folder < 0 ? before : d->earlier.size() - 1 - folder;
    const DialogPlace place = d->earlier.value(target);
    d->earlier.resize(qMax(0, target));
    if (place.isValid())
        show(place);
}

QString FilesPane::goUp()
{
    // Skips folders that no longer exist.
    QStringList folders;
    DialogPlace place = d->place.parent();
    for (; place.kind() == DialogPlace::Folder; place = place.parent())
        folders.append(place.path());
    const DialogPlace shown = d->place;
    const int folder = awaitExisting(folders);
    if (d->place != shown)
        return {};
    return browseTo(folder < 0 ? place : DialogPlace(folders[folder]));
}
