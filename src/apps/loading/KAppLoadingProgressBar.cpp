#include "apps/loading/KAppLoadingProgressBar.h"

#include "ui/draw/KDrawHelperTheme.h"

#include <QPainter>

namespace {

const QString ThemeClass = QStringLiteral("KAppLoadingProgressBar");

QLinearGradient usualGradient(int width)
{
    QLinearGradient gradient(0, 0, width, 0);
    gradient.setStops({{0, 0xFF5BB5FF}, {0.28, 0xFF6E2CFF}, {0.7, 0xFFA04CFF}, {1, 0xFFFF65E0}});
    return gradient;
}

} // namespace

KAppLoadingProgressBar::KAppLoadingProgressBar(QWidget* parent)
    : QProgressBar(parent)
{
    setTextVisible(false);
}

KAppLoadingProgressBar::~KAppLoadingProgressBar() = default;

void KAppLoadingProgressBar::setChunkColor(const QColor& color)
{
    m_chunk = color;
    update();
}

void KAppLoadingProgressBar::setbgColor(const QColor& color)
{
    m_background = color;
    update();
}

void KAppLoadingProgressBar::setRadius(int x, int y)
{
    m_radius = QSize(x, y);
    update();
}

QBrush KAppLoadingProgressBar::chunkBrush() const
{
    const QString gradientClass = property("themeClassName").toString();
    if (!gradientClass.isEmpty())
        return KDrawHelper::getGradientFromTheme(gradientClass, "progressBar", usualGradient(width()));
    return m_chunk.isValid() ? m_chunk : KDrawHelper::getColorFromTheme(ThemeClass, "chunk", 0x417FF9);
}

void KAppLoadingProgressBar::paintEvent(QPaintEvent*)
{
    const QColor usualBackground =
        KDrawHelper::getColorFromTheme(ThemeClass, "background", QColor(54, 66, 90, 26));
    // The value is -1 until it has been set.
    const int percent = qBound(0, value(), 100);
    const bool isRound = m_radius.width() > 0 || m_radius.height() > 0;
    QRectF done = rect();
    done.setWidth(isRound ? done.width() * percent / 100 : width() * percent / 100);
    if (isRightToLeft())
        done.moveRight(width());

    QPainter painter(this);
    painter.setPen(Qt::NoPen);
    painter.setRenderHint(QPainter::Antialiasing, isRound);
    painter.setBrush(m_background.isValid() ? m_background : usualBackground);
    painter.drawRoundedRect(rect(), m_radius.width(), m_radius.height());
    painter.setBrush(chunkBrush());
    if (percent > 0)
        painter.drawRoundedRect(done, m_radius.width(), m_radius.height());
}

#include "moc_KAppLoadingProgressBar.cpp"
