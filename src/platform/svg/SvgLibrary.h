#pragma once

#include "platform/LibraryFunction.h"

#include <QByteArray>
#include <QImage>

// SVG drawings with Qt's SVG module, in the library corvane-svg. It is loaded by the first call, because most
// programs only show icons of plain shapes, which don't need it.
namespace platform::svg {

extern "C" {
// Returns the size of the drawing's view box, or an invalid size if the text isn't SVG. The size of a blank
// drawing can be empty.
Q_DECL_EXPORT QSize corvane_svgSize(const QByteArray& text);
// Returns the number of dashes in the drawing's outlines. Painting them takes long, and a single outline can
// have any number.
Q_DECL_EXPORT double corvane_svgDashes(const QByteArray& text);
// Paints the drawing on the whole image.
Q_DECL_EXPORT void corvane_paintSvg(const QByteArray& text, QImage& image);
}

inline LibraryFunction<decltype(corvane_svgSize)> size("libcorvane-svg.so", "corvane_svgSize");
inline LibraryFunction<decltype(corvane_svgDashes)> dashes("libcorvane-svg.so", "corvane_svgDashes");
inline LibraryFunction<decltype(corvane_paintSvg)> paint("libcorvane-svg.so", "corvane_paintSvg");

} // namespace platform::svg
