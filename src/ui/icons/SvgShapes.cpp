/*
 * Paints simple SVG drawings in two passes. readShapes() first walks the tree, lets
 * readAttribute() interpret the attributes, and collects each visible shape as a path with its
 * final look. paintSvgShapes() then paints this list in the order of the document, so later shapes
 * cover earlier ones. The painter is created only after the whole tree was accepted, which is why
 * an unsupported element deep inside still leaves the image unchanged.
 */
#include "ui/icons/SvgShapes.h"

#include "ui/icons/SvgNumbers.h"
#include "ui/icons/SvgPath.h"

#include <QImage>
#include <QPainter>
#include <QPainterPath>

#include <pugixml.hpp>

#include <algorithm>
#include <cstring>
#include <vector>

namespace {

// Groups in more groups than this are left to Qt.
constexpr int MaximumDepth = 8;

// Reads a text that is one number.
bool readNumber(const char* text, double& number)
{
    // Anything behind the number makes this fail, such as the unit in "2px".
    SvgNumbers numbers(text);
    return numbers.take(number) && numbers.isAtEnd();
}

bool readOpacity(const char* text, double& opacity)
{
    return readNumber(text, opacity) && opacity >= 0 && opacity <= 1;
}

// How an element is painted. Elements inherit it from the group around them.
struct Look
{
    QColor fill = Qt::black; // invalid for "none"
    double fillOpacity = 1;
    Qt::FillRule fillRule = Qt::WindingFill;
    // Invalid by default, so a shape has no outline unless it or a group around it sets a colour.
    QColor stroke;
    double strokeOpacity = 1;
    double strokeWidth = 1;
    Qt::PenCapStyle cap = Qt::FlatCap;
    Qt::PenJoinStyle join = Qt::SvgMiterJoin;
    // The product of the element's own opacity and those of the groups around it.
    double opacity = 1;
};

// Where a circle or rectangle is.
struct Place
{
    double cx = 0, cy = 0, r = 0;
    // rx rounds the corners in both directions. There is no ry, so an element with that attribute
    // isn't supported.
    double x = 0, y = 0, width = 0, height = 0, rx = 0;
};

struct Shape
{
    QPainterPath path;
    Look look;
};

bool isNamed(const char* name, const char* other)
{
    return std::strcmp(name, other) == 0;
}

// Returns a pointer into the table, or null if it has no such name. The table must therefore
// outlive the result.
template<typename Value, std::size_t size>
const Value* find(const std::pair<const char*, Value> (&table)[size], const char* name)
{
    const auto found = std::find_if(std::begin(table), std::end(table),
                                    [name](const auto& entry) { return isNamed(entry.first, name); });
    return found == std::end(table) ? nullptr : &found->second;
}

// Leaves the value as it was if the table doesn't contain the name.
template<typename Value, std::size_t size>
bool choose(const std::pair<const char*, Value> (&table)[size], const char* name, Value& value)
{
    const Value* const found = find(table, name);
    if (found)
        value = *found;
    return found;
}

// Both "none" and an unknown colour make the colour invalid, but only "none" counts as read.
bool readColor(const char* text, QColor& color)
{
    const bool isNone = isNamed(text, "none");
    color = isNone ? QColor() : QColor(QLatin1String(text));
    // Qt expects the alpha of eight digits first, CSS expects it last. Qt would read "#ff000080",
    // a half-transparent red, as an opaque dark blue, so longer forms are refused.
    const bool hasAlpha = text[0] == '#' && std::strlen(text) > std::strlen("#rrggbb");
    return isNone || (color.isValid() && !hasAlpha);
}

// Reads an attribute. Returns false if its name or value isn't supported.
bool readAttribute(const char* name, const char* text, Look& look, Place& place)
{
    static constexpr std::pair<const char*, double Place::*> Lengths[] = {
        {"cx", &Place::cx}, {"cy", &Place::cy},       {"r", &Place::r},           {"x", &Place::x},
        {"y", &Place::y},   {"width", &Place::width}, {"height", &Place::height}, {"rx", &Place::rx},
    };
    static constexpr std::pair<const char*, Qt::FillRule> FillRules[] = {
        {"nonzero", Qt::WindingFill},
        {"evenodd", Qt::OddEvenFill},
    };
    static constexpr std::pair<const char*, Qt::PenCapStyle> Caps[] = {
        {"butt", Qt::FlatCap},
        {"round", Qt::RoundCap},
        {"square", Qt::SquareCap},
    };
    static constexpr std::pair<const char*, Qt::PenJoinStyle> Joins[] = {
        {"miter", Qt::SvgMiterJoin},
        {"round", Qt::RoundJoin},
        {"bevel", Qt::BevelJoin},
    };
    // Accepted without looking at the value. readShapes() reads "d" itself and paintSvgShapes()
    // reads "viewBox". A class can't change the look, because a style element makes readShapes()
    // fail.
    for (const char* const other : {"d", "class", "id", "viewBox", "xmlns"}) {
        if (isNamed(name, other))
            return true;
    }
    // Also applies to the svg element and to groups, where the numbers are checked but have no
    // effect. A root with the width "24px" is therefore refused.
    if (const auto length = find(Lengths, name))
        return readNumber(text, place.**length);
    if (isNamed(name, "fill"))
        return readColor(text, look.fill);
    if (isNamed(name, "stroke"))
        return readColor(text, look.stroke);
    if (isNamed(name, "fill-opacity"))
        return readOpacity(text, look.fillOpacity);
    if (isNamed(name, "stroke-opacity"))
        return readOpacity(text, look.strokeOpacity);
    if (isNamed(name, "stroke-width"))
        return readNumber(text, look.strokeWidth) && look.strokeWidth >= 0;
    if (isNamed(name, "fill-rule"))
        return choose(FillRules, text, look.fillRule);
    if (isNamed(name, "stroke-linecap"))
        return choose(Caps, text, look.cap);
    if (isNamed(name, "stroke-linejoin"))
        return choose(Joins, text, look.join);
    // Unlike the other properties, opacity is multiplied instead of replaced: 0.5 on a group and
    // 0.5 on its shape give 0.25. An unknown attribute also ends here, multiplies by 1 and returns
    // false.
    double opacity = 1;
    const bool isRead = isNamed(name, "opacity") && readOpacity(text, opacity);
    look.opacity *= opacity;
    return isRead;
}

// Adds the shapes of an element and of those in it. Returns false if one isn't supported.
bool readShapes(const pugi::xml_node& element, Look look, int depth, std::vector<Shape>& shapes)
{
    // Starts at zero for each element, because positions aren't inherited. The look is, and as a
    // copy: changes reach the children but not the siblings.
    Place place;
    for (const pugi::xml_attribute& attribute : element.attributes()) {
        if (!readAttribute(attribute.name(), attribute.value(), look, place))
            return false;
    }
    const char* const name = element.name();
    // Only the root can be an svg element, so a nested one fails below.
    if (isNamed(name, depth == 0 ? "svg" : "g")) {
        const auto children = element.children();
        // Stops at the first unsupported child. Nodes that aren't elements, such as comments and
        // line breaks, are skipped.
        return depth < MaximumDepth &&
               std::all_of(children.begin(), children.end(), [&](const pugi::xml_node& child) {
                   return child.type() != pugi::node_element || readShapes(child, look, depth + 1, shapes);
               });
    }
    if (element.first_child()) // it can be an animation
        return false;
    // A rectangle without a positive width and height matches neither of the first two branches
    // and fails in the last.
    QPainterPath path;
    if (isNamed(name, "circle"))
        path.addEllipse(QPointF(place.cx, place.cy), place.r, place.r);
    else if (isNamed(name, "rect") && place.width > 0 && place.height > 0)
        path.addRoundedRect(place.x, place.y, place.width, place.height, place.rx, place.rx);
    else if (!isNamed(name, "path") || !readSvgPath(element.attribute("d").value(), path))
        return false;
    // fillPath() takes the rule from the path, not from the painter.
    path.setFillRule(look.fillRule);
    // An invisible shape is left out but still counts as supported.
    if (look.opacity > 0)
        shapes.push_back({path, look});
    return true;
}

} // namespace

