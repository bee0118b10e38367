/*
 * Replaces the services around the dialog with ones that a test controls. A test sets the public
 * fields of the program, and the dialog then gets its search engine, recent files and cloud
 * service through the overridden functions. The search engine goes through real files in a folder
 * and keeps the results, from which counts and parts are fetched afterwards.
 */
#pragma once

#include "apps/services/KRecentFileProxy.h"
#include "core/KCoreApplication.h"
#include "filedialog/panes/IKSearchEngine.h"
#include "services/cloud/KCloudSvrProxy.h"

#include <QDirIterator>

// A search engine that finds files immediately.
class ExampleSearch : public IKSearchEngine
{
public:
    ExampleSearch(const QString& folder, bool isReady, QObject* parent)
        : IKSearchEngine(parent)
        , m_folder(folder)
        , m_works(isReady)
    {}

    // Succeeds only if the folder exists. The signal is queued, so the caller can finish its own
    // work before the answer arrives.
    void initialize() override
    {
        m_works = QFileInfo(m_folder).isDir();
        QMetaObject::invokeMethod(this,
                                  m_works ? &IKSearchEngine::initialized : &IKSearchEngine::initializedError,
                                  Qt::QueuedConnection);
    }
    bool isInitialized() const override { return m_works; }
    void search(const QString& text) override
    {
        m_found.clear();
        // If this fails, the function returns here and no results are announced.
        ASSERT_TRUE(m_hasScope);
        QDirIterator files(m_folder, {'*' + text + '*'}, QDir::Files, QDirIterator::Subdirectories);
        while (files.hasNext()) {
            const QFileInfo file(files.next());
            m_found.append({file.fileName(), file.path()});
        }
        Q_EMIT searchDataChanged();
    }
    void cancel() override {}
    void refreshFilesCount() override { Q_EMIT sigFilesCount(m_found.size()); }
    // mid() cuts a range that goes beyond the end, so the last part may be shorter than count.
    void fetchFiles(int first, int count) override { Q_EMIT sigFileResults(m_found.mid(first, count)); }
    // A scope that is set too early is lost and has to be set again after the initialization, or
    // search() fails.
    void setScope(const QString&) override { m_hasScope = m_works; }

private:
    const QString m_folder;
    bool m_works;
    bool m_hasScope = false; // an engine that isn't initialized ignores it
    QVector<KSearchResult> m_found;
};

struct ExampleRecentFiles : KRecentFileProxy
{
    bool isRecordLoaded(RecordType) override { return true; }
    RecordInfoList recentRecords(RecordType, int, bool) override { return records; }

    void updateRecentRoamingFiles(bool, const QString&, bool) override { ++roamingUpdates; }

    RecordInfoList records;
    int roamingUpdates = 0;
};

// A program of the suite, whose dialogs have the search, recent files and cloud service that a test sets.
class DialogProgram : public KCoreApplication
{
public:
    using KCoreApplication::KCoreApplication;

    // An empty searchFolder means a program without a search. Both fields are copied into the
    // engine, so they have to be set before it is created. The parent owns the engine.
    IKSearchEngine* createSearchEngine(QObject* parent, bool) override
    {
        return searchFolder.isEmpty() ? nullptr : new ExampleSearch(searchFolder, isSearchReady, parent);
    }
    KRecentFileProxy* recentFileProxy() override { return hasRecentFiles ? &recentFiles : nullptr; }
    KCloudSvrProxy* cloudService() override { return cloud.get(); }

    QString searchFolder;
    bool isSearchReady = false; // the engine needs no initialize()
    bool hasRecentFiles = false;
    ExampleRecentFiles recentFiles;
    std::unique_ptr<KCloudSvrProxy> cloud; // null if the program has no cloud service
};
