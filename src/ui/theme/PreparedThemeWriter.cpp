/*
 * Converts the classes of a loaded theme into the single file that PreparedTheme reads. A Writer
 * collects tables and one heap: addSources() records the files, addClasses() the classes with
 * their properties, and file() puts them behind a header with the counts, so it must come last.
 * Strings, fonts and gradients go through keep(), and the tables hold their positions. Unsupported
 * items don't stop the work but set m_error, and then nothing is written.
 */
#include "ui/theme/PreparedThemeWriter.h"

#include "platform/FileStamp.h"
#include "platform/WholeFile.h"
#include "platform/krt/checksum.h"
#include "ui/theme/KThemeDocument.h"
#include "ui/theme/PreparedThemeFormat.h"

#include <QDataStream>
#include <QDir>
#include <QFileInfo>
#include <QMap>

#include <pugixml.hpp>

#include <map>
#include <optional>
#include <sstream>

using namespace preparedtheme;

namespace {

class Writer
{
public:
    void addSources(const QDir& folder, const QStringList& paths)
    {
        // PreparedTheme::isMadeOf() compares the files one by one, so the order of paths must
        // stay.
        for (const QString& path : paths) {
            QFile file(path);
            // A file that can't be read gets the size 0, which PreparedTheme::isCurrent() never
            // accepts.
            const QByteArray content = file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
            const quint32 checksum = krt::checksum::checksum32_safe(content.constData(), content.size());
            m_sources.push_back({platform::fileStamp(path).modified, quint32(content.size()), checksum,
                                 keep(folder.relativeFilePath(path).toUtf8()), 0});
            addResource(path);
        }
    }

    void addClasses(const KThemeClassMap& classes)
    {
        // Sorted, so that the same theme always becomes the same file.
        std::map<std::pair<quint32, QString>, const KThemeClass*> sorted;
        // The hash comes first, because the lookup is a binary search by hash. The name only
        // orders classes with equal hashes.
        for (const auto& [name, themeClass] : classes)
            sorted.emplace(std::make_pair(hashOf(name.text), name.text), &themeClass);
        std::unordered_map<const KThemeClass*, quint32> indexes;
        // All classes get their index before any is stored, because a base can come after a class
        // that uses it.
        for (const auto& [key, themeClass] : sorted)
            indexes.emplace(themeClass, quint32(indexes.size()));
        for (const auto& [key, themeClass] : sorted) {
            // The properties of a class lie in one run: if 5 are stored and it adds 3, it gets
            // first 5 and count 3. Its base must be among the classes too, or at() throws.
            const quint32 first = quint32(m_properties.size());
            addProperties(*themeClass);
            m_classes.push_back({key.first, keep(key.second.toUtf8()),
                                 themeClass->base ? indexes.at(themeClass->base) : NoClass, first,
                                 quint32(m_properties.size()) - first});
        }
    }

    QByteArray file(int themeFileCount)
    {
        // keep(m_resource) has to run before the heap is appended. It also gives a theme without
        // classes or sources a heap of at least one zero, which PreparedTheme::load() needs.
        const Header header{Magic,
                            0,
                            quint32(themeFileCount),
                            quint32(m_sources.size()),
                            quint32(m_classes.size()),
                            quint32(m_properties.size()),
                            keep(m_resource),
                            0};
        QByteArray bytes;
        const auto append = [&bytes](const void* data, size_t size) {
            bytes.append(static_cast<const char*>(data), int(size));
        };
        // The structs are written as they lie in memory, so the reader needs the same byte order
        // and layout.
        append(&header, sizeof(Header));
        append(m_sources.data(), m_sources.size() * sizeof(Source));
        append(m_classes.data(), m_classes.size() * sizeof(Class));
        append(m_properties.data(), m_properties.size() * sizeof(Property));
        bytes += m_heap;
        // The checksum is filled in last, because it covers all bytes after itself: the counts,
        // tables and heap.
        auto* const written = reinterpret_cast<Header*>(bytes.data());
        const char* const checked = reinterpret_cast<const char*>(&written->checksum + 1);
        written->checksum = krt::checksum::checksum32_safe(checked, bytes.constEnd() - checked);
        return bytes;
    }

    const QString& error() const { return m_error; }

private:
    void fail(const QString& what) { m_error = what + QLatin1String(" can't be prepared"); }

    // Returns the position of the bytes in the heap. They end with a zero.
    quint32 keep(const QByteArray& bytes)
    {
        // Equal bytes share one place. In an empty heap, "text" gets position 0 and takes 5 bytes
        // with its zero, "base" gets 5, and a second "text" gets 0 again.
        const auto known = m_positions.constFind(bytes);
        if (known != m_positions.constEnd())
            return *known;
        const quint32 position = quint32(m_heap.size());
        m_heap.append(bytes).append('\0');
        m_positions.insert(bytes, position);
        return position;
    }

