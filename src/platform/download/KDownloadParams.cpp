/*
 * Collects the settings of a transfer through setters that return the object itself, so that calls
 * can be chained. Values are stored as given, except for headers, which are filtered first.
 */
#include "platform/download/KDownloadParams.h"

#include "platform/download/HttpRules.h"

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
    // A name that isn't a token, such as an empty one or "My Header" with its space, leaves the
    // list unchanged. Valid names are appended even if they are there already, so the order of the
    // list matters.
    const QByteArray key = name.toUtf8();
    // The request uses the last value for each name.
    if (http::isToken(key))
        m_headers.append({key, http::headerValue(value.toUtf8())});
    return *this;
}

KDownloadParams& KDownloadParams::setCookie(const QString& cookie)
{
    // Takes the same path as other headers, so line breaks in the cookie become spaces.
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
