#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QString>
#include <QVector>

struct KSearchResult
{
    QString fileName;
    QString folder;
    qint64 size = 0;
    qint64 time = 0; // of the last change, in seconds since 1970
};
Q_DECLARE_METATYPE(KSearchResult)

// Finds files on this machine for the file dialog. A program that can search returns a new engine from
// KCoreApplication::createSearchEngine(). The engine works in the background and emits its signals in its own
// thread.
class CORVANE_EXPORT IKSearchEngine : public QObject
{
    Q_OBJECT

public:
    explicit IKSearchEngine(QObject* parent = nullptr);

    // Starts the engine, which then emits initialized() or initializedError().
    virtual void initialize() = 0;
    virtual bool isInitialized() const = 0;
    // Starts a search for `text`, which replaces the earlier one. Emits searchDataChanged() when files have
    // been found and when the search has ended.
    virtual void search(const QString& text) = 0;
    virtual void cancel() = 0;
    // Requests the number of found files, which sigFilesCount() reports.
    virtual void refreshFilesCount() = 0;
    // Requests `count` found files from `first` on, which sigFileResults() reports.
    virtual void fetchFiles(int first, int count) = 0;
    // Limits the search to a group of files whose name the engine knows. Called when the engine is
    // initialized.
    virtual void setScope(const QString& name) = 0;

Q_SIGNALS:
    void initialized();
    void initializedError();
    void searchDataChanged();
    void sigFilesCount(int count);
    void sigFileResults(const QVector<KSearchResult>& files);
};
