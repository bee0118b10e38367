#include "services/domains/appconfig/ServerParam.h"

#include <QCryptographicHash>
#include <QDateTime>
#include <QLocale>
#include <QMessageAuthenticationCode>

namespace {

// Returns the digest's 16 bytes, read as if they were UTF-8, after the separator. They are converted
// together, because a byte order mark at the beginning would be removed.
QString digestField(const QByteArray& body)
{
    const QByteArray bytes = '&' + QCryptographicHash::hash(body, QCryptographicHash::Md5);
    return QString::fromUtf8(bytes.constData(), bytes.size());
}

QByteArray signature(const QString& text, const QString& key)
{
    return QMessageAuthenticationCode::hash(text.toLatin1(), key.toLatin1(), QCryptographicHash::Sha1)
        .toHex()
        .toBase64();
}

} // namespace

void ServerParam::addRawHeader(const QString& name, const QString& value)
{
    headers.insert(name, value);
}

void ServerParam::attachAuthCodeToHead(const QString& accessKeyId, const QString& secretKey,
                                       const QString& firstField, const QString& path,
                                       const QString& clientType, const QByteArray& body)
{
    const QString date =
        QLocale::c().toString(QDateTime::currentDateTimeUtc(), "ddd, dd MMM yyyy hh:mm:ss") + " GMT";
    QString text = firstField + '&' + path + '&' + date;
    if (!body.isEmpty())
        text += digestField(body);
    text += '&' + clientType;
    addRawHeader("Date", date);
    addRawHeader("Authorization", "VEK:" + accessKeyId + ':' + signature(text.toLower(), secretKey));
}
