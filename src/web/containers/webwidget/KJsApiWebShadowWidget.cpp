#include "web/containers/webwidget/KJsApiWebShadowWidget.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBorder.h"
#include "ui/windows/NuvoBoxShadow.h"

#include <QPainter>

using namespace KDrawHelper;

namespace {

// A colour of the skin, or one colour each for light and dark skins.
struct FrameColor
{
    QColor current() const
    {
        const QColor own = isDarkSkin() ? dark : light;
        if (token.isEmpty())
            return own;
        return getColorFromTheme("CommonPalette", token, getColorFromTheme("CommonThemePalette", token, own));
    }

    QString token;
    QColor light, dark;
};

QColor colorOf(const QVariantMap& params, const char* key, const QColor& usual)
{
    const QColor color(params.value(key).toString());
    return color.isValid() ? color : usual;
}

} // namespace

class KJsApiWebShadowWidget::FramedShadow : public NuvoBoxShadow
{
public:
    explicit FramedShadow(QObject* parent)
        : NuvoBoxShadow(parent, 0, 0, 0, QColor(), 0)
    {}

    void read(const QVariantMap& params)
    {
        const auto length = [&params](const char* key, int usual) {
            return scaled(params.value(key, usual).toInt());
        };
        setRadius(length("radius", 0));
        setOffset(length("offsetX", 5), length("offsetY", 5));
        setBlur(length("blurRadius", 32));
        setSpread(length("spreadRadius", 5));
        setColor(colorOf(params, "shadowColor", QColor(0x0D, 0x0D, 0x14)));
        const QColor line(0x0D, 0x0D, 0x15);
        fill = {params.value("zqFillColor").toString(), colorOf(params, "fillColor", Qt::white),
                colorOf(params, "darkFillColor", Qt::white)};
        border = {params.value("zqBorderColor").toString(), colorOf(params, "borderColor", line),
                  colorOf(params, "darkBorderColor", line)};
    }

    // Includes the width of the frame.
    QMargins shadowMargins() const override
    {
        const QMargins margins = NuvoBoxShadow::shadowMargins();
        const int frame = radius();
        return QMargins(qMax(margins.left(), frame), qMax(margins.top(), frame), qMax(margins.right(), frame),
                        qMax(margins.bottom(), frame));
    }

    void draw(QPainter* painter, const QRect& window) const override
    {
        NuvoBoxShadow::draw(painter, window);
        const int frame = radius();
        drawBackGroundPlus(painter, caculateClientRect(window).adjusted(-frame, -frame, frame, frame),
                           fill.current(), border.current(), frame, AllCorners);
    }

    FrameColor fill, border;
};

KJsApiWebShadowWidget::KJsApiWebShadowWidget(QWidget* host)
    : NuvoOuterShadow(host ? host->parentWidget() : nullptr, host)
    , m_shadow(new FramedShadow(this))
{
    m_shadow->read({});
    setShadow(m_shadow);
    if (host)
        connect(host, &QObject::destroyed, this, &QObject::deleteLater);
}

KJsApiWebShadowWidget::~KJsApiWebShadowWidget() = default;

void KJsApiWebShadowWidget::init(const QVariantMap& params)
{
    m_shadow->read(params);
    resetGeometry();
}

void KJsApiWebShadowWidget::setResizeable(bool resizeable)
{
    setResizeEnabled(resizeable);
}

void KJsApiWebShadowWidget::updateFillColor(QColor color)
{
    m_shadow->fill.light = m_shadow->fill.dark = color.isValid() ? color : QColor(Qt::white);
    update();
}

#include "moc_KJsApiWebShadowWidget.cpp"
