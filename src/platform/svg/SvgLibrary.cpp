#include "platform/svg/SvgLibrary.h"

#include <QPainter>
#include <QSvgRenderer>

namespace platform::svg {

QSize corvane_svgSize(const QByteArray& text)
{
    return QSvgRenderer(text).viewBox().size();
}

void corvane_paintSvg(const QByteArray& text, QImage& image)
{
    QSvgRenderer renderer(text);
    QPainter painter(&image);
    renderer.render(&painter);
}

} // namespace platform::svg
