#pragma once

#include "platform/Export.h"

#include <QString>

// A place that the file dialog can show: a folder, the mounted volumes or the recent files.
class CORVANE_TEST_EXPORT DialogPlace
{
public:
    enum Kind { None, Folder, Computer, Recent };

    DialogPlace() = default;
    // Creates an invalid place if `folder` is empty.
    explicit DialogPlace(const QString& folder);
    static DialogPlace computer() { return DialogPlace(Computer); }
    static DialogPlace recent() { return DialogPlace(Recent); }

    Kind kind() const { return m_kind; }
    bool isValid() const { return m_kind != None; }
    // Returns the folder's path, or an empty string if the place isn't a folder.
    QString path() const { return m_path; }
    // Returns the folder's parent folder, or the volumes if it is the root folder. If the place isn't a
    // folder, returns an invalid place.
    DialogPlace parent() const;
    // Returns whether `other` is this place or is in it.
    bool contains(const DialogPlace& other) const;

    friend bool operator==(const DialogPlace& first, const DialogPlace& second)
    {
        return first.m_kind == second.m_kind && first.m_path == second.m_path;
    }
    friend bool operator!=(const DialogPlace& first, const DialogPlace& second) { return !(first == second); }

private:
    explicit DialogPlace(Kind kind)
        : m_kind(kind)
    {}

    Kind m_kind = None;
    QString m_path;
};
