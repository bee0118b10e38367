#include "platform/download/KDownloadParams.h"

#include <algorithm>
#include <cstring>

namespace {

bool isPartOfName(char letter)
{
    return (letter >= '0' && letter <= '9') || (letter >= 'a' && letter <= 'z') ||
           (letter >= 'A' && letter <= 'Z') || std::strchr("!#$%&'*+-.^_`|~", letter);
}

} // namespace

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
    if (key.isEmpty() || !std::all_of(key.begin(), key.end(), isPartOfName))
        return *this;
    // A line break would begin a header that nobody has set.
    QByteArray text = value.toUtf8();
    std::replace_if(
        text.begin(), text.end(), [](char letter) { return letter == '\r' || letter == '\n' || !letter; },
        ' ');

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
