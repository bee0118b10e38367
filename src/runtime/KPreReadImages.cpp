#include "runtime/KPreReadImages.h"

#include "platform/ReadAhead.h"
#include "platform/krt/dirs.h"
#include "platform/krt/krt.h"
#include "platform/krt/settings.h"
#include "runtime/KPrereadBatch.h"
#include "runtime/cachefile/KCacheFile.h"

#include <QDateTime>
#include <QFileInfo>
#include <QLibraryInfo>

#include <iterator>

namespace {

constexpr qint64 PauseSeconds = 20 * 60;
constexpr qint64 LargestMergedCache = 40 * 1024 * 1024;
constexpr int LongestVersionName = 79;

qint64 now()
{
    return QDateTime::currentSecsSinceEpoch();
}

// Returns whether the last run was long enough ago, was before the system's start, or seems to be in the
// future because the clock was changed.
bool isDue(const QVariant& lastRun)
{
    const qint64 time = lastRun.toUInt();
    return now() - time >= PauseSeconds || time <= platform::bootTime() || time > now();
}

bool isPrereadOff()
{
    static const bool isOff = [] {
        krt::KCommonSettings settings(QSettings::UserScope);
        settings.beginGroup("ResourceManager");
        return settings.value("disablepreread").toInt() != 0;
    }();
    return isOff;
}

// Returns whether a tool for faster starts has read the component's files since the system was started. If
// its last component was another one, returns nothing.
std::optional<bool> wasPrefetched(const QString& component)
{
    static constexpr const char* components[] = {"vek", "plix", "vorn", "pdf", "quillane"};
    const uint bootIdentifier =
        platform::Settings(
            "HKEY_LOCAL_MACHINE/SYSTEM/CurrentControlSet/Control/Session Manager/Memory Management/"
            "PrefetchParameters")
            .value("BootId")
            .toUInt();
    const platform::Settings tool(QString("HKEY_CURRENT_USER/Software/ZOdaVaridoRir/%1").arg(bootIdentifier));
    const QVariant index = tool.value("BootComponent");
    if (!index.isValid() || index.toULongLong() >= std::size(components) ||
        component.compare(components[index.toUInt()], Qt::CaseInsensitive) != 0)
        return std::nullopt;
    return tool.value("Prefetched").toULongLong() != 0;
}

QString textOf(const wchar_t* text)
{
    return text ? QString::fromWCharArray(text) : QString();
}

// Returns the number with which the text begins.
qint64 leadingNumber(const QString& text)
{
    int length = 0;
    while (length < text.size() && text[length] >= '0' && text[length] <= '9')
        ++length;
    return text.leftRef(length).toLongLong();
}

QVector<KPrereadRange> parseRanges(const QString& text)
{
    QVector<KPrereadRange> ranges;
    for (const QString& piece : text.split(',')) {
        const QStringList ends = piece.split('~');
        if (ends.size() == 2)
            ranges.append({leadingNumber(ends[0]), leadingNumber(ends[1])});
    }
    return ranges;
}

// Returns the key under which the time of a file's last read is stored.
QString timeKey(const QString& path)
{
    quint32 hash = 0;
    for (const QChar character : path.right(13)) {
        const bool isCapital = character >= 'A' && character <= 'Z';
        const quint32 next = character.unicode() + (isCapital ? 'a' - 'A' : 0) + 16 * hash;
        hash = (next ^ (next >> 23 & 0x1e0)) & 0x0fffffff;
    }
    return QString::number(hash);
}

} // namespace

KPreReadImagesBase::KPreReadImagesBase(const QString& installationFolder)
    : m_installationFolder(installationFolder)
{}

KPreReadImagesBase::~KPreReadImagesBase() = default;

bool KPreReadImagesBase::resolveDivivePath(const QString& name, QString& path)
{
    path = m_installationFolder + '/' + name;
    return !m_installationFolder.isEmpty();
}

KPreReadImages::KPreReadImages(const QString& component, bool isSynchronous,
                               const QString& installationFolder, const QString& registryKey)
    : KPreReadImagesBase(installationFolder)
    , m_component(component)
    , m_isSynchronous(isSynchronous)
    , m_registryKey(registryKey)
{}

bool KPreReadImages::run()
{
    platform::Settings settings("HKEY_CURRENT_USER/" + m_registryKey);
    const QString timeName = "prereadimage_time_" + m_component + (m_isSynchronous ? "_sync" : "_async");
    const std::optional<bool> isDone = m_isSynchronous ? wasPrefetched(m_component) : std::nullopt;
    if (isDone ? *isDone : !isDue(settings.value(timeName)))
        return false;
    preread(collectItems());
    settings.setValue(timeName, quint32(now()));
    return true;
}

