// The steps of a request cycle that download new published data.

#include "plugins/channel/KPluginChannelRequester.h"

#include "platform/AddressForLog.h"
#include "platform/download/HttpRequest.h"
#include "plugins/channel/KPluginChannelRunnerHandler.h"
#include "plugins/channel/PayloadCodecs.h"
#include "runtime/patching/BsPatch.h"

#include <QCryptographicHash>

namespace {

using Error = KPluginChannelError::Error;

QString digestOf(const QByteArray& data)
{
    return QCryptographicHash::hash(data, QCryptographicHash::Md5).toHex();
}

bool isSame(const QString& digest, const QString& other)
{
    return digest.compare(other, Qt::CaseInsensitive) == 0;
}

// Returns the address of the same file on another server.
QString replaceUrlDomain(const QString& address, const QString& domain)
{
    QUrl url(address);
    const QUrl server(domain);
    url.setScheme(server.scheme());
    url.setHost(server.host(QUrl::FullyDecoded));
    return url.url();
}

QString etagOf(const platform::HttpAnswer& answer)
{
    return QString::fromLatin1(answer.header("Etag")).remove(' ').remove('"').remove("\r\n");
}

} // namespace

void KPluginChannelRequester::startDownload(KPluginChannelRequesterDetail::DownloadMode mode)
{
    m_detail.downloadMode = mode;
    m_status = m_detail.isDiffMode() ? Status::DiffDownload : Status::Download;
    const QUrl url(m_detail.isDiffMode() ? m_detail.diffCdnUrl : m_detail.fullCdnUrl);
    m_downloadDomains.reset();
    m_downloadDomains.setMainUrl(url.host(QUrl::FullyDecoded));
    m_downloadDomains.go();
}

void KPluginChannelRequester::download(const QString& prefix)
{
    QString& address = m_detail.isDiffMode() ? m_detail.diffCdnUrl : m_detail.fullCdnUrl;
    address = replaceUrlDomain(address, prefix);
    m_log.logInfo(__func__, "downloadUrl: " + platform::addressForLog(address));
    noteDomain(m_downloadDomains);
    m_isDataInvalid = false;
    send({QUrl(address)});
}

void KPluginChannelRequester::onDownload(const platform::HttpAnswer& answer)
{
    m_detail.downloadTime = m_time.elapsed();
    m_detail.etagNetworkMd5 = etagOf(answer);
    m_detail.actualNetworkMd5 = digestOf(answer.body);
    KPluginChannelError error = newError();
    if (m_detail.etagNetworkMd5.isEmpty()) {
        error.setError(Error::ServerError, 0, "Etag is missing");
        return onError(error);
    }
    if (!isSame(m_detail.etagNetworkMd5, m_detail.actualNetworkMd5)) {
        error.setError(Error::NetworkError, 0, "data interrupted");
        return onError(error);
    }
    const QByteArray data = parseDownloadConfigData(answer.body, error);
    m_isDataInvalid = error.hasError();
    if (m_isDataInvalid)
        return onError(error);
    m_publicData.data = data;
    reportDetail(error);
    m_handler->onPublicDataFinished(m_publicData);
}

QByteArray KPluginChannelRequester::parseDownloadConfigData(const QByteArray& body,
                                                            KPluginChannelError& error)
{
    const QByteArray plain = kpluginchannel::aesCbcDecrypt(m_settings->aesKey(), m_settings->aesIv(), body);
    if (plain.isEmpty()) {
        error.setError(Error::DecryptError, 0, "decryption error occurred");
        return {};
    }
    QByteArray data;
    if (m_detail.isDiffMode())
        data = buildNewDataByDiff(plain, error);
    else if (!kpluginchannel::zlibUncompress(plain, data))
        error.setError(Error::CompressionError, 0, "CompressionError");
    if (error.hasError())
        return {};
    m_detail.newDataMd5 = digestOf(data);
    if (!isSame(m_detail.newDataMd5, m_detail.fullCdnMd5)) {
        m_log.logWarning(__func__, QString("the data's digest is %1, but the server has announced %2")
                                       .arg(m_detail.newDataMd5, m_detail.fullCdnMd5));
        error.setError(Error::Md5NotMatch, 0, "md5 not match");
    }
    return data;
}

QByteArray KPluginChannelRequester::buildNewDataByDiff(const QByteArray& patch, KPluginChannelError& error)
{
    m_time.start();
    m_detail.diffDataMd5 = digestOf(patch);
    QByteArray data;
    if (!isSame(m_detail.diffDataMd5, m_detail.diffCdnMd5)) {
        m_log.logWarning(__func__, QString("the patch's digest is %1, but the server has announced %2")
                                       .arg(m_detail.diffDataMd5, m_detail.diffCdnMd5));
        error.setError(Error::DiffMd5NotMatch, 0, "diff md5 not match");
    } else if (int code = -1;
               !patching::bspatchString(m_cached.data, patch, data, &code, kpluginchannel::LargestData)) {
        m_log.logWarning(__func__, QString("fail to apply diff, errorCode: %1").arg(code));
        error.setError(Error::DiffApplyError);
    } else if (data.isEmpty()) {
        error.setError(Error::DiffApplyError, 3);
    } else {
        m_detail.diffApplyResult = code;
    }
    m_detail.diffTime = m_time.elapsed();
    return data;
}

// If the data is missing or invalid, it is so on all servers. Then only the complete data can replace a
// patch.
void KPluginChannelRequester::onDownloadError(const KPluginChannelError& error, qint64 interval)
{
    if (m_isNotFound)
        m_downloadDomains.skipToNextDomain();
    if (m_isDataInvalid)
        m_downloadDomains.setToUnusable();
    if (m_downloadDomains.isUsable())
        return m_downloadDomains.go();
    if (!m_detail.isDiffMode() || !m_detail.isFullCdnSatisfied())
        return endRequest(error, interval);
    m_log.logInfo(__func__, "diffDownloadMode fail, continue to try to fullDownloadMode");
    m_detail.fullCdnDownloadReason = kpluginchannel::nameOf(error.error());
    startDownload(KPluginChannelRequesterDetail::modeFullCdn);
}
