#include "servers/PluginPackages.h"

#include "servers/AppIcons.h"
#include "servers/PemFiles.h"
#include "servers/Servers.h"
#include "updates/UpdateMaker.h"

#include <QCoreApplication>
#include <QCryptographicHash>
#include <QDir>
#include <QDirIterator>
#include <QRandomGenerator>
#include <QTemporaryDir>

#include <archive.h>
#include <archive_entry.h>
#include <openssl/rsa.h>
#include <openssl/x509.h>

namespace servers {

namespace {

Key keyIn(const QString& fileName, const std::function<EVP_PKEY*()>& make)
{
    const QString path = Servers::usualFolder() + '/' + fileName;
    Key key = readKey(path);
    if (!key) {
        key.reset(make());
        writeKey(path, key.get());
    }
    return key;
}

QString publicText(const Key& key)
{
    unsigned char* der = nullptr;
    const int size = i2d_PUBKEY(key.get(), &der);
    const QByteArray bytes(reinterpret_cast<const char*>(der), size);
    OPENSSL_free(der);
    return QString::fromLatin1(bytes.toBase64());
}

// Signs the digest of data, written in hexadecimal.
QByteArray signature(const QByteArray& data, const Key& key, const EVP_MD* algorithm)
{
    const QByteArray digest = QCryptographicHash::hash(data, QCryptographicHash::Md5).toHex();
    const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    QByteArray bytes(EVP_PKEY_size(key.get()), '\0');
    auto size = size_t(bytes.size());
    EVP_DigestSignInit(context.get(), nullptr, algorithm, nullptr, key.get());
    EVP_DigestSign(context.get(), reinterpret_cast<unsigned char*>(bytes.data()), &size,
                   reinterpret_cast<const unsigned char*>(digest.constData()), size_t(digest.size()));
    return bytes.left(int(size)).toHex();
}

bool writeFiles(const QString& folder, const PluginFiles& files)
{
    for (auto next = files.begin(); next != files.end(); ++next) {
        QFile file(folder + '/' + next.key());
        if (!QDir().mkpath(QFileInfo(file).path()) || !file.open(QFile::WriteOnly) ||
            file.write(next.value()) != next->size())
            return false;
    }
    return true;
}

PluginFiles filesIn(const QString& folder)
{
    PluginFiles files;
    for (QDirIterator entry(folder, QDir::Files | QDir::Hidden, QDirIterator::Subdirectories);
         entry.hasNext();) {
        const QString path = entry.next();
        files[QDir(folder).relativeFilePath(path)] = readFile(path);
    }
    return files;
}

// Returns the library of an app that is built with the servers, or of a plug-in of the user's own.
PluginFiles libraryFiles(const QString& plugin)
{
    const QString name = QString("lib%1.so").arg(plugin);
    for (const OwnPlugin& own : ownPlugins()) {
        if (own.name() == plugin)
            return {{name, readFile(own.library)}};
    }
    const QString libraries = QCoreApplication::applicationDirPath() + '/' + LIBRARIES;
    // The first folder is in the build tree, the second one in an installation.
    for (const char* folder : {"addons/samples/", "corvane/addons/samples/"}) {
        const QByteArray library = readFile(libraries + folder + name);
        if (!library.isEmpty())
            return {{name, library}};
    }
    return {};
}

PluginFiles skinFiles()
{
    PluginFiles files{{"skin.ini", "[common]\nstyle=NuvoStyle\nbaseSkin=2018white\npaletteOverride=1\n"}};
    // Each program reads a configuration file of its own name.
    for (const char* program : {"gallery", "pdf", "plix", "vek", "vekoffice", "vorn"})
        files[program + QString(".kuip")] = "<kuip/>\n";
    QByteArray colors;
    for (const auto& [name, value] : {std::pair("canvas", "#F6F3F8"),
                                      {"zq-color-background-base", "#F6F3F8"},
                                      {"accent", "#7B3FA8"},
                                      {"accent-hover", "#6A3394"},
                                      {"accent-down", "#532675"},
                                      {"accent-on", "#3B1A54"},
                                      {"accent-soft", "#EEDFF8"},
                                      {"accent-soft-hover", "#E0C7F2"},
                                      {"accent-text", "#6A2E96"},
                                      {"accent-mark", "#7B3FA8"},
                                      {"zq-color-public-hover", "#4A1F6B"}})
        colors += QString("<color name=\"%1\" value=\"%2\"/>\n").arg(name, value).toUtf8();
    files["palette.kuip"] =
        "<kuip><theme><style class=\"CommonThemePalette\">\n" + colors + "</style></theme></kuip>\n";
    return files;
}

} // namespace

struct PluginSigner::Private
{
    const Key package = keyIn("packages.pem", [] { return EVP_RSA_gen(2048); });
    const Key file = keyIn("lists.pem", [] { return EVP_PKEY_Q_keygen(nullptr, nullptr, "ED25519"); });
};

PluginSigner::PluginSigner()
    : d(std::make_unique<Private>())
{}

PluginSigner::~PluginSigner() = default;

QString PluginSigner::packageKey() const
{
    return publicText(d->package);
}

QString PluginSigner::fileKey() const
{
    return publicText(d->file);
}

QByteArray PluginSigner::signedPackage(const QByteArray& data) const
{
    return data + signature(data, d->package, EVP_sha256());
}

QByteArray PluginSigner::signedFile(const QByteArray& data) const
{
    return data + signature(data, d->file, nullptr);
}

QByteArray packedFiles(const PluginFiles& files)
{
    int room = 1 << 16;
    for (const QByteArray& content : files)
        room += content.size() + content.size() / 8 + 4096;
    QByteArray packed(room, '\0');
    size_t size = 0;
    archive* const writer = archive_write_new();
    archive_entry* const entry = archive_entry_new();
    bool isPacked = archive_write_set_format_7zip(writer) == ARCHIVE_OK &&
                    archive_write_set_format_option(writer, "7zip", "compression", "deflate") == ARCHIVE_OK &&
                    archive_write_open_memory(writer, packed.data(), size_t(room), &size) == ARCHIVE_OK;
    for (auto file = files.begin(); file != files.end() && isPacked; ++file) {
        archive_entry_clear(entry);
        archive_entry_set_pathname(entry, file.key().toLatin1());
        archive_entry_set_filetype(entry, AE_IFREG);
        archive_entry_set_perm(entry, 0644);
        archive_entry_set_size(entry, file->size());
        isPacked = archive_write_header(writer, entry) == ARCHIVE_OK &&
                   archive_write_data(writer, file->constData(), size_t(file->size())) == file->size();
    }
    archive_entry_free(entry);
    isPacked = archive_write_close(writer) == ARCHIVE_OK && isPacked;
    archive_write_free(writer);
    return isPacked ? packed.left(int(size)) : QByteArray();
}

QByteArray wholePackage(const PluginFiles& files, const PluginSigner& signer)
{
    const QByteArray packed = packedFiles(files);
    return packed.isEmpty() ? packed : signer.signedPackage(packed);
}

QByteArray patchPackage(const PluginFiles& oldFiles, const PluginFiles& newFiles, const PluginSigner& signer)
{
    const QTemporaryDir folder;
    const QString patches = folder.filePath("patches");
    if (!writeFiles(folder.filePath("old"), oldFiles) || !writeFiles(folder.filePath("new"), newFiles) ||
        !updates::makeUpdate(folder.filePath("old"), folder.filePath("new"), patches,
                             updates::makeEnsemblePatch))
        return {};
    return wholePackage(filesIn(patches), signer);
}

QByteArray libraryList(const PluginFiles& libraries, const PluginSigner& signer)
{
    QByteArray text = "[General]\n";
    for (auto library = libraries.begin(); library != libraries.end(); ++library)
        text += library.key().toUtf8() + '=' +
                QCryptographicHash::hash(library.value(), QCryptographicHash::Md5).toHex() + '\n';
    return signer.signedFile(text);
}

QString OwnPlugin::name() const
{
    return QFileInfo(library).completeBaseName().mid(int(qstrlen("lib")));
}

QString OwnPlugin::version() const
{
    return QString("1.0.0.%1").arg(QFileInfo(library).lastModified().toSecsSinceEpoch());
}

std::vector<OwnPlugin>& ownPlugins()
{
    static std::vector<OwnPlugin> all;
    return all;
}

PluginFiles samplePlugin(const QString& name, const QString& version)
{
    QByteArray data(1 << 20, '\0');
    QRandomGenerator(1).fillRange(reinterpret_cast<quint32*>(data.data()), data.size() / 4);
    const QByteArray text = (name + ' ' + version + '\n').toUtf8();
    data.replace(data.size() / 2, text.size(), text);
    const QByteArray abilities =
        QString("{\"plugin_name\":\"%1\",\"feature_list\":[\"show %1\"]}").arg(name).toUtf8();
    PluginFiles files = name == SampleSkin ? skinFiles() : libraryFiles(name);
    files["about.txt"] = text;
    const QByteArray icon = appIcon(name);
    if (!icon.isEmpty())
        files["icon.svg"] = icon;
    files["data/values.bin"] = data;
    files["plugin-provider.json"] = abilities;
    return files;
}

} // namespace servers
