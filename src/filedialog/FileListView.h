#pragma once

#include <QListView>

struct FileViewMode;

// Shows files as icons with names, as tiles, or as names in columns. All cells have the same size.
class FileListView : public QListView
{
public:
    FileListView();

    void arrange(const FileViewMode& mode);
    void setRootIndex(const QModelIndex& index) override;

protected:
    void rowsInserted(const QModelIndex& parent, int first, int last) override;

private:
    void fitColumns();
    void measure(int first, int last);

    bool m_isFitted = false; // whether the columns are as wide as the longest name
    int m_longestName = 0;   // in screen pixels
};
