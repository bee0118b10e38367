#pragma once

class QPainterPath;

// Adds the lines and curves of a path element's attribute "d". Returns false if the text is damaged,
// too long or contains quadratic curves, which icons rarely have. The path is then incomplete.
bool readSvgPath(const char* text, QPainterPath& path);
