#pragma once

#include <QByteArray>
#include <QMap>
#include <QString>

#include <atomic>
#include <memory>
#include <vector>

namespace servers {

// The number of publications since the servers were started, from 1. Shared by the plug-in lists and the
// channel.
using Publication = std::shared_ptr<std::atomic<int>>;

// The files of a plug-in, keyed by their paths in the plug-in's folder. Paths are ASCII and contain "/".
using PluginFiles = QMap<QString, QByteArray>;

// Signs packages and libraries. The keys are created when they are first needed and stored with the user's
// test servers, so all objects of this class sign with the same keys.
class PluginSigner
{
public:
    PluginSigner();
    ~PluginSigner();

    // Returns the public key for packages, which is "PackageKey" in the group [Signatures] of the product
    // file.
    QString packageKey() const;
    QString fileKey() const;

    // Returns the package or library with its signature at the end.
    QByteArray signedPackage(const QByteArray& data) const;
    QByteArray signedFile(const QByteArray& data) const;

private:
    struct Private;
    const std::unique_ptr<Private> d;
};

// Returns a 7z archive without a signature, or an empty array if that fails.
QByteArray packedFiles(const PluginFiles& files);

QByteArray wholePackage(const PluginFiles& files, const PluginSigner& signer);
QByteArray patchPackage(const PluginFiles& oldFiles, const PluginFiles& newFiles, const PluginSigner& signer);

// Returns the list "md5.ini" with the signed digests of these libraries, or an empty array if that fails.
QByteArray libraryList(const PluginFiles& libraries, const PluginSigner& signer);

// The skin that the server offers as a plug-in: the light skin in plum.
constexpr char SampleSkin[] = "2026plum";

// A plug-in with one version, whose package has an address that the service provides.
constexpr char DynamicPlugin[] = "almanac";

// A plug-in of the user's own, which the servers publish beside the samples.
struct OwnPlugin
{
    QString library; // the path of the file, such as "build/libtasktools.so"
    QString program; // for which it is published

    QString name() const;
    // Returns a version that is higher for each newer build of the library.
    QString version() const;
};

// Returns the plug-ins that the servers publish beside the samples. Change it only before the servers are
// started.
std::vector<OwnPlugin>& ownPlugins();

// Returns the files of a plug-in, which the server publishes under any name and version: a text that contains
// both, and a megabyte that differs a little in each version. The skin, the sample apps and the user's own
// plug-ins have their own files, too.
PluginFiles samplePlugin(const QString& name, const QString& version);

} // namespace servers
