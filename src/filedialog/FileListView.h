#pragma once

#include <QListView>

struct FileViewMode;

// Shows files as icons with names, as tiles, or as names in columns. All cells have the same size.
class FileListView : public QListView
{
public:
    FileListView();

    void arrange(const FileViewMode& mode);
};
