#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QString>

// Creates and verifies signatures at the end of files and data. The maker's public keys are in the product
// file and are used for anything that is run. Settings are signed with a key pair that was created for the
// user on this machine. Signatures by one key are never valid for the other.
class CORVANE_EXPORT KSignature
{
public:
    // The length of the signatures of packages and their content, in bytes.
    static constexpr int PackageLength = 512;
    // The length of the signatures of small files, such as settings and "md5.ini", in bytes.
    static constexpr int FileLength = 128;

    // Returns the maker's public key for signatures of PackageLength. If the product has no key, no signature
    // is valid.
    static QString packageKey();
    // Returns the maker's public key for signatures of FileLength. If the product has no key, no signature is
    // valid.
    static QString fileKey();

    // Returns whether `data` ends with a valid signature by publicKey or by the substitute key in the product
    // file.
    static bool verify(const QByteArray& data, const QString& publicKey, int signatureLength);
    static bool verifyFile(const QString& path, const QString& publicKey, int signatureLength);

    // Appends a signature to `data`. On failure, returns false and leaves `data` unchanged.
    static bool sign(QByteArray& data, const QString& privateKey);
    // Appends a signature to the file. On failure, returns false and leaves the file unchanged.
    static bool signFile(const QString& path, const QString& privateKey);

    // Generates a key pair for signatures of PackageLength.
    static bool genKey(QString& publicKey, QString& privateKey);

    // Returns the digest in lower-case hexadecimal, or an empty string if the file is empty or can't be read.
    // Check for an empty string before you compare digests.
    static QString getFileMd5(const QString& path);

    // Returns the object with this machine's key pair for settings, which is generated on first use.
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
