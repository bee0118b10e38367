/*
 * Shows a screenshot over its screen and turns mouse and keyboard input into a selected area. The
 * mouse handlers keep this area in m_part, in window coordinates; paintEvent() draws it and
 * chosen() converts it to pixels of the picture. Accepting or rejecting the dialog emits
 * finished(), which is passed on as decided().
 */
#include "GrabWindow.h"

#include "ui/draw/Scaling.h"

#include <QKeyEvent>
#include <QPainter>

namespace {

const QColor Shade(0, 0, 0, 110);
const QColor Outline(65, 127, 249);
// In pixels. A smaller area is treated as a click.
constexpr int SmallestPart = 4;

} // namespace

GrabWindow::GrabWindow(const QImage& picture, const QRect& screen, QWidget* parent)
    : QDialog(parent, Qt::FramelessWindowHint | Qt::WindowStaysOnTopHint)
    , m_picture(picture)
{
    setWindowTitle(tr("Screenshot"));
    setAccessibleDescription(tr("Drag to select an area. Press Enter for the whole screen, Esc to cancel."));
    setCursor(Qt::CrossCursor);
    setGeometry(screen);
    connect(this, &QDialog::finished, this, &GrabWindow::decided);
}

QImage GrabWindow::chosen() const
{
    // With a scaled display the picture has more pixels than the window. If it is 3840 wide in a
    // window of 1920, the scale is 2, and an area of 200x100 at (100, 50) is copied as 400x200 at
    // (200, 100).
    const qreal scale = qreal(m_picture.width()) / qMax(1, width());
    const QRectF part(m_part);
    return m_picture.copy(QRectF(part.topLeft() * scale, part.size() * scale).toRect());
}

void GrabWindow::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    painter.drawImage(rect(), m_picture);
    // Leaves the selected area out, so that only the rest is darkened.
    painter.setClipRegion(QRegion(rect()) - m_part);
    painter.fillRect(rect(), Shade);
    painter.setClipping(false);
    if (!m_part.isEmpty()) {
        painter.setPen(QPen(Outline, 2));
        painter.drawRect(m_part);
        return;
    }
    const QString hint = accessibleDescription();
    const QRect text = fontMetrics().boundingRect(rect(), Qt::AlignCenter, hint);
    painter.fillRect(text + Scaling::dpiScaledMargins(12, 8, 12, 8), Qt::black);
    painter.setPen(Qt::white);
    painter.drawText(text, Qt::AlignCenter, hint);
}

void GrabWindow::mousePressEvent(QMouseEvent* event)
{
    m_start = event->pos();
    m_part = QRect();
    update();
}

void GrabWindow::mouseMoveEvent(QMouseEvent* event)
{
    // normalized() allows dragging up or to the left. The intersection keeps the area inside the
    // window, as copy() would add empty pixels beyond the picture.
    m_part = QRect(m_start, event->pos()).normalized() & rect();
    update();
}

void GrabWindow::mouseReleaseEvent(QMouseEvent*)
{
    // After a mere click the window stays open, so a double click can still follow.
    if (m_part.width() >= SmallestPart && m_part.height() >= SmallestPart)
        accept();
}

void GrabWindow::mouseDoubleClickEvent(QMouseEvent*)
{
    takeAll();
}

void GrabWindow::keyPressEvent(QKeyEvent* event)
{
    if (event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter)
        takeAll();
    else
        QDialog::keyPressEvent(event);
}

void GrabWindow::takeAll()
{
    m_part = rect();
    accept();
}

#include "moc_GrabWindow.cpp"
