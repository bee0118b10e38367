#include "plugins/instance/KSignature.h"

#include "platform/Settings.h"
#include "platform/WholeFile.h"
#include "platform/krt/KProcessLock.h"
#include "platform/krt/kcodec.h"
#include "platform/krt/product.h"

#include <QBuffer>
#include <QCryptographicHash>
#include <QFile>

#include <algorithm>
#include <memory>

namespace {

constexpr qint64 BlockSize = 1024 * 1024;

QString productKey(const char* name)
{
    return krt::product::value("Signatures", name).toString();
}

QString fallbackKey(int signatureLength)
{
    return productKey(signatureLength == KSignature::FileLength ? "FileFallbackKey" : "PackageFallbackKey");
}

struct SignedContent
{
    std::string digest;
    std::string signature;
};

// Reads the data and its signature. Returns false if the device contains less than a signature or can't be
// read completely.
bool read(QIODevice& device, int signatureLength, SignedContent& content)
{
    qint64 left = device.size() - signatureLength;
    if (signatureLength <= 0 || left < 0)
        return false;
    QCryptographicHash digest(QCryptographicHash::Md5);
    while (left > 0) {
        const QByteArray block = device.read(qMin(left, BlockSize));
        if (block.isEmpty())
            return false;
        digest.addData(block);
        left -= block.size();
    }
    content = {digest.result().toHex().toStdString(), device.readAll().toStdString()};
    return content.signature.size() == std::size_t(signatureLength);
}

bool verifyDevice(QIODevice& device, const QStringList& publicKeys, int signatureLength)
{
    SignedContent content;
    if (!device.open(QIODevice::ReadOnly) || !read(device, signatureLength, content))
        return false;
    return std::any_of(publicKeys.begin(), publicKeys.end(), [&content](const QString& key) {
        return !key.isEmpty() &&
               krt::kcodec::KRSAVerifyFile(key.toStdString(), content.digest, content.signature);
    });
}

bool verifyData(const QByteArray& data, const QStringList& publicKeys, int signatureLength)
{
    QBuffer buffer;
    buffer.setData(data);
    return verifyDevice(buffer, publicKeys, signatureLength);
}

} // namespace

QString KSignature::packageKey()
{
    return productKey("PackageKey");
}

QString KSignature::fileKey()
{
    return productKey("FileKey");
}

bool KSignature::verify(const QByteArray& data, const QString& publicKey, int signatureLength)
{
    return verifyData(data, {publicKey, fallbackKey(signatureLength)}, signatureLength);
}

bool KSignature::verifyFile(const QString& path, const QString& publicKey, int signatureLength)
{
    QFile file(path);
    return verifyDevice(file, {publicKey, fallbackKey(signatureLength)}, signatureLength);
}

bool KSignature::sign(QByteArray& data, const QString& privateKey)
{
    const QByteArray digest = QCryptographicHash::hash(data, QCryptographicHash::Md5).toHex();
    std::string signature;
    if (!krt::kcodec::KRSASignFile(privateKey.toStdString(), digest.toStdString(), signature))
        return false;
    data.append(signature.data(), int(signature.size()));
    return true;
}

bool KSignature::signFile(const QString& path, const QString& privateKey)
{
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly))
        return false;
    QByteArray data = file.readAll();
    return file.error() == QFile::NoError && data.size() == file.size() && sign(data, privateKey) &&
           platform::writeWholeFile(path, data);
}

bool KSignature::genKey(QString& publicKey, QString& privateKey)
{
    std::string newPublicKey;
    std::string newPrivateKey;
    if (!krt::kcodec::KRSAGenerateRSAKey(newPublicKey, newPrivateKey))
        return false;
    publicKey = QString::fromStdString(newPublicKey);
    privateKey = QString::fromStdString(newPrivateKey);
    return true;
}

QString KSignature::getFileMd5(const QString& path)
{
    QFile file(path);
    QCryptographicHash digest(QCryptographicHash::Md5);
    if (!file.open(QIODevice::ReadOnly) || file.size() == 0 || !digest.addData(&file))
        return QString();
    return QString::fromLatin1(digest.result().toHex());
}

KSignature* KSignature::instance()
{
    static KSignature signature;
    return &signature;
}

KSignature::KSignature()
{
    // Programs that start for the first time at the same moment must use the same key pair.
    const std::unique_ptr<IKProcessLockInstance> lock(_XCreateKProcessLockInstance("settings signature"));
    lock->lock();
    // The key pair has a separate settings file, because pages and plug-ins can read some of the suite's
    // settings.
    platform::Settings settings(QSettings::UserScope, "SignatureKeys");
    const QString name = "settings";
    QStringList pair = settings.value(name).toStringList();
    std::string publicKey;
    std::string privateKey;
    if (pair.size() != 2 && krt::kcodec::generateShortKey(publicKey, privateKey)) {
        settings.setValue(name,
                          QStringList{QString::fromStdString(publicKey), QString::fromStdString(privateKey)});
        // A key pair that couldn't be stored would create files that can't be verified later, so it isn't
        // used.
        pair = settings.value(name).toStringList();
    }
    if (pair.size() == 2) {
        m_publicKey = pair[0];
        m_privateKey = pair[1];
    }
}

bool KSignature::verify(const QByteArray& data) const
{
    return verifyData(data, {m_publicKey}, FileLength);
}

bool KSignature::verifyFile(const QString& path) const
{
    QFile file(path);
    return verifyDevice(file, {m_publicKey}, FileLength);
}

bool KSignature::sign(QByteArray& data) const
{
    return !m_privateKey.isEmpty() && sign(data, m_privateKey);
}

bool KSignature::signFile(const QString& path) const
{
    return !m_privateKey.isEmpty() && signFile(path, m_privateKey);
}
