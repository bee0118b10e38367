/*
 * Shows a progress ring in place of the icon while something is loading. The first
 * setLoading(true) creates the ring as a child widget, and later calls only show or hide it.
 * Meanwhile, paintEvent() leaves out the icon, and resizeEvent() keeps the ring at the icon's
 * size.
 */
#include "ui/controls/NuvoLoadingIconGroup.h"

#include "ui/controls/NuvoProgressRing.h"
#include "ui/draw/DesignPixels.h"

#include <QHBoxLayout>

NuvoLoadingIconGroup::NuvoLoadingIconGroup(QWidget* parent)
    : NuvoIconWidget(parent)
{}

NuvoLoadingIconGroup::~NuvoLoadingIconGroup() = default;

bool NuvoLoadingIconGroup::isLoading() const
{
    return m_isLoading;
}

void NuvoLoadingIconGroup::setLoading(bool loading)
{
    m_isLoading = loading;
    if (loading)
        ensureLoadingWidget();
    // There is no ring if loading has never been switched on.
    if (m_loadingWidget)
        m_loadingWidget->setVisible(loading);
    update();
}

void NuvoLoadingIconGroup::ensureLoadingWidget()
{
    // The ring and its layout are created once, as a widget can have only one layout.
    if (m_loadingWidget)
        return;
    auto* const layout = new QHBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(0);
    layout->setAlignment(Qt::AlignCenter);
    m_loadingWidget = new NuvoProgressRing(this, true);
    m_loadingWidget->setRadius(scaled(8));
    m_loadingWidget->setBorderWidth(scaled(2));
    m_loadingWidget->setWaitingTailStyle(true);
    m_loadingWidget->setPercentageTextFormat(NuvoProgressRing::PTF_None);
    m_loadingWidget->setFixedSize(adaptedIconSize());
    layout->addWidget(m_loadingWidget);
}

void NuvoLoadingIconGroup::paintEvent(QPaintEvent* event)
{
    // The ring is a child and paints itself, so the icon must not appear behind it.
    if (!m_isLoading)
        NuvoIconWidget::paintEvent(event);
}

void NuvoLoadingIconGroup::resizeEvent(QResizeEvent* event)
{
    NuvoIconWidget::resizeEvent(event);
    if (m_loadingWidget)
        m_loadingWidget->setFixedSize(adaptedIconSize());
}

#include "moc_NuvoLoadingIconGroup.cpp"
