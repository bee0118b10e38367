#include "plugins/channel/KPluginChannelDataCache.h"

#include "plugins/channel/CacheFile.h"
#include "plugins/channel/KPluginChannelError.h"
#include "plugins/channel/KPluginChannelIdsCache.h"

#include <QDir>
#include <QtEndian>

#include <algorithm>

namespace {

using Step = KPluginChannelError::Step;

// The size of the record before the digest and the data: the mode in one byte, then four numbers of four
// bytes each, which are the version and the lengths of the digest, an unused part and the data.
constexpr int HeaderSize = 17;

enum Problem {
    NoProblem = 0,
    HeaderIsCut = 1,
    SizeIsWrong = 2,
    HasNoVersion = 3,
    ModeIsUnknown = 4,
    HasNoDigest = 5,
    HasNoData = 6,
    DigestIsWrong = 7,
};

quint32 numberAt(const QByteArray& record, int position)
{
    return qFromLittleEndian<quint32>(record.constData() + position);
}

void append(QByteArray& record, quint32 number)
{
    char bytes[4];
    qToLittleEndian(number, bytes);
    record.append(bytes, sizeof bytes);
}

Problem read(const QByteArray& record, qint64 version, KPluginChannelPublicData& data)
{
    if (record.size() < HeaderSize)
        return HeaderIsCut;
    const quint64 digestSize = numberAt(record, 5);
    const quint64 dataSize = numberAt(record, 13);
    if (quint64(record.size()) != HeaderSize + digestSize + numberAt(record, 9) + dataSize)
        return SizeIsWrong;
    if (digestSize == 0)
        return HasNoDigest;
    if (dataSize == 0)
        return HasNoData;
    data.mode = record[0];
    // The record contains only the low half of the version, and the file's own header all of it.
    const quint32 lowVersion = numberAt(record, 1);
    data.version = lowVersion == quint32(version) ? version : lowVersion;
    data.data = record.mid(HeaderSize + int(digestSize), int(dataSize));
    if (data.version == 0)
        return HasNoVersion;
    if (data.md5() != QString::fromUtf8(record.mid(HeaderSize, int(digestSize))))
        return DigestIsWrong;
    const bool isKnown =
        data.mode == KPluginChannelPublicData::Json || data.mode == KPluginChannelPublicData::Protobuf;
    return isKnown ? NoProblem : ModeIsUnknown;
}

} // namespace

QString KPluginChannelDataCache::filePath(qint64 version) const
{
    return QString("%1/%2/data").arg(m_root, QString::number(version));
}

KPluginChannelPublicData KPluginChannelDataCache::load(qint64 version, KPluginChannelError& error) const
{
    if (version < 1)
        return {};
    error.setStep(Step::ReadData);
    const QByteArray record = kpluginchannel::readCacheFile(filePath(version), version, error);
    if (error.hasError() || record.isEmpty())
        return {};
    error.setStep(Step::ResolveData);
    KPluginChannelPublicData data;
    const Problem problem = read(record, version, data);
    if (problem == NoProblem)
        return data;
    const bool isCut = problem == HeaderIsCut || problem == SizeIsWrong;
    error.setError(KPluginChannelError::Error::FileError, problem,
                   isCut ? QString::number(record.size()) : QString());
    return {};
}

bool KPluginChannelDataCache::save(const KPluginChannelPublicData& data, KPluginChannelError& error) const
{
    const QByteArray digest = data.md5().toUtf8();
    QByteArray record(1, char(data.mode));
    append(record, quint32(data.version));
    append(record, quint32(digest.size()));
    append(record, 0);
    append(record, quint32(data.data.size()));
    error.setStep(Step::WriteData);
    return kpluginchannel::writeCacheFile(filePath(data.version), record + digest + data.data, data.version,
                                          error);
}

namespace kpluginchannel {

QList<qint64> versionFolders(const QString& root)
{
    QList<qint64> versions;
    for (const QString& name : QDir(root).entryList(QDir::Dirs | QDir::NoDotAndDotDot)) {
        const qint64 version = name.toLongLong();
        if (version > 0 && QString::number(version) == name)
            versions << version;
    }
    std::sort(versions.begin(), versions.end(), std::greater<>());
    return versions;
}

bool isSound(const QString& root, qint64 version)
{
    return isValidCacheFile(KPluginChannelDataCache(root).filePath(version), version);
}

CachedVersions findCachedVersions(const QString& root)
{
    CachedVersions versions;
    for (qint64 version : versionFolders(root)) {
        if (!isSound(root, version))
            continue;
        if (versions.newest == 0)
            versions.newest = version;
        if (isValidCacheFile(KPluginChannelIdsCache(root).filePath(version), version)) {
            versions.usable = version;
            break;
        }
    }
    return versions;
}

} // namespace kpluginchannel
