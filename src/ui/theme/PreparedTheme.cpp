/*
 * Loads a theme from one binary file and builds its classes when they are asked for. open() copies
 * the file into m_content, checks its header, positions and sources in that order, and returns a
 * theme only if all of them fit. The table pointers and m_heap point into m_content, so it must
 * stay unchanged while the object lives. The read methods follow stored positions without checking
 * them again, so a new field with a position also needs a check in isSound().
 */
#include "ui/theme/PreparedTheme.h"

#include "platform/FileStamp.h"
#include "platform/krt/checksum.h"

#include <QDataStream>
#include <QDir>
#include <QFileInfo>

#include <algorithm>

using namespace preparedtheme;

namespace {

constexpr quint64 TicksPerSecond = 10'000'000;

// Takes the fields in the order and types in which the writer's keepFont() puts them, so both must
// change together.
KThemeFontItem readFont(QDataStream& stream)
{
    KThemeFontSpec spec;
    stream >> spec.family >> spec.bold >> spec.italic >> spec.underline >> spec.pointSize >> spec.pixelSize;
    KThemeFontItem item;
    item.spec = std::make_shared<const KThemeFontSpec>(std::move(spec));
    return item;
}

// Doesn't use Qt's operators for brushes and lists, which allocate as much memory as the file asks for.
KThemeGradientItem readGradient(QDataStream& stream)
{
    QPointF start;
    QPointF end;
    qint32 spread = QGradient::PadSpread;
    quint32 stopCount = 0;
    stream >> start >> end >> spread >> stopCount;
    QLinearGradient gradient(start, end);
    gradient.setCoordinateMode(QGradient::ObjectBoundingMode);
    gradient.setSpread(QGradient::Spread(qBound<int>(QGradient::PadSpread, spread, QGradient::RepeatSpread)));
    // stopCount is only what the file claims. The loop also ends when the data does, so a count of
    // four billion in a small file stops at the first failed read.
    for (; stopCount > 0 && stream.status() == QDataStream::Ok; --stopCount) {
        double position = 0;
        QRgb color = 0;
        stream >> position >> color;
        // setColorAt() accepts only positions from 0 to 1. The comparison also drops NaN.
        if (position >= 0 && position <= 1)
            gradient.setColorAt(position, QColor::fromRgba(color));
    }
    KThemeGradientItem item;
    item.built = gradient;
    return item;
}

} // namespace

PreparedTheme::PreparedTheme(const QString& path)
    : m_path(path)
{}

std::unique_ptr<PreparedTheme> PreparedTheme::open(const QString& path, const QStringList& themeFiles)
{
    std::unique_ptr<PreparedTheme> theme(new PreparedTheme(path));
    // load() must come first, because isMadeOf() uses the tables that it sets.
    return theme->load() && theme->isMadeOf(themeFiles) ? std::move(theme) : nullptr;
}

// The file is copied, because a mapped one could be replaced or cut off while the program runs.
bool PreparedTheme::load()
{
    QFile file(m_path);
    if (file.open(QIODevice::ReadOnly))
        m_content = file.readAll();
    const int size = m_content.size();
    // A file that can't be opened leaves m_content empty and ends here too. At least one byte must
    // follow the 32 bytes of the header.
    if (size <= int(sizeof(Header)))
        return false;
    const char* const bytes = m_content.constData();
    m_header = reinterpret_cast<const Header*>(bytes);
    const char* const checked = reinterpret_cast<const char*>(&m_header->checksum + 1);
    m_end = bytes + size;
    if (m_header->magic != Magic ||
        m_header->checksum != krt::checksum::checksum32_safe(checked, m_end - checked))
        return false;
    // Added in 64 bits, so that large counts can't wrap around to a small sum. With 2 sources, 3
    // classes and 10 properties, this is 32 + 48 + 60 + 120 = 260, and the heap starts at byte
    // 260.
    const quint64 tables = sizeof(Header) + quint64(m_header->sourceCount) * sizeof(Source) +
                           quint64(m_header->classCount) * sizeof(Class) +
                           quint64(m_header->propertyCount) * sizeof(Property);
    if (tables >= quint64(size))
        return false;
    m_sources = reinterpret_cast<const Source*>(m_header + 1);
    m_classes = reinterpret_cast<const Class*>(m_sources + m_header->sourceCount);
    m_properties = reinterpret_cast<const Property*>(m_classes + m_header->classCount);
    m_heap = reinterpret_cast<const char*>(m_properties + m_header->propertyCount);
    return isSound();
}

