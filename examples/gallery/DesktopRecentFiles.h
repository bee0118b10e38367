#pragma once

#include "apps/services/KRecentFileProxy.h"

#include <QFileSystemWatcher>

// Recent files for the file dialog, from the list that all programs of the desktop share. A program's
// application object returns one from recentFileProxy(), and the program adds the files that it opens or
// saves. Needs GLib.
class DesktopRecentFiles : public KRecentFileProxy
{
    Q_OBJECT

public:
    explicit DesktopRecentFiles(QObject* parent = nullptr);

    bool isRecordLoaded(RecordType) override { return true; }
    RecordInfoList recentRecords(RecordType type, int maximumCount, bool isForced) override;
    // Adds the file with the record's path, or makes it the newest one.
    void addRecentRecord(const QVariantMap& record) override;
    QString getRecordParamKey(RecordParamKey key) override;

private:
    void onListChanged();

    RecordInfoList m_files;

    const QString m_list;
    QFileSystemWatcher m_watcher;
};
