#pragma once

#include "platform/Export.h"

#include <QString>

// What the file dialog can show: a folder, or one of two places that are none, the mounted volumes and the
// recent files.
class CORVANE_TEST_EXPORT DialogPlace
{
public:
    enum Kind { None, Folder, Computer, Recent };

    DialogPlace() = default;
    // An empty path is no place.
    explicit DialogPlace(const QString& folder);
    static DialogPlace computer() { return DialogPlace(Computer); }
    static DialogPlace recent() { return DialogPlace(Recent); }

    Kind kind() const { return m_kind; }
    bool isValid() const { return m_kind != None; }
    // Empty for places that are no folder.
    QString path() const { return m_path; }
    // What contains the place; the volumes contain the root folder. Invalid where nothing does.
    DialogPlace parent() const;
    // Whether the other one is this place or lies in it.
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
