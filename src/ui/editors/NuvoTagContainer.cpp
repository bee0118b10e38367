#include "ui/editors/NuvoTagContainer.h"

#include "ui/draw/DesignPixels.h"
#include "ui/editors/NuvoTagWidget.h"

#include <QHBoxLayout>
#include <QScrollArea>
#include <QScrollBar>
#include <QWheelEvent>

#include <utility>

NuvoTagContainer::NuvoTagContainer(QWidget* parent)
    : QLineEdit(parent)
    , m_area(new QScrollArea(this))
{
    auto* const layout = new QHBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(0);
    layout->addWidget(m_area);

    auto* const strip = new QWidget;
    strip->setAutoFillBackground(false);
    m_tagLayout = new QHBoxLayout(strip);
    m_tagLayout->setContentsMargins(0, 0, 0, 0);
    m_tagLayout->setSpacing(scaled(4));
    m_tagLayout->setAlignment(Qt::AlignLeft | Qt::AlignVCenter);
    m_tagLayout->setSizeConstraint(QLayout::SetMinimumSize);

    m_area->setWidgetResizable(true);
    m_area->setFrameShape(QFrame::NoFrame);
    m_area->setFocusPolicy(Qt::NoFocus);
    m_area->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    m_area->setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    m_area->setWidget(strip);
    strip->setAutoFillBackground(false); // setWidget() has turned it on
    m_area->viewport()->setAutoFillBackground(false);
    m_area->viewport()->setCursor(Qt::ArrowCursor);
    m_area->viewport()->installEventFilter(this);
    strip->installEventFilter(this);
}

bool NuvoTagContainer::contains(const QString& text) const
{
    return std::any_of(m_tags.begin(), m_tags.end(),
                       [&](const NuvoTagWidget* tag) { return tag && tag->text() == text; });
}

QStringList NuvoTagContainer::texts() const
{
    QStringList texts;
    for (const NuvoTagWidget* const tag : m_tags) {
        if (tag)
            texts << tag->text();
    }
    return texts;
}

void NuvoTagContainer::add(NuvoTagWidget* tag)
{
    m_tags.removeAll(nullptr);
    m_tagLayout->addWidget(tag);
    setTabOrder(m_tags.isEmpty() ? this : static_cast<QWidget*>(m_tags.last()), tag);
    m_tags.append(tag);
    tag->show();
    // Delayed until the chip has its position.
    QMetaObject::invokeMethod(
        tag, [this, tag] { m_area->ensureWidgetVisible(tag, 0, 0); }, Qt::QueuedConnection);
}

void NuvoTagContainer::paintEvent(QPaintEvent* /*event*/) {}

void NuvoTagContainer::mousePressEvent(QMouseEvent* event)
{
    QLineEdit::mousePressEvent(event);
    // The clicks on a chip arrive here, too.
    const QWidget* const strip = m_area->widget();
    m_isPressedBeside =
        event->button() == Qt::LeftButton && !strip->childAt(strip->mapFrom(this, event->pos()));
}

void NuvoTagContainer::mouseReleaseEvent(QMouseEvent* event)
{
    QLineEdit::mouseReleaseEvent(event);
    if (std::exchange(m_isPressedBeside, false))
        Q_EMIT clickedBeside(event->globalPos());
}

bool NuvoTagContainer::eventFilter(QObject* watched, QEvent* event)
{
    if (event->type() != QEvent::Wheel)
        return QLineEdit::eventFilter(watched, event);
    QScrollBar* const bar = m_area->horizontalScrollBar();
    if (bar->maximum() == 0)
        return false;
    const QPoint angle = static_cast<QWheelEvent*>(event)->angleDelta();
    const int turned = angle.x() ? angle.x() : angle.y();
    bar->setValue(bar->value() + (isRightToLeft() ? turned : -turned) / 2);
    event->accept();
    return true;
}

#include "moc_NuvoTagContainer.cpp"
