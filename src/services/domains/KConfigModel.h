#pragma once

#include "services/domains/CacheDataStruct.h"
#include "services/domains/ServerParam.h"

#include <QObject>

#include <memory>

class KGetCacheTask;
class KUpdateCacheTask;

// Where a configuration is looked for first, and what becomes of a kept copy that is too old.
enum class LoadMode {
    CacheFirst,   // an old copy counts once the server has nothing newer
    ServerFirst,  // an old copy counts when the server doesn't answer
    CacheAtOnce,  // an old copy counts until the server has answered
    CacheOrLocal, // any copy counts; the server is never asked
};

// One online configuration: its bytes and a file that holds them, from a kept copy, the server or the file
// that ships with the product. Whatever happens, a load ends with loadFinished(), at worst without data.
// Subclasses say which configuration it is. Lives on the GUI thread.
class CORVANE_EXPORT KConfigModel : public QObject
{
    Q_OBJECT

public:
    enum Status : quint32 {
        ServerFailed = 0x1,
        CacheFailed = 0x10,
        LocalFileFailed = 0x100,
        Loading = 0x1000,
        NotCached = 0x10000, // the data is the server's and hasn't been kept yet
        Loaded = 0x100000,
        UpdatingOnly = 0x1000000,
    };

    ~KConfigModel() override;

    // Loads it once; afterwards, the end of the load is announced again.
    void loadData(LoadMode mode);
    // The earlier data stays until there is other data.
    void reload(LoadMode mode);
    // Asks the server, whatever is there already; ends with updateOnlyFinished().
    void updateOnly();

    QByteArray getData() const;
    QString getDataFilePath() const;
    bool isLoaded() const;
    bool isLoading() const;
    quint32 status() const;

Q_SIGNALS:
    // Comes again when the server has newer data.
    void loadFinished();
    // Comes again when that has been kept.
    void dataFilePathFinished();
    // Follows every answer of the server.
    void updateOnlyFinished(bool ok);
    void updateCacheFinished(bool ok);

protected:
    enum class RequestMethod { Get = 1, Post = 2 };

    explicit KConfigModel(QObject* parent = nullptr);

    // What the usage events call it.
    virtual QString type() = 0;
    virtual QString localFilePath() = 0;
    virtual QString cacheFilePath() = 0;
    virtual ServerParam serverParam() = 0;
    virtual int cacheValidityMinute() = 0;
    // Empty when the answer has no data.
    virtual QByteArray extractDataFromServerData(const QByteArray& body);
    // Both are run by the application's scheduler, which deletes them.
    virtual KGetCacheTask* createGetCacheTask();
    virtual KUpdateCacheTask* createUpdateCacheTask(bool flag);
    // Finds out, now or later, whether it is worth asking for the data, and calls onCheckHasUpdateFinished().
    virtual void checkHasUpdateOnServer();
    // Called before each loadFinished().
    virtual void processData();
    virtual bool isWriteCacheImmediately();

    void setRequestMethod(RequestMethod method);
    // Whether the data of this load comes from a copy that was still good.
    bool wasCacheValid() const;
    // Without an update, force has the data at hand kept anew.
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
