#pragma once

#include "apps/services/RecentRecords.h"
#include "platform/Export.h"

#include <QObject>
#include <QStringList>
#include <QVariantMap>

// The list of recently opened files and folders. A host with such a list must derive a class and return its
// object from KCoreApplication::recentFileProxy(). This implementation is empty.
//
// The file dialog also lists files that are only in the cloud, and opens them after their download. It is
// notified of the download's end by the object that the host returns from KCoreApplication::cloudService().
// That must be of a class derived from KCloudSvrProxy with the signal
// notifyRecentFileStateChanged(const QVector<vek::zarn::CloudItem>& items), as GalleryCloud in
// examples/gallery.
class CORVANE_EXPORT KRecentFileProxy : public QObject
{
    Q_OBJECT

public:
    explicit KRecentFileProxy(QObject* parent = nullptr);

    virtual void activateModule() {}
    virtual bool isModuleActive() { return false; }

    // Starts to load records. Emits sigRecentRecordsAdded() or, for folders, sigRecentFoldersListChanged()
    // when that has ended.
    virtual void loadRecentRecords(RecordType) {}
    virtual void loadRecentRecordsWithArgs(RecordType type, const QVariantMap& arguments);
    virtual bool isRecordLoaded(RecordType) { return false; }
    virtual void checkLocalRecordExist(RecordType) {}
    virtual void clearInvalidRecords(RecordType) {}

    // Returns the newest records first. If maximumCount is -1, returns all of them.
    virtual RecordInfoList recentRecords(RecordType, int /*maximumCount*/, bool /*isForced*/) { return {}; }
    virtual RecordInfoList recentRoamingCloudRecords(int /*maximumCount*/) { return {}; }
    virtual QStringList getRecentLocalFiles() { return {}; }

    virtual void addRecentRecord(const QVariantMap&) {}
    virtual bool updateRecentRecord(const QVariantMap&) { return false; }
    virtual void removeRecentRecord(const QString& /*path*/) {}
    virtual bool containsRecord(const QString& /*path*/) { return false; }
    virtual bool isRoamingDocument(const QString& /*path*/) { return false; }
    virtual void setRecentRecordPos(const QString& /*path*/, int /*position*/) {}
    virtual void setRecordFixed(const QString& /*path*/, bool /*isFixed*/) {}
    // Returns whether the record is fixed, see setRecordFixed().
    virtual bool recordFixedStatus(const QString& /*path*/) { return false; }
    virtual void setRecordStarTag(const QString& /*path*/, bool /*hasStar*/) {}
    // Returns whether the record has a star, see setRecordStarTag().
    virtual bool recordStarTagStatus(const QString& /*path*/) { return false; }
    virtual QString getRecordParamKey(RecordParamKey) { return {}; }

    virtual void fetchMoreRecentRoamingFiles(const QString& /*lastId*/, int /*count*/, bool /*isForced*/) {}
    virtual void updateRecentRoamingFiles(bool /*isForced*/, const QString& /*source*/, bool /*isSilent*/) {}

    virtual void loadCloudFavoriteItems() {}
    virtual void setFavoriteItem(const QString& /*fileId*/, const QString& /*groupId*/,
                                 const QString& /*name*/, const QString& /*path*/, const QString& /*source*/)
    {}
    virtual void cancelFavoriteItem(const QString& /*fileId*/, const QString& /*groupId*/,
                                    const QString& /*source*/)
    {}
    virtual void dragDropFavoriteItem(const QString& /*fileId*/, const QString& /*previousId*/,
                                      const QString& /*nextId*/)
    {}
    virtual void setItemFavoriteStatus(const QString& /*fileId*/, const QString& /*groupId*/,
                                       const QString& /*name*/, const QString& /*path*/, bool /*isFavorite*/)
    {}
    virtual bool removeFavoriteRecord(const QString& /*path*/) { return false; }
    virtual bool itemFavoriteFolderStatus(const QString& /*path*/) { return false; }
    virtual QString itemFavoriteIdStatus(const QString& /*path*/) { return {}; }
    virtual QString itemFavoriteFileIdStatus(const QString& /*path*/) { return {}; }
    virtual QString itemFavoriteGroupIdStatus(const QString& /*path*/) { return {}; }

Q_SIGNALS:
    void sigRecentRecordsAdded(const RecordInfoList& records);
    void sigRecentFileRecordsAdded(const RecordInfoList& records, const QString& id, bool isFirst,
                                   bool hasMore);
    void sigRecentFileRecordsProcessed(bool isOk, const QString& id, bool isFirst, bool hasMore);
    void sigRecentForceSyncFinished(int result, int count);
    void sigRecentFileRecordsUpdated(const QString& id, bool isFirst, bool hasMore);
    void sigLocalFavoriteItemsAdded(const RecordInfoList& records);
    void sigRecentRecordsRemoved(const RecordInfoList& records);
    void sigRecentRecordsInfoChanged(const RecordInfoList& records);
    void sigRoamingMergeRecordsAdded(const RecordInfoList& records);
    void sigRecentFoldersListChanged();
    void sigRecentFileListChanged();
    void sigInitFinished();
    void sigFavoriteItemsLimit();
    void sigLocalRecords(const QString& id, const RecordInfoList& records);
    void sigRecentRecordsRoamingInfoChanged(const RecordInfoList& records);
    void sigRecentCloudRecordsIsEmpty();
};
