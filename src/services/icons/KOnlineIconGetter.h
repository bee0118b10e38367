#pragma once

#include "net/INetworkManager.h"
#include "services/icons/IOnlineIconResLoader.h"

#include <QObject>
#include <QPointer>

class IOnlineIconDomain;
enum class PictureKind;

// Keeps the file of one online icon up to date: checks whether the server has a newer one, downloads it and
// calls the callbacks. Owned by the resource loader.
class KOnlineIconGetter : public QObject
{
    Q_OBJECT

public:
    // `domain` and `network` must exist longer than this object. If `network` is null, only a cached file can
    // be used.
    KOnlineIconGetter(const QString& cacheKey, const QUrl& url, const QString& cacheDir,
                      const IOnlineIconDomain& domain, INetworkManager* network);
    ~KOnlineIconGetter() override;

    // Calls `callback` with the result soon, and again with each later result, until `receiver` is deleted.
    void addCallback(QObject* receiver, const IOnlineIconResLoader::Callback& callback);
    // Returns whether the file can be used without asking the server.
    bool checkCacheValidate() const;

public Q_SLOTS:
    void onDownloadFinished(INetworkDownloadReply* reply);
    // Repeats the step that has failed. Call when the network is available again.
    void retry();

private:
    enum class Step { None, CheckHeader, Download };

    void tryLoad();
    void checkHeader();
    void onCheckHeaderFinished(const INetworkReply& reply);
    void download();
    void replaceFile(const NetworkHeaders& headers);
    void updateCacheInfo(const NetworkHeaders& headers, bool isNewFile);

    void succeed();
    void fail(Step step, IOnlineIconResult::ErrorType type, const QString& detail);
    void notifyResult(const IOnlineIconResult& result);

    bool hasFile() const;
    QString cachePath(PictureKind kind) const;
    QString temporaryPath() const;

    const QString m_cacheKey;
    const QUrl m_url; // stays the same when the service's address changes, like the key
    const QString m_cacheDir;
    const IOnlineIconDomain& m_domain;
    INetworkManager* const m_network;

    QList<QPair<QPointer<QObject>, IOnlineIconResLoader::Callback>> m_callbacks;
    bool m_isWaiting = false; // whether the next load is about to start
    bool m_isLoading = false;
    quint64 m_downloadId = 0;
    quint64 m_checkId = 0;
    QString m_temporaryPrefix;
    Step m_failedStep = Step::None;
    int m_retryCount = 0;
};
