#pragma once

#include "filedialog/controls/AccessibleListView.h"

struct FileViewMode;

// Shows files as icons with names, as tiles, or as names in columns. All cells have the same size.
class FileListView : public AccessibleListView
{
public:
    FileListView();

    void arrange(const FileViewMode& mode);
    void setRootIndex(const QModelIndex& index) override;
    // Makes the columns as wide as the longest name. Call when the folder's files are complete. Later files
    // don't change the width, because the user may be about to click one.
    void fitColumns();

private:
    bool m_isFitted = false; // whether the longest name determines the columns' width
};
