#include "plugins/channel/CacheFile.h"

#include "platform/WholeFile.h"
#include "platform/krt/dirs.h"
#include "platform/krt/kcmc.h"
#include "plugins/channel/KPluginChannelError.h"
#include "plugins/channel/PayloadCodecs.h"

#include <QFile>
#include <QtEndian>

namespace kpluginchannel {

namespace {

constexpr char Magic[] = "kplugin";
constexpr int MagicSize = 7;
constexpr int HeaderSize = 25;
constexpr qint64 LargestFile = 32 * 1024 * 1024;

// The reason why a file can't be used. The numbers are used in reports.
enum Problem {
    NoProblem = 0,
    HeaderIsCut = 1,
    MagicIsWrong = 2,
    SizeIsWrong = 3,
    IsTooLarge = 5,
    HasNoContent = 6,
    CantWrite = 8,
    VersionIsWrong = 9,
};

struct Header
{
    qint64 size = 0;
    qint64 version = 0;
    bool isCompressed = false;
    bool isEncrypted = false;
};

QByteArray written(const Header& header)
{
    QByteArray bytes(HeaderSize, '\0');
    bytes.replace(0, MagicSize, Magic);
    qToLittleEndian(header.size, bytes.data() + MagicSize);
    qToLittleEndian(header.version, bytes.data() + MagicSize + 8);
    bytes[23] = char(header.isCompressed);
    bytes[24] = char(header.isEncrypted);
    return bytes;
}

Problem readHeader(QFile& file, Header& header, QString& text)
{
    const QByteArray bytes = file.read(HeaderSize);
    if (bytes.size() < HeaderSize) {
        text = QString::number(bytes.size());
        return HeaderIsCut;
    }
    if (!bytes.startsWith(Magic))
        return MagicIsWrong;
    header.size = qFromLittleEndian<qint64>(bytes.constData() + MagicSize);
    header.version = qFromLittleEndian<qint64>(bytes.constData() + MagicSize + 8);
    header.isCompressed = bytes[23] == 1;
    header.isEncrypted = bytes[24] == 1;
    text = QString::number(header.size);
    if (header.size != file.size()) {
        text += ':' + QString::number(file.size());
        return SizeIsWrong;
    }
    return header.size > LargestFile ? IsTooLarge : NoProblem;
}

// Returns the key for cache files. It only prevents casual changes, because it ships with the product.
QByteArray cipherValue(const char* name)
{
    return krt::kcmc::value("PluginChannelCacheCipher", name).toLatin1();
}

} // namespace

bool writeCacheFile(const QString& path, const QByteArray& data, qint64 version, KPluginChannelError& error)
{
    Header header;
    header.version = version;
    QByteArray content;
    header.isCompressed = zlibCompress(data, content);
    if (!header.isCompressed)
        content = data;
    const QByteArray encrypted = aesCbcEncrypt(cipherValue("Key"), cipherValue("Iv"), content);
    header.isEncrypted = !encrypted.isEmpty();
    if (header.isEncrypted)
        content = encrypted;
    header.size = HeaderSize + content.size();
    if (header.size > LargestFile) {
        error.setError(KPluginChannelError::Error::FileError, IsTooLarge, QString::number(header.size));
        return false;
    }
    QString reason = "the folder belongs to the installation";
    if (!krt::dirs::inBlackDownloadDir(path) &&
        platform::writePrivateFile(path, written(header) + content, &reason))
        return true;
    error.setError(KPluginChannelError::Error::FileError, CantWrite, reason);
    return false;
}

QByteArray readCacheFile(const QString& path, qint64 expectedVersion, KPluginChannelError& error)
{
    QFile file(path);
    if (!file.open(QFile::ReadOnly))
        return {};
    Header header;
    QString text;
    Problem problem = readHeader(file, header, text);
    if (problem == NoProblem && expectedVersion > 0 && header.version != expectedVersion) {
        problem = VersionIsWrong;
        text = QString("%1:%2").arg(expectedVersion).arg(header.version);
    } else if (problem == NoProblem && header.size == HeaderSize) {
        problem = HasNoContent;
        text.clear();
    }
    if (problem != NoProblem) {
        error.setError(KPluginChannelError::Error::FileError, problem, text);
        return {};
    }
    QByteArray content = file.readAll();
    if (header.isEncrypted)
        content = aesCbcDecrypt(cipherValue("Key"), cipherValue("Iv"), content);
    if (!header.isCompressed)
        return content;
    QByteArray data;
    zlibUncompress(content, data);
    return data;
}

bool isValidCacheFile(const QString& path, qint64 version)
{
    QFile file(path);
    Header header;
    QString text;
    return file.open(QFile::ReadOnly) && readHeader(file, header, text) == NoProblem &&
           header.version == version;
}

} // namespace kpluginchannel
