#include "AccountPassword.h"

#include "platform/LibraryFunction.h"

#include <QRandomGenerator>
#include <QStringList>

#include <openssl/crypto.h>
#include <openssl/evp.h>

namespace {

// Loaded when a password is used first, because every program of the suite loads this add-on when it starts.
constexpr char Library[] = "libcrypto.so." QT_STRINGIFY(OPENSSL_SHLIB_VERSION);
LibraryFunction<decltype(::EVP_PBE_scrypt)> scrypt(Library, "EVP_PBE_scrypt");
LibraryFunction<decltype(::CRYPTO_memcmp)> compareInConstantTime(Library, "CRYPTO_memcmp");

constexpr int SaltSize = 16;
constexpr int HashSize = 32;
constexpr int Rounds = 1 << 15;
constexpr int BlockSize = 8;
constexpr int Lanes = 1;
constexpr int MostRounds = 1 << 20;
constexpr quint64 MostMemory = quint64(2) * 128 * BlockSize * MostRounds;

QByteArray compute(const QString& password, const QByteArray& salt, int rounds)
{
    const QByteArray text = password.normalized(QString::NormalizationForm_C).toUtf8();
    QByteArray hash(HashSize, 0);
    const int isDone =
        scrypt(text.constData(), std::size_t(text.size()), reinterpret_cast<const uchar*>(salt.constData()),
               std::size_t(salt.size()), quint64(rounds), BlockSize, Lanes, MostMemory,
               reinterpret_cast<uchar*>(hash.data()), std::size_t(hash.size()));
    return isDone == 1 ? hash : QByteArray();
}

} // namespace

QString hashOfPassword(const QString& password)
{
    QByteArray salt(SaltSize, 0);
    QRandomGenerator::system()->generate(salt.begin(), salt.end());
    const QByteArray hash = compute(password, salt, Rounds);
    if (hash.isEmpty())
        return {};
    return QString("scrypt:%1:%2:%3")
        .arg(Rounds)
        .arg(QString::fromLatin1(salt.toBase64()), QString::fromLatin1(hash.toBase64()));
}

bool isPassword(const QString& password, const QString& hash)
{
    const QStringList parts = hash.split(':');
    if (parts.size() != 4 || parts[0] != "scrypt" || parts[1].toInt() > MostRounds)
        return false;
    const QByteArray expected = QByteArray::fromBase64(parts[3].toLatin1());
    const QByteArray computed =
        compute(password, QByteArray::fromBase64(parts[2].toLatin1()), parts[1].toInt());
    return !computed.isEmpty() && computed.size() == expected.size() &&
           compareInConstantTime(computed.constData(), expected.constData(), std::size_t(computed.size())) ==
               0;
}