// Returns whether all positions and indexes are inside the file. The checksum doesn't prove that, because
// anybody can compute it.
bool PreparedTheme::isSound() const
{
    const auto isInHeap = [size = quint64(m_end - m_heap)](quint32 position) { return position < size; };
    // The zero at the end stops each string that starts in the heap, so text() needs no length.
    return m_end[-1] == '\0' && isInHeap(m_header->resource) &&
           m_header->themeFileCount <= m_header->sourceCount &&
           std::all_of(m_sources, m_sources + m_header->sourceCount,
                       [&](const Source& source) { return isInHeap(source.path); }) &&
           std::all_of(m_classes, m_classes + m_header->classCount,
                       [&](const Class& stored) {
                           return isInHeap(stored.name) &&
                                  (stored.base == NoClass || stored.base < m_header->classCount) &&
                                  quint64(stored.firstProperty) + stored.propertyCount <=
                                      m_header->propertyCount;
                       }) &&
           std::all_of(m_properties, m_properties + m_header->propertyCount, [&](const Property& property) {
               const bool hasPosition = property.kind == Font || property.kind == Gradient;
               return isInHeap(property.name) && (!hasPosition || isInHeap(property.value));
           });
}

bool PreparedTheme::isMadeOf(const QStringList& themeFiles) const
{
    // The order of the files counts too. std::equal() can't run past the sources, because
    // isSound() has compared themeFileCount with sourceCount.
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
    if (stamp.size == 0 || stamp.size != source.size)
        return false;
    // For a time of 25,000,007 ticks, this is 20,000,000.
    const quint64 wholeSecond = source.modified - source.modified % TicksPerSecond;
    if (stamp.modified && (stamp.modified == source.modified || stamp.modified == wholeSecond))
        return true;
    // If the file can't be read, content is empty and its size differs from stamp.size, which
    // isn't 0 here.
    QFile file(path);
    const QByteArray content = file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
    return content.size() == stamp.size &&
           krt::checksum::checksum32_safe(content.constData(), content.size()) == source.checksum;
}

QString PreparedTheme::pathOf(const Source& source) const
{
    // Keeps the slash, so "themes/a" and "../b" give "themes/../b".
    return m_path.left(m_path.lastIndexOf(QLatin1Char('/')) + 1) + QString::fromUtf8(text(source.path));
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
    // Different names can have the same hash: "Aa" and "BB" both give 2112. So each class with
    // this hash is compared by name.
    for (; stored != end && stored->hash == hash; ++stored) {
        if (name.text == QString::fromUtf8(text(stored->name)))
            return read(*stored, classes);
    }
    return nullptr;
}

void PreparedTheme::readAll(KThemeClassMap& classes) const
{
    std::for_each(m_classes, m_classes + m_header->classCount,
                  [&](const Class& stored) { read(stored, classes); });
}

const KThemeClass* PreparedTheme::read(const Class& stored, KThemeClassMap& classes) const
{
    const KThemeClass* first = nullptr;
    const KThemeClass** reference = &first;
    // Goes from the class to its bases. reference is the place for the pointer to the next class:
    // first the result, then the base of the class before. These pointers need a map that doesn't
    // move its elements when it grows.
    for (const Class* next = &stored; next; next = next->base == NoClass ? nullptr : m_classes + next->base) {
        const KThemeName name(QString::fromUtf8(text(next->name)));
        const auto [entry, isNew] = classes.try_emplace(name);
        KThemeClass& themeClass = entry->second;
        *reference = &themeClass;
        // A class that was read earlier has its bases already. This also ends the loop if the
        // bases form a circle.
        if (!isNew)
            break;
        reference = &themeClass.base;
        themeClass.name = name;
        // Taken at this moment, so setImageDirectories() must be called before the classes are
        // read.
        themeClass.imageDirectories = m_imageDirectories;
        const Property* const properties = m_properties + next->firstProperty;
        std::for_each(properties, properties + next->propertyCount,
                      [&](const Property& property) { readProperty(property, themeClass); });
    }
    return first;
}

void PreparedTheme::readProperty(const Property& property, KThemeClass& themeClass) const
{
    const KThemeName name(QString::fromUtf8(text(property.name)));
    const auto valueStream = [&] {
        // The size of a value isn't stored. The stream gets everything up to the file's end, and
        // the readers take what they need. fromRawData() doesn't copy, which works because
        // m_content outlives the stream.
        const char* const value = m_heap + property.value;
        return QByteArray::fromRawData(value, int(m_end - value));
    };
    switch (property.kind) {
    case Color:
        themeClass.colors[name].fixed = QColor::fromRgba(property.value);
        break;
    case Hint:
        // Undoes the writer's cast: a hint of -1 is stored as 0xffffffff and becomes -1 again.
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
