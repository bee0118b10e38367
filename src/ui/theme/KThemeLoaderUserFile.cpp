/*
 * Saves the user's theme classes as XML and loads them again. saveUserCfg acts only if
 * userStyleChanged is set, and writes through writeClasses, which turns a class into a style
 * element with its properties sorted by name. restoreUserCfg runs a single KThemeStyleReader over
 * the style elements and merges them into userClasses through restoreUserClass. The element and
 * attribute names written here have to match those that KThemeStyleReader looks for.
 */
#include "ui/theme/KThemeLoader.h"

#include "platform/WholeFile.h"
#include "platform/krt/PerfSpan.h"
#include "platform/krt/kcmc.h"
#include "runtime/KxLoggerLite.h"
#include "ui/theme/KDrawHelperColorStrings.h"
#include "ui/theme/KThemeDocument.h"
#include "ui/theme/KThemeLoaderPrivate.h"

#include <QFile>
#include <QXmlStreamWriter>

#include <pugixml.hpp>

namespace {

// The first version of the skin centre draws all text in this size.
constexpr int SkinCenterV1PointSize = 9;

// Gives the shortest text that reads back as the same double, with a dot as the decimal sign in
// every locale.
QString number(double value)
{
    return QString::number(value, 'g', QLocale::FloatingPointShortest);
}

// Writes 0.5 and 1 as "0.5,1". The comma is free to separate the two because number never uses it
// as a decimal sign.
QString point(double x, double y)
{
    return number(x) + QLatin1Char(',') + number(y);
}

QString truth(bool value)
{
    return value ? QStringLiteral("true") : QStringLiteral("false");
}

// Writes one element for each property, sorted by name.
template<typename Item, typename WriteItem>
void writeSorted(QXmlStreamWriter& xml, const QHash<KThemeName, Item>& items, WriteItem writeItem)
{
    // The order of a QHash isn't fixed, so writing from it directly could shuffle the file between
    // saves. The pointers stay valid because items doesn't change meanwhile.
    QMap<QString, const Item*> sorted;
    for (auto item = items.begin(); item != items.end(); ++item)
        sorted.insert(item.key().text, &item.value());
    for (auto item = sorted.begin(); item != sorted.end(); ++item)
        writeItem(xml, item.key(), **item);
}

// Writes ds and dv even when they are 0: the reader takes a colour as following the base only if
// both attributes have text.
void writeShift(QXmlStreamWriter& xml, const KThemeColorShift& shift)
{
    xml.writeAttribute(QStringLiteral("ds"), QString::number(shift.saturation));
    xml.writeAttribute(QStringLiteral("dv"), QString::number(shift.value));
    xml.writeAttribute(QStringLiteral("trans"), QString::number(shift.alpha));
}

void writeColor(QXmlStreamWriter& xml, const QString& name, const KThemeColorItem& color)
{
    xml.writeEmptyElement(QStringLiteral("color"));
    xml.writeAttribute(QStringLiteral("name"), name);
    // Writes either the shift or the value, never both. An invalid fixed colour becomes an empty
    // value.
    if (color.followsBase)
        writeShift(xml, color.shift);
    else
        xml.writeAttribute(QStringLiteral("value"),
                           color.fixed.isValid() ? KDrawHelper::colorToString(color.fixed, true) : QString());
}

// Starts the element with the attributes that its kind of gradient has.
void startGradient(QXmlStreamWriter& xml, const QString& name, const QGradient& gradient)
{
    // The gradient arrives as a plain QGradient. The casts work because Qt keeps the data of every
    // kind of gradient in that base class, and type() tells which part is in use.
    switch (gradient.type()) {
    case QGradient::RadialGradient: {
        const auto& radial = static_cast<const QRadialGradient&>(gradient);
        xml.writeStartElement(QStringLiteral("radialGradient"));
        xml.writeAttribute(QStringLiteral("center"), point(radial.center().x(), radial.center().y()));
        xml.writeAttribute(QStringLiteral("radius"), number(radial.radius()));
        xml.writeAttribute(QStringLiteral("focal"), point(radial.focalPoint().x(), radial.focalPoint().y()));
        break;
    }
    case QGradient::ConicalGradient: {
        const auto& conical = static_cast<const QConicalGradient&>(gradient);
        xml.writeStartElement(QStringLiteral("conicalGradient"));
        xml.writeAttribute(QStringLiteral("center"), point(conical.center().x(), conical.center().y()));
        xml.writeAttribute(QStringLiteral("arg"), number(conical.angle()));
        break;
    }
    // Only linear gradients get here, since writeGradient returns early for NoGradient.
    default: {
        const auto& linear = static_cast<const QLinearGradient&>(gradient);
        xml.writeStartElement(QStringLiteral("linearGradient"));
        xml.writeAttribute(QStringLiteral("start"), point(linear.start().x(), linear.start().y()));
        xml.writeAttribute(QStringLiteral("end"), point(linear.finalStop().x(), linear.finalStop().y()));
    }
    }
    // Indexed by QGradient::Spread, so the order must follow the enum: pad 0, reflect 1, repeat 2.
    static const QString spreads[] = {QStringLiteral("pad"), QStringLiteral("reflect"),
                                      QStringLiteral("repeat")};
    // Attributes have to be written before the first child. The element stays open for the stops,
    // and writeGradient closes it.
    xml.writeAttribute(QStringLiteral("name"), name);
    xml.writeAttribute(QStringLiteral("spread"), spreads[gradient.spread()]);
}

void writeGradient(QXmlStreamWriter& xml, const QString& name, const KThemeGradientItem& item)
{
    if (item.built.type() == QGradient::NoGradient)
        return;
    startGradient(xml, name, item.built);
    // Leaves the empty element open to further attributes, so the caller adds the shift or the
    // value right after.
    const auto startStop = [&xml](double position) {
        xml.writeEmptyElement(QStringLiteral("color"));
        xml.writeAttribute(QStringLiteral("position"), QString::number(position));
    };
    // Shifted stops come before the plain ones whatever their positions. Their place in the
    // gradient is in the position attribute, not in the order of elements.
    for (const KThemeGradientItem::ShiftedStop& stop : item.shiftedStops) {
        startStop(stop.position);
        writeShift(xml, stop.shift);
    }
    // A gradient read from a file keeps its stops in the two lists, and built has only the shape.
    // One from setUserGradient has them in built. The check covers both lists because
    // QGradient::stops() returns black and white for a gradient without stops, which would
    // otherwise be added to a gradient that has only shifted stops.
    const bool isFromFile = !item.shiftedStops.empty() || !item.plainStops.empty();
    const QGradientStops stops =
        isFromFile ? QGradientStops(item.plainStops.begin(), item.plainStops.end()) : item.built.stops();
    for (const QGradientStop& stop : stops) {
        startStop(stop.first);
        xml.writeAttribute(QStringLiteral("value"), KDrawHelper::colorToString(stop.second, true));
    }
    xml.writeEndElement();
}

void writeFont(QXmlStreamWriter& xml, const QString& name, const KThemeFontItem& item)
{
    const QFont font = item.font();
    xml.writeEmptyElement(QStringLiteral("font"));
    xml.writeAttribute(QStringLiteral("name"), name);
    xml.writeAttribute(QStringLiteral("family"), font.family());
    // QFont reports -1 for the unit it wasn't set in. A font of 12 pixels is written with
    // pointSize -1 and pixelSize 12, and the reader treats a point size of 0 or less as missing.
    xml.writeAttribute(QStringLiteral("pointSize"), number(font.pointSizeF()));
    if (font.pixelSize() > 0)
        xml.writeAttribute(QStringLiteral("pixelSize"), QString::number(font.pixelSize()));
    xml.writeAttribute(QStringLiteral("bold"), truth(font.bold()));
    xml.writeAttribute(QStringLiteral("italic"), truth(font.italic()));
    if (font.underline())
        xml.writeAttribute(QStringLiteral("underLine"), truth(true));
}

void writeClass(QXmlStreamWriter& xml, const KThemeClass& themeClass)
{
    xml.writeStartElement(QStringLiteral("style"));
    xml.writeAttribute(QStringLiteral("class"), themeClass.name.text);
    writeSorted(xml, themeClass.colors, writeColor);
    writeSorted(xml, themeClass.gradients, writeGradient);
    writeSorted(xml, themeClass.images,
                [](QXmlStreamWriter& writer, const QString& name, const KThemeImageItem& image) {
                    writer.writeEmptyElement(QStringLiteral("image"));
                    writer.writeAttribute(QStringLiteral("name"), name);
                    writer.writeAttribute(QStringLiteral("href"), image.href);
                });
    writeSorted(xml, themeClass.fonts, writeFont);
    writeSorted(xml, themeClass.hints, [](QXmlStreamWriter& writer, const QString& name, int value) {
        writer.writeEmptyElement(QStringLiteral("hint"));
        writer.writeAttribute(QStringLiteral("name"), name);
        writer.writeAttribute(QStringLiteral("value"), QString::number(value));
    });
    xml.writeEndElement();
}

void writeClasses(QIODevice& file, const KThemeClassMap& classes)
{
    // Written straight to the file, so it must come before the first output of the stream writer,
    // which isn't asked for a declaration of its own.
    file.write("<?xml version=\"1.0\" encoding=\"utf-8\"?>");
    QXmlStreamWriter xml(&file);
    xml.setAutoFormatting(true);
    xml.writeStartElement(QStringLiteral("shell"));
    xml.writeAttribute(QStringLiteral("xmlns:xsi"),
                       QStringLiteral("http://www.w3.org/2001/XMLSchema-instance"));
    xml.writeStartElement(QStringLiteral("theme"));
    for (const auto& [name, themeClass] : classes) {
        // A class whose properties have all been removed can still be in userClasses; it gets no
        // element.
        if (themeClass.hasProperties())
            writeClass(xml, themeClass);
    }
    // Also closes the theme and shell elements, which are still open.
    xml.writeEndDocument();
}

} // namespace

