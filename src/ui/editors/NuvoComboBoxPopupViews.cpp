/*
 * Supplies what a combo box's popup displays in place of its items: a centred text or, while
 * loading, a ring beside it. The label is created with the first text that isn't empty, the ring
 * when the loading view is first shown, and whichever comes first also creates the layout. The
 * loading view reuses the base class's label code and changes just the layout's direction and the
 * label's index.
 */
#include "ui/editors/NuvoComboBoxPopupViews.h"

#include "ui/controls/NuvoLabel.h"
#include "ui/controls/NuvoProgressRing.h"
#include "ui/draw/DesignPixels.h"
#include "ui/editors/NuvoComboBox.h"

#include <QBoxLayout>

NuvoComboBoxPopupEmptyView::NuvoComboBoxPopupEmptyView(NuvoComboBox* comboBox, QWidget* popup)
    : QWidget(popup)
    , m_comboBox(comboBox)
{}

// Called on demand and not by the constructor, where a virtual call wouldn't reach the loading
// view's override.
void NuvoComboBoxPopupEmptyView::ensureLayout()
{
    if (m_layout)
        return;
    m_layout = new QVBoxLayout(this);
    m_layout->setContentsMargins(0, 0, 0, 0);
    m_layout->setSpacing(0);
    // Not Qt::AlignVCenter, because wrapped text needs the height.
    m_layout->setAlignment(Qt::AlignHCenter);
}

int NuvoComboBoxPopupEmptyView::labelIndex() const
{
    return 0;
}

void NuvoComboBoxPopupEmptyView::ensurePlaceholderLabel()
{
    if (m_label)
        return;
    ensureLayout();
    m_label = new NuvoLabel(this);
    const bool isClean = m_comboBox && m_comboBox->getThemeSupports()->getCleanSurfaceFlag();
    QString themeClass =
        NuvoComboBox::resolvePartThemeClass(m_comboBox, QStringLiteral("_Popup_Placeholder"), isClean);
    if (!KDrawHelper::hasThemeClass(themeClass))
        themeClass = QStringLiteral("NuvoLabel");
    m_label->applyThemeClass(themeClass);
    m_label->setWordWrap(true);
    m_label->setMultiLinesTextAutoElide(true);
    m_label->setAlignment(Qt::AlignCenter);
    m_label->setAttribute(Qt::WA_TransparentForMouseEvents);
    // The loading view asks for index 1, but its layout is empty if the text comes before the
    // ring. The label then goes to 0, and the ring, inserted at 0 later, pushes it to 1.
    m_layout->insertWidget(qMin(labelIndex(), m_layout->count()), m_label, 0, Qt::AlignCenter);
}

QString NuvoComboBoxPopupEmptyView::text() const
{
    return m_label ? m_label->text() : QString();
}

// An empty text never creates a label; it clears and hides an existing one.
void NuvoComboBoxPopupEmptyView::setText(const QString& text)
{
    if (!text.isEmpty())
        ensurePlaceholderLabel();
    if (!m_label)
        return;
    m_label->setText(text);
    m_label->setVisible(!text.isEmpty());
}

QSize NuvoComboBoxPopupEmptyView::sizeHint() const
{
    return QSize(QWidget::sizeHint().width(), scaled(129));
}

void NuvoComboBoxPopupLoadingView::ensureLayout()
{
    if (m_layout)
        return;
    m_layout = new QHBoxLayout(this);
    m_layout->setContentsMargins(0, 0, 0, 0);
    m_layout->setSpacing(scaled(8));
    // Not Qt::AlignVCenter, because wrapped text needs the height.
    m_layout->setAlignment(Qt::AlignHCenter);
}

int NuvoComboBoxPopupLoadingView::labelIndex() const
{
    return 1;
}

QSize NuvoComboBoxPopupLoadingView::sizeHint() const
{
    return QSize(QWidget::sizeHint().width(), scaled(118));
}

void NuvoComboBoxPopupLoadingView::showEvent(QShowEvent* event)
{
    QWidget::showEvent(event);
    if (m_ring)
        return;
    ensureLayout();
    m_ring = new NuvoProgressRing(this, true);
    m_ring->setFixedSize(Scaling::dpiScaledSize(16, 16));
    m_ring->setRadius(scaled(8));
    m_ring->setBorderWidth(scaled(2));
    m_ring->setWaitingTailStyle(true);
    m_ring->setPercentageTextFormat(NuvoProgressWidget::PTF_None);
    m_layout->insertWidget(0, m_ring, 0, Qt::AlignCenter);
    // Qt has shown the existing children before this event, so the new ring is shown explicitly.
    m_ring->show();
}
