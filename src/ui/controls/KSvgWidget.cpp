/*
 * Renders an SVG image through a renderer that the widget owns and repaints whenever the renderer
 * asks for it, as it does for the frames of an animation.
 */
#include "ui/controls/KSvgWidget.h"

#include <QPainter>
#include <QStyleOption>
#include <QSvgRenderer>

KSvgWidget::KSvgWidget(QWidget* parent)
    : QWidget(parent)
    , m_renderer(new QSvgRenderer(this))
{
    connect(m_renderer, &QSvgRenderer::repaintNeeded, this, QOverload<>::of(&KSvgWidget::update));
}

KSvgWidget::KSvgWidget(const QString& file, QWidget* parent)
    : KSvgWidget(parent)
{
    load(file);
}

KSvgWidget::~KSvgWidget() = default;

QSvgRenderer* KSvgWidget::renderer() const
{
    return m_renderer;
}

void KSvgWidget::load(const QString& file)
{
    m_renderer->load(file);
    // The size hint depends on the loaded image, so layouts must ask for it again.
    updateGeometry();
}

void KSvgWidget::load(const QByteArray& contents)
{
    m_renderer->load(contents);
    updateGeometry();
}

QSize KSvgWidget::sizeHint() const
{
    return m_renderer->isValid() ? m_renderer->defaultSize() : QSize(128, 64);
}

void KSvgWidget::paintEvent(QPaintEvent*)
{
    QStyleOption option;
    option.initFrom(this);
    QPainter painter(this);
    // Lets the style paint its background first, beneath the image.
    style()->drawPrimitive(QStyle::PE_Widget, &option, &painter, this);
    m_renderer->render(&painter);
}

#include "moc_KSvgWidget.cpp"
