/*
 * Turns SVG text into a checked drawing and paints it with given styles for its classes. Reading
 * refuses text that is too large, isn't SVG, needs other files or takes too much work. It then
 * stores the text as written back from the parsed document, along with the size, the work and the
 * class names. Painting parses the stored text again, changes that copy and gives it to
 * QSvgRenderer, so one drawing can be painted in many styles. The text is stored only after the
 * last check, which is why a refused drawing is null.
 */
#include "ui/icons/SvgDrawing.h"

#include "runtime/KxLoggerLite.h"
#include "ui/draw/ReadPicture.h"
#include "ui/icons/SvgNames.h"
#include "ui/icons/SvgWork.h"

#include <QFile>
#include <QPainter>
#include <QSet>
#include <QSvgRenderer>

#include <sstream>

namespace {

// The maximum size, far above that of any icon and far below what would exhaust the memory.
constexpr int MaximumSide = 4096;
constexpr qint64 MaximumFileSize = 4 * 1024 * 1024;

// Keeps spaces between words.
constexpr unsigned ParseOptions = pugi::parse_default | pugi::parse_pi | pugi::parse_ws_pcdata;

// Visits every element without recursion, because the file determines how deeply they are nested.
template<typename Visitor>
struct Walker : pugi::xml_tree_walker
{
    explicit Walker(Visitor visitor)
        : visit(visitor)
    {}
    bool for_each(pugi::xml_node& node) override { return visit(node); }
    Visitor visit;
};

// Calls the visitor for each item until it returns false. Returns whether it never did.
template<typename Visitor>
bool forEachNode(pugi::xml_document& document, Visitor visitor)
{
    // The walker copies the visitor, so a visitor must change outside values through references or
    // pointers.
    Walker<Visitor> walker(visitor);
    return document.traverse(walker);
}

QStringList classesOf(const pugi::xml_node& element)
{
    const pugi::xml_attribute attribute = element.attribute("class");
    return attribute ? QString::fromUtf8(attribute.value()).simplified().split(' ', Qt::SkipEmptyParts)
                     : QStringList();
}

// Prepares an embedded bitmap and returns the number of its pixels, or 0 if the reference contains none. Qt
// would open any other file that an image refers to, and reads embedded SVG without these checks.
double prepareEmbedded(pugi::xml_attribute& reference)
{
    const QByteArray address = reference.value();
    // Without the marker this is -1 + 7 = 6, which the next line refuses. In
    // "data:image/png;base64,AAAA" the marker is at 15, so the data starts at 22.
    const int start = address.lastIndexOf("base64,") + 7;
    if (!address.startsWith("data:") || start < 7)
        return 0;
    const QByteArray original = QByteArray::fromBase64(address.mid(start));
    QByteArray data = original;
    const double pixels = prepareBitmap(data);
    // If prepareBitmap has changed the data, the renderer must get the changed version.
    if (data != original)
        reference.set_value((address.left(start) + data.toBase64()).constData());
    return pixels;
}

// Returns true as soon as one node is refused. It may also rewrite embedded bitmaps in the
// document, so it has to run before textOf.
bool needsOtherFilesOrTooMuchMemory(pugi::xml_document& document)
{
    // Adds up the pixels of all images, because many small ones can together exceed the limit of
    // 4096 times 4096, or 16777216.
    double pixels = 0;
    return !forEachNode(document, [&pixels](pugi::xml_node& node) {
        // The parser only keeps these nodes because ParseOptions contains parse_pi.
        if (node.type() == pugi::node_pi)
            return std::strcmp(node.name(), "xml-stylesheet") != 0;
        if (!isNamed(node, "image"))
            return true;
        for (pugi::xml_attribute& attribute : node.attributes()) {
            if (std::strcmp(localName(attribute.name()), "href") != 0)
                continue;
            const double own = prepareEmbedded(attribute);
            pixels += own;
            if (own == 0 || pixels > qint64(MaximumSide) * MaximumSide)
                return false;
        }
        return true;
    });
}

// Returns the length in pixels, or 0 if it depends on what surrounds the drawing.
double length(const QString& text)
{
    static const QHash<QString, double> pixelsPerUnit = {
        {"", 1}, {"px", 1}, {"pt", 1.25}, {"pc", 15}, {"mm", 3.543307}, {"cm", 35.43307}, {"in", 90}};
    int digits = 0;
    // An "e" counts as part of the number, for exponents: "1e2px" is 100. "50%" has a unit that
    // isn't in the table, and "12em" leaves "12e", which isn't a number, so both give 0.
    while (digits < text.size() && !(text[digits].isLetter() && text[digits] != 'e') && text[digits] != '%')
        ++digits;
    return text.leftRef(digits).toDouble() * pixelsPerUnit.value(text.mid(digits).trimmed().toLower());
}

QSizeF sizeOf(const pugi::xml_node& svg)
{
    const QSizeF size(length(svg.attribute("width").value()), length(svg.attribute("height").value()));
    // One side that is missing or relative is enough to use the viewBox: a width of "100%" with
    // the viewBox "0,0,24,24" gives 24 by 24.
    if (!size.isEmpty())
        return size;
    QString viewBox = svg.attribute("viewBox").value();
    const QStringList values = viewBox.replace(',', ' ').simplified().split(' ');
    return values.size() == 4 ? QSizeF(values[2].toDouble(), values[3].toDouble()) : QSizeF();
}

QByteArray textOf(const pugi::xml_document& document)
{
    std::ostringstream text;
    document.save(text, "", pugi::format_raw | pugi::format_no_declaration);
    // Qt can't read other encodings than UTF-8.
    return QString::fromStdString(text.str()).toUtf8();
}

void setAttribute(pugi::xml_node& element, const char* name, const QByteArray& value)
{
    pugi::xml_attribute attribute = element.attribute(name);
    if (!attribute)
        attribute = element.append_attribute(name);
    attribute.set_value(value.constData());
}

// Returns the attribute with the colour of a shape. If it only has an outline, that is "stroke".
const char* colorAttribute(const pugi::xml_node& element)
{
    const bool outlineOnly =
        std::strcmp(element.attribute("fill").value(), "none") == 0 && element.attribute("stroke");
    return outlineOnly ? "stroke" : "fill";
}

// Red at half opacity gives "fill:#ff0000;opacity:0.5;". An invalid colour or a negative opacity
// means that the value isn't set, so it is left out.
QByteArray declaration(const char* name, const SvgClassStyle& style)
{
    QByteArray text;
    if (style.fill.isValid())
        text += QByteArray(name) + ':' + style.fill.name().toLatin1() + ';';
    if (style.opacity >= 0)
        text += "opacity:" + QByteArray::number(style.opacity) + ';';
    return text;
}

void paintInStyle(pugi::xml_node& element, const SvgClassStyle& style)
{
    const char* color = colorAttribute(element);
    if (style.fill.isValid())
        setAttribute(element, color, style.fill.name().toLatin1());
    if (style.opacity >= 0)
        setAttribute(element, "opacity", QByteArray::number(style.opacity));
    // The style attribute has priority over other attributes.
    if (const pugi::xml_attribute own = element.attribute("style"))
        setAttribute(element, "style", QByteArray(own.value()) + ';' + declaration(color, style));
}

void applyStyle(pugi::xml_document& document, const SvgStyle& style)
{
    if (style.isEmpty())
        return;
    forEachNode(document, [&](pugi::xml_node& node) {
        // If several classes of an element have a style, the last one in its attribute wins,
        // because it overwrites the values of the others.
        for (const QString& name : classesOf(node)) {
            const auto found = style.find(name);
            if (found != style.end())
                paintInStyle(node, *found);
        }
        if (!isNamed(node, "style"))
            return true;
        QByteArray rules = node.text().get();
        // Rules in a style element have priority over plain attributes, so the attributes set
        // above wouldn't be enough. Of equal rules the last counts, so these go to the end.
        for (auto rule = style.begin(); rule != style.end(); ++rule)
            rules += '.' + rule.key().toUtf8() + '{' + declaration("fill", *rule) + '}';
        node.text().set(rules.constData());
        return true;
    });
}

void reportOnce(const QString& path, const QString& reason)
{
    // Shared by all drawings until the program ends, so only the first fault of a path is logged.
    static QSet<QString> reported;
    if (reported.contains(path))
        return;
    reported.insert(path);
    KxLoggerLite::writeWarning("icons", QString("%1 is no icon: %2").arg(path, reason));
}

} // namespace