void KThemeLoader::saveUserCfg(const QString& path)
{
    // Classes that a change of skin has removed are not the user's change, so the file keeps them.
    if (!d->userStyleChanged)
        return;
    // With no classes left, for example after clearUserCfg, the old file has to go, or the next
    // restoreUserCfg would bring its classes back.
    if (d->userClasses.empty()) {
        QFile::remove(path);
        return;
    }
    const auto write = [this](QIODevice& file) {
        writeClasses(file, d->userClasses);
        return true;
    };
    QString error;
    // The caller isn't told of a failure; it only shows in the log. The flag userStyleChanged
    // isn't reset here in either case, so a later call writes again unless
    // setUserChangeStyle(false) comes between.
    if (!platform::writeWholeFile(path, write, &error))
        KxLoggerLite::writeWarning("vuvizi",
                                   QStringLiteral("user styles not saved: %1: %2").arg(path, error));
}

// Returns false only if the document can't be loaded. A document without a theme element counts as
// success, because pugixml's null nodes make the loop run zero times. Leaves userStyleChanged
// alone, so restoring doesn't count as a change by the user.
bool KThemeLoader::restoreUserCfg(const QString& path)
{
    const krt::PerfMethodSpan span("KThemeLoader::restoreUserCfg");
    pugi::xml_document document;
    if (!loadThemeDocument(path, document))
        return false;

    // Shared by all the classes, so that colours and names met in one class are known in the next.
    KThemeStyleReader reader;
    const pugi::xml_node theme = document.document_element().child("theme");
    for (pugi::xml_node style = theme.child("style"); style; style = style.next_sibling()) {
        // Siblings can also be comments or text, which have no properties to read.
        if (style.type() == pugi::node_element)
            d->restoreUserClass(style, reader);
    }
    return true;
}