bool paintSvgShapes(const pugi::xml_node& svg, QImage& image)
{
    QPointF corner;
    QPointF size;
    SvgNumbers viewBox(svg.attribute("viewBox").value());
    std::vector<Shape> shapes;
    // The view box needs exactly four numbers. The minimum of 1 also keeps the divisions below
    // away from zero.
    if (!viewBox.take(corner) || !viewBox.take(size) || !viewBox.isAtEnd() || size.x() < 1 || size.y() < 1 ||
        !readShapes(svg, Look(), 0, shapes))
        return false;
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    // A view box of "0 0 24 24" on an image of 48 x 48 pixels gives a scale of 2. Each direction
    // has its own scale, so other proportions are stretched to fill the image.
    painter.scale(image.width() / size.x(), image.height() / size.y());
    // Called after scale(), so it works in units of the view box: its corner lands on the image's
    // top left pixel.
    painter.translate(-corner);
    for (const auto& [path, look] : shapes) {
        if (look.fill.isValid()) {
            // setOpacity() replaces the previous value, so fill and stroke each set their own.
            painter.setOpacity(look.opacity * look.fillOpacity);
            painter.fillPath(path, look.fill);
        }
        // Painted after the fill, so that the inner half of the line isn't covered.
        if (look.stroke.isValid() && look.strokeWidth > 0) {
            QPen pen(look.stroke, look.strokeWidth, Qt::SolidLine, look.cap, look.join);
            // The default of SVG. Qt's own is 2, which would cut off sharp corners earlier.
            pen.setMiterLimit(4);
            painter.setOpacity(look.opacity * look.strokeOpacity);
            painter.strokePath(path, pen);
        }
    }
    return true;
}
