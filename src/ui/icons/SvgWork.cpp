#include "ui/icons/SvgWork.h"

#include "ui/icons/SvgNames.h"

#include <QHash>

#include <optional>
#include <vector>

namespace {

// The lengths of text that take as long as a shape: of paths and letters, and of style rules, which Qt
// compares with each element.
constexpr std::size_t TextLength = 32;
constexpr std::size_t StyleLength = 4;

// Returns whether the node is the text between two shapes, usually a line break, which Qt doesn't paint.
// Returns false for text behind other text, such as after a comment, because there can be any number of them.
bool isBetweenShapes(const pugi::xml_node& node)
{
    const pugi::xml_node parent = node.parent();
    const pugi::xml_node previous = node.previous_sibling();
    return node.type() == pugi::node_pcdata && (!previous || previous.type() == pugi::node_element) &&
           (isNamed(parent, "g") || isNamed(parent, "svg") || isNamed(parent, "defs"));
}

// Returns the work for the element without those inside it.
int ownWork(const pugi::xml_node& node)
{
    // The size of embedded bitmaps has its own limit.
    if (isNamed(node, "image"))
        return 1;
    std::size_t length = std::strlen(node.value());
    for (const pugi::xml_attribute& attribute : node.attributes())
        length += std::strlen(attribute.value());
    return (isBetweenShapes(node) ? 0 : 1) +
           int(length / (isNamed(node.parent(), "style") ? StyleLength : TextLength));
}

// The elements by their IDs. If several have the same ID, the element is null, because Qt can use any of
// them.
QHash<QByteArray, pugi::xml_node> elementsOf(const pugi::xml_node& svg)
{
    QHash<QByteArray, pugi::xml_node> elements;
    for (pugi::xml_node node = svg; node;) {
        const QByteArray id = node.attribute("id").value();
        if (const bool isKnown = elements.contains(id); !id.isEmpty())
            elements[id] = isKnown ? pugi::xml_node() : node;
        pugi::xml_node next = node.first_child();
        for (; !next && node && node != svg; node = node.parent())
            next = node.next_sibling();
        node = next;
    }
    return elements;
}

} // namespace

int svgWork(const pugi::xml_node& svg)
{
    struct Part
    {
        pugi::xml_node node;
        bool hasNext; // whether its siblings behind it are still to be counted, too
    };
    std::vector<Part> waiting{{svg, false}};
    std::optional<QHash<QByteArray, pugi::xml_node>> elements; // searched only once, also if there are none
    int work = 0;
    while (!waiting.empty() && work <= MostSvgWork) {
        const auto [node, hasNext] = waiting.back();
        waiting.pop_back();
        work += ownWork(node);
        if (hasNext && node.next_sibling())
            waiting.push_back({node.next_sibling(), true});
        if (node.first_child())
            waiting.push_back({node.first_child(), true});
        if (!isNamed(node, "use"))
            continue;
        if (!elements)
            elements = elementsOf(svg);
        for (const pugi::xml_attribute& attribute : node.attributes()) {
            const bool isReference = std::strcmp(localName(attribute.name()), "href") == 0;
            const auto used = elements->constFind(QByteArray(attribute.value()).trimmed().mid(1));
            if (!isReference || used == elements->constEnd())
                continue;
            if (!*used)
                return MostSvgWork + 1;
            waiting.push_back({*used, false});
        }
    }
    return work;
}
