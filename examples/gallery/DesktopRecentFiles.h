#pragma once

#include "apps/services/KRecentFileProxy.h"

#include <QFileSystemWatcher>

// The files that programs of this desktop have opened lately, from the list that they share.
class DesktopRecentFiles : public KRecentFileProxy
{
    Q_OBJECT

public:
    explicit DesktopRecentFiles(QObject* parent = nullptr);

    bool isRecordLoaded(RecordType) override { return true; }
    RecordInfoList recentRecords(RecordType type, int maximumCount, bool isForced) override;

private:
    void onListChanged();

    RecordInfoList m_files;

    const QString m_list;
    QFileSystemWatcher m_watcher;
};
