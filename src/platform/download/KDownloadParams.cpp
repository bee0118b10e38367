#include "platform/download/KDownloadParams.h"

#include "platform/download/HttpRules.h"

#include <algorithm>

KDownloadParams& KDownloadParams::setUrl(const QString& url)
{
    m_url = url;
    return *this;
}

KDownloadParams& KDownloadParams::setSavePath(const QString& path)
{
    m_savePath = path;
    return *this;
}

KDownloadParams& KDownloadParams::setOperation(Operation operation)
{
    m_operation = operation;
    return *this;
}

KDownloadParams& KDownloadParams::setPriority(Priority priority)
{
    m_priority = priority;
    return *this;
}

KDownloadParams& KDownloadParams::setUploadFilePath(const QString& path)
{
    m_uploadFilePath = path;
    return *this;
}

KDownloadParams& KDownloadParams::setUploadData(const QByteArray& data)
{
    m_uploadData = data;
    return *this;
}

KDownloadParams& KDownloadParams::setHeader(const QString& name, const QString& value)
{
    const QByteArray key = name.toUtf8();
    if (!http::isToken(key))
        return *this;
    const QByteArray text = http::headerValue(value.toUtf8());

    const auto isSame = [&](const auto& header) {
        return header.first.compare(key, Qt::CaseInsensitive) == 0;
    };
    const auto found = std::find_if(m_headers.begin(), m_headers.end(), isSame);
    if (found == m_headers.end())
        m_headers.append({key, text});
    else
        found->second = text;
    return *this;
}

KDownloadParams& KDownloadParams::setCookie(const QString& cookie)
{
    return setHeader("Cookie", cookie);
}

KDownloadParams& KDownloadParams::setEnableVerifyCert(bool isEnabled)
{
    m_isCertificateVerified = isEnabled;
    return *this;
}

KDownloadParams& KDownloadParams::setEnableRetry(bool isEnabled)
{
    m_isRetryEnabled = isEnabled;
    return *this;
}

KDownloadParams& KDownloadParams::setLargestSize(qint64 bytes)
{
    m_largestSize = bytes;
    return *this;
}
