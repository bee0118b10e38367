#pragma once

#include "filedialog/panes/IKSearchEngine.h"

// The search of the file dialog: finds files by a part of their names, in a folder and its subfolders. A
// program's application object returns one from createSearchEngine().
class FolderSearch : public IKSearchEngine
{
    Q_OBJECT

public:
    explicit FolderSearch(const QString& folder, QObject* parent = nullptr);

    void initialize() override;
    bool isInitialized() const override { return m_isInitialized; }
    void search(const QString& text) override;
    void cancel() override { Q_EMIT canceled(); }
    void refreshFilesCount() override;
    void fetchFiles(int first, int count) override;
    void setScope(const QString&) override {}

    void addFound(const QVector<KSearchResult>& files, bool isLast);

Q_SIGNALS:
    void canceled();

private:
    const QString m_folder;
    bool m_isInitialized = false;
    QVector<KSearchResult> m_found;
};