void KThemeLoader::Private::restoreUserClass(const pugi::xml_node& style, KThemeStyleReader& reader)
{
    const KThemeName name(QString::fromUtf8(style.attribute("class").value()));
    const KThemeName base(QString::fromUtf8(style.attribute("base").value()));
    // Must be checked before try_emplace, or a new class that names itself as base would find
    // itself. A base counts only if it is already in userClasses, so in the file it has to come
    // before the classes that use it.
    const bool hasBase = !base.text.isEmpty() && findClass(userClasses, base);
    const auto [entry, isNew] = userClasses.try_emplace(name);
    KThemeClass& userClass = entry->second;
    if (isNew) {
        userClass.name = name;
        userClass.imageDirectories = imageDirectories;
    }
    // Adds to a class that already exists: properties of the same name are replaced and the others
    // stay.
    reader.readProperties(userClass, style, imageDirectories, {});
    if (hasBase)
        userClass.userBase = base;

    // Gives a class that is new here a 9 point text font of its own. The rest of the font comes
    // from what resolveFont finds in the class or its bases; if it finds nothing, the font that a
    // new item starts with gets the size.
    if (isNew &&
        krt::kcmc::value(QStringLiteral("SkinCenter"), QStringLiteral("version")) == QLatin1String("v1")) {
        const QString property = QStringLiteral("text");
        KThemeFontItem text;
        resolveFont(userClass, property, text.built);
        text.built.setPointSize(SkinCenterV1PointSize);
        userClass.fonts.insert(KThemeName(property), text);
    }
}
