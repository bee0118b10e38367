#include "filedialog/DialogPlace.h"

#include "core/PathHelpers.h"

#include <QDir>

DialogPlace::DialogPlace(const QString& folder)
    : m_kind(folder.isEmpty() ? None : Folder)
    , m_path(folder.isEmpty() ? QString() : QDir::cleanPath(folder))
{}

DialogPlace DialogPlace::parent() const
{
    if (m_kind != Folder)
        return {};
    QDir folder(m_path);
    return folder.cdUp() ? DialogPlace(folder.absolutePath()) : computer();
}

bool DialogPlace::contains(const DialogPlace& other) const
{
    if (m_kind != Folder || other.m_kind != Folder)
        return isValid() && *this == other;
    return corvane::isInsideFolder(other.m_path, m_path);
}
