#include "web/engine/addresses/ImagePathToken.h"

#include "platform/krt/kcmc.h"
#include "runtime/ciphers/KAesEncrypt.h"
#include "services/telemetry/KDcInfoCDetail.h"

#include <QCryptographicHash>

namespace {

constexpr auto TokenForm = QByteArray::Base64UrlEncoding | QByteArray::OmitTrailingEquals;

struct Cipher
{
    QByteArray key;
    QByteArray start;
};

// Returns the cipher. One half of its key is the product's, the other half the machine's.
const Cipher& cipher()
{
    static const Cipher cipher = [] {
        const QByteArray text = krt::kcmc::value("ImagePathTokens", "Key").toUtf8();
        if (text.isEmpty())
            return Cipher();
        QByteArray key = QCryptographicHash::hash(text, QCryptographicHash::Sha256);
        const QByteArray machine = KDcInfoCDetail::getHdid3().left(16).toLatin1();
        key.replace(key.size() - machine.size(), machine.size(), machine);
        // The same file always gets the same token, so that pages find it in their cache.
        return Cipher{key, QCryptographicHash::hash("start" + text, QCryptographicHash::Sha256).left(16)};
    }();
    return cipher;
}

} // namespace

QString ImagePathToken::encode(const QString& path)
{
    QString text;
    if (cipher().key.isEmpty() ||
        !KAesEncrypt::aesEncryptCBCMode(cipher().key, cipher().start, path.toUtf8(), text))
        return {};
    return QString::fromLatin1(text.toUtf8().toBase64(TokenForm));
}

QString ImagePathToken::decode(const QString& token, Failure& failure)
{
    failure = NotDecoded;
    const QByteArray text = QByteArray::fromBase64(token.toUtf8(), QByteArray::Base64UrlEncoding);
    if (text.isEmpty())
        return {};
    QByteArray path;
    const bool isFine =
        !cipher().key.isEmpty() &&
        KAesEncrypt::aesDecryptCBCMode(cipher().key, cipher().start, QString::fromUtf8(text), path);
    failure = isFine && !path.isEmpty() ? None : NotDecrypted;
    return failure == None ? QString::fromUtf8(path) : QString();
}
