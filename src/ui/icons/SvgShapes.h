#pragma once

class QImage;

namespace pugi {
class xml_node;
}

// Paints a drawing on the whole image if it consists of paths, circles and rectangles in plain colours, like
// most icons. Otherwise, returns false and leaves the image unchanged. Qt's SVG module takes several times as
// long.
bool paintSvgShapes(const pugi::xml_node& svg, QImage& image);
