#include "platform/svg/SvgLibrary.h"

#include <QPainter>
#include <QSvgRenderer>

namespace platform::svg {

QSize corvane_svgSize(const QByteArray& text)
{
    const QSvgRenderer renderer(text);
    return renderer.isValid() ? renderer.viewBox().size() : QSize();
}

void corvane_paintSvg(const QByteArray& text, QImage& image)
{
    QSvgRenderer renderer(text);
    QPainter painter(&image);
    renderer.render(&painter);
}

} // namespace platform::svg
