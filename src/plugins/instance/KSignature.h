#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QString>

// Signatures at the end of files and data: who made them, and that nobody has changed them since. The maker's
// keys stand in the product file and vouch for what is run; settings are signed with a pair that this machine
// made for the user. Neither counts for the other.
class CORVANE_EXPORT KSignature
{
public:
    // The length of a signature: of packages and what is in them, and of small files such as settings and
    // "md5.ini".
    static constexpr int PackageLength = 512;
    static constexpr int FileLength = 128;

    // The maker's public keys for signatures of these lengths. While the product has none, nothing passes as
    // the maker's.
    static QString packageKey();
    static QString fileKey();

    // Whether the data ends in a signature of its beginning by this key or by the one that the product names
    // to stand in for it.
    static bool verify(const QByteArray& data, const QString& publicKey, int signatureLength);
    static bool verifyFile(const QString& path, const QString& publicKey, int signatureLength);

    // Appends a signature. On failure data and file stay as they were.
    static bool sign(QByteArray& data, const QString& privateKey);
    static bool signFile(const QString& path, const QString& privateKey);

    // A new pair for signatures of packages, the public key first.
    static bool genKey(QString& publicKey, QString& privateKey);

    // In lower-case hexadecimal; empty for a file that is empty or can't be read, which therefore never
    // counts as equal to anything.
    static QString getFileMd5(const QString& path);

    // Holds the pair of this machine for settings, which is made on first use.
    static KSignature* instance();

    bool verify(const QByteArray& data) const;
    bool verifyFile(const QString& path) const;
    bool sign(QByteArray& data) const;
    bool signFile(const QString& path) const;

private:
    KSignature();

    QString m_publicKey;
    QString m_privateKey;
};
