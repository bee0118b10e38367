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

// What finds files on this machine. Programs that have it return a new one from
// KCoreApplication::createSearchEngine(). It works in the background and emits in its own thread.
class CORVANE_EXPORT IKSearchEngine : public QObject
{
    Q_OBJECT

public:
    explicit IKSearchEngine(QObject* parent = nullptr);

    // Ends with initialized() or initializedError().
    virtual void initialize() = 0;
    virtual bool isInitialized() const = 0;
    // Takes the place of an earlier search. searchDataChanged() follows, more than once while it goes on.
    virtual void search(const QString& text) = 0;
    virtual void cancel() = 0;
    // Answered by sigFilesCount().
    virtual void refreshFilesCount() = 0;
    // Answered by sigFileResults().
    virtual void fetchFiles(int first, int count) = 0;
    // Which files count, by the name of a group that the engine knows.
    virtual void setScope(const QString& name) = 0;

Q_SIGNALS:
    void initialized();
    void initializedError();
    void searchDataChanged();
    void sigFilesCount(int count);
    void sigFileResults(const QVector<KSearchResult>& files);
};
