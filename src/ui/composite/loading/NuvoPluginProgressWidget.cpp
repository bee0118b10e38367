/*
 * Paints a flat bar whose filled part, starting at the left edge, follows the last progress value
 * it was given.
 */
#include "ui/composite/loading/NuvoPluginProgressWidget.h"

#include "ui/draw/DesignPixels.h"

#include <QPainter>

NuvoPluginProgressWidget::NuvoPluginProgressWidget(QWidget* parent)
    : QWidget(parent)
{
    setFixedHeight(scaled(2));
}

NuvoPluginProgressWidget::~NuvoPluginProgressWidget() = default;

void NuvoPluginProgressWidget::resetProgress()
{
    onDownloadProgress(0);
}

void NuvoPluginProgressWidget::onDownloadProgress(double progress)
{
    // The value is stored as it comes; paintEvent() limits it to the range from 0 to 1.
    m_progress = progress;
    update();
}

void NuvoPluginProgressWidget::paintEvent(QPaintEvent* /*event*/)
{
    const QString palette = QStringLiteral("CommonThemePalette");
    QPainter painter(this);
    painter.fillRect(rect(), KDrawHelper::getColorFromTheme(palette, QStringLiteral("zq-color-fill-medium"),
                                                            QColor(0xDB, 0xDB, 0xDB)));
    // A width of 301 and a progress of 0.5 give 150.5, cut to 150 pixels; a progress of 1.5 fills
    // the whole width.
    const QRect done(0, 0, int(width() * qBound(0.0, m_progress, 1.0)), height());
    painter.fillRect(
        done, KDrawHelper::getColorFromTheme(palette, QStringLiteral("zq-color-line-public"), QColor()));
}

#include "moc_NuvoPluginProgressWidget.cpp"