    quint32 keepFont(const KThemeFontSpec& font)
    {
        QByteArray bytes;
        QDataStream stream(&bytes, QIODevice::WriteOnly);
        stream << font.family << font.bold << font.italic << font.underline << font.pointSize
               << font.pixelSize;
        return keep(bytes);
    }

    quint32 keepGradient(const QGradient& gradient)
    {
        // This cast needs a linear gradient, so addProperties() checks the type before.
        const auto& linear = static_cast<const QLinearGradient&>(gradient);
        const QGradientStops stops = linear.stops();
        QByteArray bytes;
        QDataStream stream(&bytes, QIODevice::WriteOnly);
        // The casts fix the number of bytes that readGradient() expects. With two stops, the value
        // has 32 + 4 + 4 + 24 = 64 bytes.
        stream << linear.start() << linear.finalStop() << qint32(linear.spread()) << quint32(stops.size());
        for (const auto& [position, color] : stops)
            stream << position << color.rgba();
        return keep(bytes);
    }

    void addResource(const QString& path)
    {
        pugi::xml_document document;
        if (!loadThemeDocument(path, document))
            return fail(path);
        const pugi::xml_node resource = document.document_element().child("resource");
        if (!resource)
            return;
        // The header has room for one resource, so a second one in any source fails, and so does
        // one with a relativePath.
        if (!m_resource.isEmpty() || *resource.attribute("relativePath").value())
            return fail(QLatin1String("the resource element of ") + path);
        std::ostringstream text;
        resource.print(text, "", pugi::format_raw);
        m_resource = QByteArray::fromStdString(text.str());
    }

    // Adds what value() returns for each item. An item without a value isn't supported.
    template<typename Item, typename Value>
    void addItems(const KThemeClass& themeClass, const QHash<KThemeName, Item>& items, Kind kind, Value value)
    {
        QMap<QString, const Item*> sorted;
        for (auto item = items.begin(); item != items.end(); ++item)
            sorted.insert(item.key().text, &item.value());
        for (auto item = sorted.begin(); item != sorted.end(); ++item) {
            const std::optional<quint32> stored = value(**item);
            if (!stored)
                fail(themeClass.name.text + QLatin1String("::") + item.key());
            // After a failure, the 0 only fills the place, because the file isn't written then.
            m_properties.push_back({keep(item.key().toUtf8()), kind, stored.value_or(0)});
        }
    }

    void addProperties(const KThemeClass& themeClass)
    {
        using Stored = std::optional<quint32>;
        addItems(themeClass, themeClass.colors, Color, [](const KThemeColorItem& item) {
            const QRgb color = item.fixed.rgba();
            // The comparison finds colours that 8 bits per channel can't hold, and invalid ones,
            // whose rgba() is opaque black.
            const bool isPlain =
                !item.followsBase && item.paletteName.isEmpty() && item.fixed == QColor::fromRgba(color);
            return isPlain ? Stored(color) : std::nullopt;
        });
        addItems(themeClass, themeClass.hints, Hint, [](int hint) { return Stored(quint32(hint)); });
        addItems(themeClass, themeClass.fonts, Font, [this](const KThemeFontItem& item) {
            const KThemeFontSpec* const font = item.spec.get();
            return font && font->path.isEmpty() ? Stored(keepFont(*font)) : std::nullopt;
        });
        addItems(themeClass, themeClass.gradients, Gradient, [this](const KThemeGradientItem& item) {
            // Shifted stops have no place in the stored form, so such a gradient is refused.
            const bool isPlain = item.shiftedStops.empty() && item.built.type() == QGradient::LinearGradient;
            return isPlain ? Stored(keepGradient(item.gradient(QColor()))) : std::nullopt;
        });
        if (!themeClass.images.isEmpty() || !themeClass.features.isEmpty())
            fail(QStringLiteral("an image or feature of ") + themeClass.name.text);
    }

    std::vector<Source> m_sources;
    std::vector<Class> m_classes;
    std::vector<Property> m_properties;
    QByteArray m_heap;
    QHash<QByteArray, quint32> m_positions;
    QByteArray m_resource;
    QString m_error;
};

} // namespace

bool writePreparedTheme(const QString& path, const KThemeClassMap& classes, const QStringList& sources,
                        int themeFileCount, QString& error)
{
    Writer writer;
    writer.addSources(QFileInfo(path).absoluteDir(), sources);
    writer.addClasses(classes);
    error = writer.error();
    return error.isEmpty() && platform::writeWholeFile(path, writer.file(themeFileCount), &error);
}
