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

// The outlines of all shapes, as they are painted. A single one can have any number of dashes.
struct SvgOutlines
{
    double dashes = 0;
    double points = 0; // between short lines, of which curves consist. Stops counting above MostSvgPoints.
};

SvgOutlines svgOutlines(const QByteArray& text);
constexpr double MostSvgDashes = 2000;
constexpr double MostSvgPoints = 10'000; // can take half a second
