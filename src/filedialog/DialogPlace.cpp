/*
 * Builds places from cleaned absolute paths, so that two spellings of a folder, such as /a/b/ and
 * /a/x/../b, compare equal.
 */
#include "filedialog/DialogPlace.h"

#include "core/PathHelpers.h"

#include <QDir>
#include <QFileInfo>

DialogPlace::DialogPlace(const QString& folder)
    : m_kind(folder.isEmpty() ? None : Folder)
    , m_path(folder.isEmpty() ? QString() : QDir::cleanPath(QDir(folder).absolutePath()))
{}

// Uses the path alone, because the folder's drive may not answer.
DialogPlace DialogPlace::parent() const
{
    if (m_kind != Folder)
        return {};
    return m_path == "/" ? computer() : DialogPlace(QFileInfo(m_path).path());
}

bool DialogPlace::contains(const DialogPlace& other) const
{
    // The volumes and the recent files contain just themselves, and an invalid place doesn't even
    // contain itself.
    if (m_kind != Folder || other.m_kind != Folder)
        return isValid() && *this == other;
    return corvane::isInsideFolder(other.m_path, m_path);
}
