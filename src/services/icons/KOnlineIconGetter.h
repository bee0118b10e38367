#pragma once

#include "net/INetworkManager.h"
#include "services/icons/IOnlineIconResLoader.h"

#include <QObject>
#include <QPointer>

class IOnlineIconDomain;
enum class PictureKind;

// Keeps the file of one online icon: asks the server whether there is a newer one, fetches it and tells those
// who wait. The resource loader owns it.
class KOnlineIconGetter : public QObject
{
    Q_OBJECT

public:
    // Domain and network outlive this object; without a network only a kept file is of use.
    KOnlineIconGetter(const QString& cacheKey, const QUrl& url, const QString& cacheDir,
                      const IOnlineIconDomain& domain, INetworkManager* network);
    ~KOnlineIconGetter() override;

    // The receiver hears of the file soon, and of every later outcome.
    void addCallback(QObject* receiver, const IOnlineIconResLoader::Callback& callback);
    // Whether the file can be used without asking the server.
    bool checkCacheValidate() const;

public Q_SLOTS:
    void onDownloadFinished(INetworkDownloadReply* reply);
    // Repeats what has failed. Call when the network is available again.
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
    const QUrl m_url; // stays the same when the service moves, as the key does
    const QString m_cacheDir;
    const IOnlineIconDomain& m_domain;
    INetworkManager* const m_network;

    QList<QPair<QPointer<QObject>, IOnlineIconResLoader::Callback>> m_callbacks;
    bool m_isWaiting = false; // to begin with the next load
    bool m_isLoading = false;
    quint64 m_downloadId = 0;
    quint64 m_checkId = 0;
    QString m_temporaryPrefix;
    Step m_failedStep = Step::None;
    int m_retryCount = 0;
};
