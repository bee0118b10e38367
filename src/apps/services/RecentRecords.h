#pragma once

#include <QDateTime>
#include <QList>
#include <QMetaType>
#include <QString>

// The type of a recent record. The types of files can be combined.
enum RecordType : int {
    FolderRecord = 1,
    LocalRecord = 2,
    CloudRecord = 8,
    SecondLocalRecord = 128,
    AllFileRecords = 234
};

// The keys of the maps for addRecentRecord() and updateRecentRecord(). getRecordParamKey() returns their
// names.
enum RecordParamKey : int { RecordPathKey, RecordNameKey, RecordAppTypeKey, RecordTimeKey, RecordTypeKey };

// A recently opened file or folder on this machine or in the cloud.
struct RecordInfo
{
    QString appType; // the program that opens it, such as "vek"
    QString fileName;
    QString folder;
    QString path; // the complete path of a local file
    qint64 size = 0;
    QDateTime time;
    int recordType = LocalRecord;
    bool hasNoSize = false;
    bool isAvailable = true;

    QString cloudFileId;
    QString cloudGroupId;
    QString roamingId;
    QString cloudLocation;
    int cloudSyncStatus = 0;
    // Data of the host, which gets it back when the user chooses the record.
    QString firstExtra;
    // Data of the host, which gets it back when the user chooses the record.
    QString secondExtra;
};

using RecordInfoList = QList<RecordInfo>;
Q_DECLARE_METATYPE(RecordInfo)