SvgDrawing::SvgDrawing(const QString& path)
{
    const QString fault = read(path);
    if (!fault.isEmpty())
        reportOnce(path, fault);
}

SvgDrawing SvgDrawing::fromText(const QByteArray& text)
{
    SvgDrawing drawing;
    drawing.take(text);
    return drawing;
}

QString SvgDrawing::read(const QString& path)
{
    QFile file(path);
    if (!file.open(QFile::ReadOnly))
        return "it can't be read";
    // The size is checked before reading, so that a huge file isn't loaded.
    return file.size() > MaximumFileSize ? "it is too large" : take(file.readAll());
}

QString SvgDrawing::take(const QByteArray& text)
{
    if (text.size() > MaximumFileSize)
        return "it is too large";
    pugi::xml_document document;
    const pugi::xml_parse_result result =
        document.load_buffer(text.constData(), size_t(text.size()), ParseOptions);
    const pugi::xml_node svg = document.document_element();
    if (!result || !isNamed(svg, "svg"))
        return result ? "it isn't SVG" : result.description();
    if (needsOtherFilesOrTooMuchMemory(document))
        return "it needs other files, or too much memory";
    m_work = svgWork(svg);
    if (m_work > MostSvgWork)
        return "it has too many shapes";
    const QSizeF size = sizeOf(svg);
    // An unknown size is -1 by -1 and passes here. The renderer determines it below.
    const bool fits = size.width() <= MaximumSide && size.height() <= MaximumSide;
    if (!fits)
        return "it is too large";

    // Uses the text that was checked, because entities and encodings could add other content.
    const QByteArray checked = textOf(document);
    // Rounding can also leave nothing: a width of 0.4 becomes 0, which the next check refuses.
    m_size = size.isEmpty() ? QSvgRenderer(checked).viewBox().size() : size.toSize();
    if (m_size.isEmpty())
        return "it has no size";
    m_text = checked;
    forEachNode(document, [this](const pugi::xml_node& node) {
        for (const QString& name : classesOf(node)) {
            if (!m_classes.contains(name))
                m_classes.append(name);
        }
        return true;
    });
    return QString();
}

QImage SvgDrawing::painted(const QSize& size, const SvgStyle& style) const
{
    if (isNull())
        return QImage();
    // A drawing of 48 by 24 gives 32 by 16 for a size of 32 by 32. An empty size gives a null
    // image.
    QImage image(m_size.scaled(size, Qt::KeepAspectRatio), QImage::Format_ARGB32_Premultiplied);
    if (image.isNull())
        return image;
    // A new image has undefined pixels, and the renderer only paints the shapes.
    image.fill(Qt::transparent);
    // Each call parses its own copy, because applyStyle changes the document.
    pugi::xml_document document;
    document.load_buffer(m_text.constData(), size_t(m_text.size()), ParseOptions);
    applyStyle(document, style);
    QSvgRenderer renderer(textOf(document));
    QPainter painter(&image);
    renderer.render(&painter);
    return image;
}