QVector<KPreReadImages::Item> KPreReadImages::collectItems()
{
    const QByteArray list = platform::Settings("HKEY_CURRENT_USER/" + m_registryKey)
                                .value("prereadimages_" + m_component)
                                .toByteArray();
    QVector<Item> items;
    for (const QString& text : QString::fromUtf8(list).split(';')) {
        if (text.size() >= 3 && text[0] == (m_isSynchronous ? 's' : 'p'))
            addItem(text, items);
    }
    return items;
}

void KPreReadImages::addItem(const QString& text, QVector<Item>& items)
{
    const int colon = text.indexOf(':', 2);
    const std::optional<QString> path =
        resolve(text[1], text.mid(2, colon < 0 ? -1 : colon - 2).replace('\\', '/'));
    const QString rangeText = colon < 0 ? QString() : text.mid(colon + 2);
    const QVector<KPrereadRange> ranges = parseRanges(rangeText);
    // If the ranges are invalid, the file isn't read at all.
    if (path && (rangeText.isEmpty() || !ranges.isEmpty()))
        items.append({*path, ranges});
}

std::optional<QString> KPreReadImages::resolve(QChar folder, const QString& name)
{
    QString path;
    switch (folder.unicode()) {
    case 'j':
        return QFileInfo(krt::dirs::diviveData()).path() + '/' + name;
    case 'm':
        return mergedCachePath(name);
    case 'o':
        return resolveDivivePath(name, path) ? std::optional(path) : std::nullopt;
    case 'w':
    case 'y':
        return QLibraryInfo::location(QLibraryInfo::LibrariesPath) + '/' + name;
    default:
        return std::nullopt;
    }
}

// The letters stand for the cache type and the application.
std::optional<QString> KPreReadImages::mergedCachePath(const QString& letters) const
{
    static const QHash<QChar, QString> applications{
        {'w', "vek"}, {'s', "plix"}, {'p', "vorn"}, {'f', "pdf"}, {'o', "vekoffice"}};
    const QString application = applications.value(letters.size() > 1 ? letters[1] : QChar());
    // The installation is in a folder with the version as its name.
    const QString version = QFileInfo(QFileInfo(m_installationFolder).path()).fileName();
    if (!letters.startsWith('b') || application.isEmpty() || version.isEmpty() ||
        version.size() > LongestVersionName)
        return std::nullopt;
    const QString path = KCacheFile::genCachePath(version, "bin" + application);
    const qint64 size = QFileInfo(path).size();
    return size > 0 && size <= LargestMergedCache ? std::optional(path) : std::nullopt;
}

bool KPreReadImages::resolveDivivePath(const QString& name, QString& path)
{
    if (name.size() > 6 && name.startsWith("addons")) {
        if (!m_updatedLibraries) {
            m_updatedLibraries.emplace();
            krt::KCommonSettings settings(QSettings::UserScope);
            settings.beginGroup("ResourceManager/setupPluginUpdate");
            for (const QString& module : settings.childKeys()) {
                if (settings.value(module).toUInt() == 1)
                    m_updatedLibraries->insert(krt::getLibFileName(module));
            }
        }
        if (m_updatedLibraries->contains(QFileInfo(name).fileName()))
            return false;
    }
    return KPreReadImagesBase::resolveDivivePath(name, path);
}

void KPreReadImages::preread(const QVector<Item>& items)
{
    if (isPrereadOff())
        return;
    KPrereadBatch batch;
    for (const Item& item : items) {
        if (item.ranges.isEmpty())
            batch.addRange(item.path, 0, QFileInfo(item.path).size());
        for (const KPrereadRange& range : item.ranges)
            batch.addRange(item.path, range.first, range.end);
    }
    batch.issueAll();
    batch.waitAll();
}

void KPreReadImages::recordPrereadTime(const wchar_t* path, const QVector<KPrereadRange>* ranges)
{
    const QString file = textOf(path);
    krt::KCommonSettings settings(QSettings::UserScope);
    settings.beginGroup("ResourceManager/Images");
    if (!isDue(settings.value(timeKey(file))))
        return;
    preread({{file, ranges ? *ranges : QVector<KPrereadRange>()}});
    settings.setValue(timeKey(file), quint32(now()));
}

bool corvane::PrereadComponent(const wchar_t* component, int synchronous, const wchar_t* installationFolder,
                               const wchar_t* registryKey)
{
    return KPreReadImages(textOf(component), synchronous != 0, textOf(installationFolder),
                          textOf(registryKey))
        .run();
}
