#pragma once

#include "services/domains/appconfig/CacheDataStruct.h"
#include "services/domains/appconfig/ServerParam.h"

#include <QObject>

#include <memory>

class KGetCacheTask;
class KUpdateCacheTask;

// The order in which a configuration's sources are tried, and when an expired copy is used.
enum class LoadMode {
    CacheFirst,   // uses an expired copy if the server has nothing newer
    ServerFirst,  // uses an expired copy if the server isn't available
    CacheAtOnce,  // uses an expired copy until the server has responded
    CacheOrLocal, // uses any copy and never asks the server
};

// An online configuration. Provides its data, and a file that contains the data. They are from a cached copy,
// the server or the file that ships with the product. Every load ends with loadFinished(), even if there is
// no data. Subclasses define the configuration. GUI thread only.
class CORVANE_EXPORT KConfigModel : public QObject
{
    Q_OBJECT

public:
    enum Status : quint32 {
        ServerFailed = 0x1,
        CacheFailed = 0x10,
        LocalFileFailed = 0x100,
        Loading = 0x1000,
        NotCached = 0x10000, // the data is from the server and hasn't been cached yet
        Loaded = 0x100000,
        UpdatingOnly = 0x1000000,
    };

    ~KConfigModel() override;

    // Loads the data. If it has already been loaded, only emits the signals again.
    void loadData(LoadMode mode);
    // Loads the data again. The current data stays available until then.
    void reload(LoadMode mode);
    // Requests the data from the server even if it is available. Emits updateOnlyFinished() at the end.
    void updateOnly();

    QByteArray getData() const;
    QString getDataFilePath() const;
    bool isLoaded() const;
    bool isLoading() const;
    quint32 status() const;

Q_SIGNALS:
    // Emitted when the data is available or couldn't be loaded. Emitted again when the server has newer data.
    void loadFinished();
    // Emitted when the file with the data is available. Emitted again when newer data has been cached.
    void dataFilePathFinished();
    // Emitted after each response of the server.
    void updateOnlyFinished(bool ok);
    void updateCacheFinished(bool ok);

protected:
    enum class RequestMethod { Get = 1, Post = 2 };

    explicit KConfigModel(QObject* parent = nullptr);

    // Returns the configuration's name in usage events.
    virtual QString type() = 0;
    virtual QString localFilePath() = 0;
    virtual QString cacheFilePath() = 0;
    virtual ServerParam serverParam() = 0;
    virtual int cacheValidityMinute() = 0;
    // Returns the data in a server's response, or an empty array if there is none.
    virtual QByteArray extractDataFromServerData(const QByteArray& body);
    // Creates the task that reads the cached copy. The application's scheduler runs and deletes it.
    virtual KGetCacheTask* createGetCacheTask();
    // Creates the task that writes the cached copy. The application's scheduler runs and deletes it.
    virtual KUpdateCacheTask* createUpdateCacheTask(bool flag);
    // Checks whether the server has newer data, then calls onCheckHasUpdateFinished(), which may happen
    // later.
    virtual void checkHasUpdateOnServer();
    // Called before each loadFinished().
    virtual void processData();
    virtual bool isWriteCacheImmediately();

    void setRequestMethod(RequestMethod method);
    // Returns whether the current data is from a cached copy that hadn't expired.
    bool wasCacheValid() const;
    // Must be called by checkHasUpdateOnServer(). If hasUpdate is false and `force` is true, the current data
    // is cached again.
    void onCheckHasUpdateFinished(bool hasUpdate, bool force);

protected Q_SLOTS:
    void onServerDataFinished(const QByteArray& body, const ServerErrorInfo& error);
    void onCacheDataFinished(const QByteArray& data, CacheDataStatus status);
    void onUpdateCacheFinished(bool ok);

private:
    enum class Step;
    static Step stepAfterFailure(quint32 status, LoadMode mode);

    void start(LoadMode mode);
    bool finish();
    bool finishEmpty();
    void handleFailure();
    void readCache();
    void askServer();
    bool readLocalFile();
    void updateCache(bool flag);
    void log(const QString& text);

    struct Private;
    const std::unique_ptr<Private> d;
};
