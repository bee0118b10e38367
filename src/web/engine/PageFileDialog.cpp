#include "web/engine/PageFileDialog.h"

#include <QDesktopServices>
#include <QFileDialog>
#include <QStandardPaths>
#include <QUrl>

namespace {

QString filterText(const QStringList& acceptFilters)
{
    QString text = "All files (*.*);;";
    for (const QString& filter : acceptFilters) {
        if (!filter.isEmpty())
            text += (filter.startsWith('.') ? "*" : "") + filter + ";;";
    }
    return text;
}

QStringList listOf(const QString& path)
{
    return path.isEmpty() ? QStringList() : QStringList(path);
}

} // namespace

QStringList askForFiles(PageFileDialogMode mode, const QString& title, const QString& path,
                        const QStringList& acceptFilters)
{
    const QString start =
        path.isEmpty() ? QStandardPaths::writableLocation(QStandardPaths::HomeLocation) : path;
    const QString filter = filterText(acceptFilters);
    switch (mode) {
    case PageFileDialogMode::OpenFile:
        return listOf(QFileDialog::getOpenFileName(nullptr, title, start, filter));
    case PageFileDialogMode::OpenFiles:
        return QFileDialog::getOpenFileNames(nullptr, title, start, filter);
    case PageFileDialogMode::ShowFolder:
        QDesktopServices::openUrl(QUrl::fromLocalFile(start));
        return {};
    case PageFileDialogMode::SaveFile:
        return listOf(QFileDialog::getSaveFileName(nullptr, title, start, filter));
    }
    return {};
}
