/*
 * Reads the size of an SVG image, paints it, and estimates how many dashes painting it would draw.
 * Each function parses the text anew, so they share no state. For the estimate, Qt's renderer
 * paints on a DashCounter, which is paint device and paint engine in one: it ignores pixmaps and
 * text and measures the outlines.
 */
#include "platform/svg/SvgLibrary.h"

#include <QPaintEngine>
#include <QPainter>
#include <QPainterPath>
#include <QSvgRenderer>

#include <numeric>

namespace platform::svg {

namespace {

// Counts the dashes of everything that is painted on it, without painting it.
class DashCounter : public QPaintEngine, public QPaintDevice
{
public:
    // Claiming all features keeps QPainter from emulating missing ones, so paths arrive with their
    // original pen.
    DashCounter()
        : QPaintEngine(AllFeatures)
    {}

    double count = 0;

    bool begin(QPaintDevice*) override { return true; }
    bool end() override { return true; }
    Type type() const override { return User; }
    void updateState(const QPaintEngineState&) override {}
    void drawPixmap(const QRectF&, const QPixmap&, const QRectF&) override {}
    void drawTextItem(const QPointF&, const QTextItem&) override {}
    void drawPolygon(const QPointF* points, int size, PolygonDrawMode) override
    {
        QPainterPath path;
        path.addPolygon(QPolygonF(QVector<QPointF>(points, points + size)));
        drawPath(path);
    }
    void drawPath(const QPainterPath& path) override
    {
        const QPen pen = painter()->pen();
        const QVector<qreal> pattern = pen.dashPattern();
        // Qt gives dash patterns in units of the pen's width. With the pattern 3, 2 and the width
        // 2, a repeat is 10 long, so a path of length 100 adds 10. A solid pen has no pattern and
        // adds nothing. The minimum keeps the sum above 0 for dashed pens of width 0.
        const double sum = std::accumulate(pattern.begin(), pattern.end(), 0.0) * qMax(pen.widthF(), 1e-9);
        if (sum > 0)
            count += path.length() / sum;
    }

protected:
    QPaintEngine* paintEngine() const override { return const_cast<DashCounter*>(this); }
    int metric(PaintDeviceMetric metric) const override
    {
        if (metric == PdmDevicePixelRatioScaled)
            return int(devicePixelRatioFScale());
        return metric == PdmDevicePixelRatio ? 1 : 100;
    }
};

} // namespace

QSize corvane_svgSize(const QByteArray& text)
{
    const QSvgRenderer renderer(text);
    return renderer.isValid() ? renderer.viewBox().size() : QSize();
}

double corvane_svgDashes(const QByteArray& text)
{
    QSvgRenderer renderer(text);
    DashCounter counter;
    // Declared after the counter, so that the painter ends before its device is destroyed.
    QPainter painter(&counter);
    renderer.render(&painter);
    return counter.count;
}

void corvane_paintSvg(const QByteArray& text, QImage& image)
{
    QSvgRenderer renderer(text);
    QPainter painter(&image);
    // Stretches the drawing to the whole image and paints over its present content, so the caller
    // must fill the background first.
    renderer.render(&painter);
}

} // namespace platform::svg
