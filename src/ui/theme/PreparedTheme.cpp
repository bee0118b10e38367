#include "ui/theme/PreparedTheme.h"

#include "platform/FileStamp.h"
#include "platform/krt/checksum.h"

#include <QBrush>
#include <QDataStream>
#include <QDir>
#include <QFileInfo>

#include <algorithm>

using namespace preparedtheme;

namespace {

constexpr quint64 TicksPerSecond = 10'000'000;

KThemeFontItem readFont(QDataStream& stream)
{
    KThemeFontSpec spec;
    stream >> spec.family >> spec.bold >> spec.italic >> spec.underline >> spec.pointSize >> spec.pixelSize;
    KThemeFontItem item;
    item.spec = std::make_shared<const KThemeFontSpec>(std::move(spec));
    return item;
}

KThemeGradientItem readGradient(QDataStream& stream)
{
    QBrush brush;
    stream >> brush;
    KThemeGradientItem item;
    if (brush.gradient())
        item.built = *brush.gradient();
    return item;
}

} // namespace

PreparedTheme::PreparedTheme(const QString& path)
    : m_file(path)
{}

std::unique_ptr<PreparedTheme> PreparedTheme::open(const QString& path, const QStringList& themeFiles)
{
    std::unique_ptr<PreparedTheme> theme(new PreparedTheme(path));
    return theme->load() && theme->isMadeOf(themeFiles) ? std::move(theme) : nullptr;
}

// The checksum proves that all positions in the file are valid.
bool PreparedTheme::load()
{
    if (!m_file.open(QIODevice::ReadOnly))
        return false;
    const qint64 size = m_file.size();
    const char* const bytes =
        size > qint64(sizeof(Header)) ? reinterpret_cast<const char*>(m_file.map(0, size)) : nullptr;
    m_file.close();
    if (!bytes)
        return false;
    m_header = reinterpret_cast<const Header*>(bytes);
    const char* const checked = reinterpret_cast<const char*>(&m_header->checksum + 1);
    m_end = bytes + size;
    if (m_header->magic != Magic ||
        m_header->checksum != krt::checksum::checksum32_safe(checked, m_end - checked))
        return false;
    m_sources = reinterpret_cast<const Source*>(m_header + 1);
    m_classes = reinterpret_cast<const Class*>(m_sources + m_header->sourceCount);
    m_properties = reinterpret_cast<const Property*>(m_classes + m_header->classCount);
    m_heap = reinterpret_cast<const char*>(m_properties + m_header->propertyCount);
    return true;
}

bool PreparedTheme::isMadeOf(const QStringList& themeFiles) const
{
    return quint32(themeFiles.size()) == m_header->themeFileCount &&
           std::equal(themeFiles.begin(), themeFiles.end(), m_sources,
                      [this](const QString& file, const Source& source) {
                          return QDir::cleanPath(file) == QDir::cleanPath(pathOf(source));
                      }) &&
           std::all_of(m_sources, m_sources + m_header->sourceCount,
                       [this](const Source& source) { return isCurrent(source); });
}

// Installing a file removes the fraction of the second from its time, and copying can change the whole time.
// Then only the content shows whether the file is the same.
bool PreparedTheme::isCurrent(const Source& source) const
{
    const QString path = pathOf(source);
    const platform::FileStamp stamp = platform::fileStamp(path);
    if (stamp.size != source.size)
        return false;
    const quint64 wholeSecond = source.modified - source.modified % TicksPerSecond;
    if (stamp.modified && (stamp.modified == source.modified || stamp.modified == wholeSecond))
        return true;
    QFile file(path);
    const QByteArray content = file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
    return content.size() == stamp.size &&
           krt::checksum::checksum32_safe(content.constData(), content.size()) == source.checksum;
}

QString PreparedTheme::pathOf(const Source& source) const
{
    const QString path = m_file.fileName();
    return path.left(path.lastIndexOf(QLatin1Char('/')) + 1) + QString::fromUtf8(text(source.path));
}

QStringList PreparedTheme::sources() const
{
    QStringList paths;
    std::transform(m_sources, m_sources + m_header->sourceCount, std::back_inserter(paths),
                   [this](const Source& source) { return QDir::cleanPath(pathOf(source)); });
    return paths;
}

const KThemeClass* PreparedTheme::read(const KThemeName& name, KThemeClassMap& classes) const
{
    const quint32 hash = hashOf(name.text);
    const Class* const end = m_classes + m_header->classCount;
    const Class* stored = std::lower_bound(
        m_classes, end, hash, [](const Class& candidate, quint32 wanted) { return candidate.hash < wanted; });
    for (; stored != end && stored->hash == hash; ++stored) {
        if (name.text == QString::fromUtf8(text(stored->name)))
            return read(*stored, name, classes);
    }
    return nullptr;
}

void PreparedTheme::readAll(KThemeClassMap& classes) const
{
    std::for_each(m_classes, m_classes + m_header->classCount, [&](const Class& stored) {
        read(stored, KThemeName(QString::fromUtf8(text(stored.name))), classes);
    });
}

const KThemeClass* PreparedTheme::read(const Class& stored, const KThemeName& name,
                                       KThemeClassMap& classes) const
{
    const auto [entry, isNew] = classes.try_emplace(name);
    KThemeClass& themeClass = entry->second;
    if (!isNew)
        return &themeClass;
    themeClass.name = name;
    themeClass.imageDirectories = m_imageDirectories;
    const Property* const properties = m_properties + stored.firstProperty;
    std::for_each(properties, properties + stored.propertyCount,
                  [&](const Property& property) { readProperty(property, themeClass); });
    if (stored.base != NoClass) {
        const Class& base = m_classes[stored.base];
        themeClass.base = read(base, KThemeName(QString::fromUtf8(text(base.name))), classes);
    }
    return &themeClass;
}

void PreparedTheme::readProperty(const Property& property, KThemeClass& themeClass) const
{
    const KThemeName name(QString::fromUtf8(text(property.name)));
    const auto valueStream = [&] {
        const char* const value = m_heap + property.value;
        return QByteArray::fromRawData(value, int(m_end - value));
    };
    switch (property.kind) {
    case Color:
        themeClass.colors[name].fixed = QColor::fromRgba(property.value);
        break;
    case Hint:
        themeClass.hints.insert(name, int(property.value));
        break;
    case Font: {
        QDataStream stream(valueStream());
        themeClass.fonts.insert(name, readFont(stream));
        break;
    }
    case Gradient: {
        QDataStream stream(valueStream());
        themeClass.gradients.insert(name, readGradient(stream));
        break;
    }
    }
}
