#pragma once

#include <QDateTime>
#include <QList>
#include <QMetaType>
#include <QString>

// What a recent record is about. The kinds of files can be combined.
enum RecordType : int {
    FolderRecord = 1,
    LocalRecord = 2,
    CloudRecord = 8,
    SecondLocalRecord = 128,
    AllFileRecords = 234
};

// What getRecordParamKey() names: the keys of the maps that addRecentRecord() and updateRecentRecord() take.
enum RecordParamKey : int { RecordPathKey, RecordNameKey, RecordAppTypeKey, RecordTimeKey, RecordTypeKey };

// One file or folder that was open lately, here or in the cloud.
struct RecordInfo
{
    QString appType; // the program that opens it, such as "vek"
    QString fileName;
    QString folder;
    QString path; // in full, of a local file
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
    // Whoever chooses the record gets these back as they are.
    QString firstExtra;
    QString secondExtra;
};

using RecordInfoList = QList<RecordInfo>;
Q_DECLARE_METATYPE(RecordInfo)
