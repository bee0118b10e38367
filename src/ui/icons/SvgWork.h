#pragma once

class QByteArray;

namespace pugi {
class xml_node;
}

// Returns how long it takes to paint the drawing, as the number of simple shapes that would take the same
// time. An element counts each time that the drawing uses it, so a small file can contain billions of shapes.
// Stops counting above MostSvgWork.
int svgWork(const pugi::xml_node& svg);

constexpr int MostSvgWork = 10'000;
