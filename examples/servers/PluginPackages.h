#pragma once

#include <QByteArray>
#include <QMap>
#include <QString>

#include <atomic>
#include <memory>

// Makes what is published of a plug-in: signed packages, whole or as patches from an older version, and
// signed lists of libraries.
namespace servers {

// Counts what was published since the servers have started, from 1. Lists and the channel go by the same.
using Publication = std::shared_ptr<std::atomic<int>>;

// Content by path in the plug-in's folder. Paths are ASCII, with "/".
using PluginFiles = QMap<QString, QByteArray>;

// The maker's keys. They are made when they are first needed and stay with the user's servers, so everybody
// who signs with an object of this class signs as the same maker.
class PluginSigner
{
public:
    PluginSigner();
    ~PluginSigner();

    // The public keys as the product file names them, in [Signatures] as PackageKey and FileKey.
    QString packageKey() const;
    QString fileKey() const;

    // With the signature at the end: of packages and libraries, and of small files such as "md5.ini".
    QByteArray signedPackage(const QByteArray& data) const;
    QByteArray signedFile(const QByteArray& data) const;

private:
    struct Private;
    const std::unique_ptr<Private> d;
};

// A 7z archive without a signature. This and all below are empty when something can't be packed.
QByteArray packedFiles(const PluginFiles& files);

QByteArray wholePackage(const PluginFiles& files, const PluginSigner& signer);
QByteArray patchPackage(const PluginFiles& oldFiles, const PluginFiles& newFiles, const PluginSigner& signer);

// The list "md5.ini" that vouches for these libraries in their folder.
QByteArray libraryList(const PluginFiles& libraries, const PluginSigner& signer);

// The skin that the server offers as a plug-in: the light one in plum.
constexpr char SampleSkin[] = "2026plum";

// The plug-in whose packages come from addresses that the service names. It has one version.
constexpr char DynamicPlugin[] = "almanac";

// What the server publishes under any name and version: a text that names both, and a megabyte of which each
// version changes a little. The skin's plug-in and those of apps have their files, too.
PluginFiles samplePlugin(const QString& name, const QString& version);

} // namespace servers
