#pragma once

#include <QListView>

struct FileViewMode;

// Files as icons with names, as tiles, or as names in columns. Every file gets the same room.
class FileListView : public QListView
{
public:
    FileListView();

    void arrange(const FileViewMode& mode);
};
