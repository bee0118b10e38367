#include "filedialog/KFileDialogEx.h"

#include <QStandardPaths>

namespace {

NavigationEntry localPlace(int id, const QString& text, const QString& icon, const DialogPlace& location)
{
    NavigationEntry entry;
    entry.id = id;
    entry.text = text;
    entry.icon = icon;
    entry.location = location;
    return entry;
}

DialogPlace standardFolder(QStandardPaths::StandardLocation location)
{
    return DialogPlace(QStandardPaths::writableLocation(location));
}

} // namespace

NavigationEntries KFileDialogEx::buildNavigationList() const
{
    NavigationEntries entries;
    if (!m_options.hideLocalTab) {
        entries << localPlace(NavigationId::Computer, tr("Computer"), "filedialog_place_computer",
                              DialogPlace::computer())
                << localPlace(NavigationId::Desktop, tr("Desktop"), "filedialog_place_desktop",
                              standardFolder(QStandardPaths::DesktopLocation))
                << localPlace(NavigationId::Documents, tr("My Documents"), "filedialog_place_documents",
                              standardFolder(QStandardPaths::DocumentsLocation));
    }
    return entries;
}
