/*
 * Shows the rows of the popup in a list whose scroll bar, margins and background depend on whether
 * the popup has Qt's look or a themed one. Construction creates the floating bar if the look needs
 * it and then applies the theme; a later theme change runs the same update again. The bar reports
 * back through the event filter, since showing or hiding it can change the margins around the
 * rows.
 */
#include "ui/editors/NuvoComboBoxListView.h"

#include "ui/controls/NuvoFloatingScrollBarSupport.h"
#include "ui/draw/DesignPixels.h"
#include "ui/editors/NuvoComboBox.h"
#include "ui/editors/NuvoComboBoxListViewScrollBar.h"
#include "ui/editors/NuvoComboBoxPopup.h"
#include "ui/gestures/KxGesture.h"
#include "ui/gestures/NuvoGestureSupport.h"
#include "ui/skin/KSkinUIControlMgr.h"

#include <QEvent>

using namespace KDrawHelper;

NuvoComboBoxListView::NuvoComboBoxListView(NuvoComboBox* comboBox, QWidget* parent)
    : QListView(parent)
    , m_comboBox(comboBox)
{
    if (KSkinUIControlMgr* const controls = currentSkinUIControlMgr())
        connect(controls, &KSkinUIControlMgr::relatedThemeChanged, this,
                &NuvoComboBoxListView::onRelatedThemeChanged);
    // The look is asked from the parent, so the popup must be passed as the parent here. With any
    // other parent the view counts as having Qt's look and gets no floating bar.
    if (!useQtStyle())
        ensureFloatingScrollBar();
    onRelatedThemeChanged();
    NuvoGestureSupport::grabGesture(viewport(), KxGesture::Tap | KxGesture::Pan);
}

NuvoComboBoxListView::~NuvoComboBoxListView() = default;

const NuvoComboBoxPopup* NuvoComboBoxListView::parentPopup() const
{
    return qobject_cast<const NuvoComboBoxPopup*>(parentWidget());
}

bool NuvoComboBoxListView::useQtStyle() const
{
    const NuvoComboBoxPopup* const popup = parentPopup();
    return !popup || popup->themeSupports()->useQtStyle();
}

QString NuvoComboBoxListView::themeClassName() const
{
    return getObjectThemeClassName(this);
}

void NuvoComboBoxListView::setThemeName(const QString& themeClass)
{
    setProperty("themeClassName", themeClass);
    onRelatedThemeChanged();
}

// Scroll bar.

void NuvoComboBoxListView::ensureFloatingScrollBar()
{
    setVerticalScrollMode(ScrollPerPixel);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    if (m_floating)
        return;
    m_floating = new NuvoFloatingScrollBarSupport(this);
    m_floating->setScrollBarGenerator(
        [](QWidget* host) -> QScrollBar* { return new NuvoComboBoxListViewScrollBar(host); });
    // The bar is watched because eventFilter adapts the margins when it appears or disappears.
    if (QScrollBar* const bar = m_floating->floatingVScrollBar())
        bar->installEventFilter(this);
}

QScrollBar* NuvoComboBoxListView::floatingVerticalScrollBar() const
{
    return m_floating ? m_floating->floatingVScrollBar() : nullptr;
}

void NuvoComboBoxListView::updateFloatingScrollBar()
{
    if (!m_floating)
        return;
    const bool isWanted = !useQtStyle();
    m_floating->setFloatingVScrollBarEnabled(isWanted);
    // Qt's own bar is switched off, or two vertical bars could show at once.
    if (isWanted && verticalScrollBarPolicy() != Qt::ScrollBarAlwaysOff)
        setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    m_floating->setFloatingHScrollBarEnabled(false);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
}

bool NuvoComboBoxListView::eventFilter(QObject* watched, QEvent* event)
{
    const QEvent::Type type = event->type();
    if (type == QEvent::Show)
        updateFloatingScrollBar();
    if ((type == QEvent::Show || type == QEvent::Hide) && watched == floatingVerticalScrollBar())
        updateViewportContentsMargins();
    return QListView::eventFilter(watched, event);
}

// Margins and colours.

QMargins NuvoComboBoxListView::actualViewportMargins() const
{
    if (useQtStyle())
        return QMargins();
    QMargins margins = getMarginsFromTheme(themeClassName(), QMargins());
    // Leave space for a bar that doesn't float over the items.
    const QScrollBar* const bar = floatingVerticalScrollBar();
    // The width of the bar replaces the right margin instead of adding to it: with a margin of 4
    // and a bar of 12, the right side is 12 while the bar is shown and 4 while it is hidden.
    if (m_comboBox && !m_comboBox->popupUsingFloatingScrollBar() && bar)
        margins.setRight(bar->isHidden() ? margins.right() : bar->sizeHint().width());
    // The list also puts its spacing around the outer rows, so it is taken off the margins: a
    // margin of 4 with a spacing of 1 leaves 3. With a grid the spacing has no effect and counts
    // as 0.
    const int spacing = gridSize().isValid() ? 0 : this->spacing();
    return margins - QMargins(spacing, spacing, spacing, spacing);
}

void NuvoComboBoxListView::updateViewportContentsMargins()
{
    setViewportMargins(actualViewportMargins());
}

void NuvoComboBoxListView::onRelatedThemeChanged()
{
    QString themeClass = themeClassName();
    // The suffix applies to the background colour only; spacing and margins use the plain class.
    if (m_comboBox && m_comboBox->getThemeSupports()->getCleanSurfaceFlag())
        themeClass += "-Clean";
    // The spacing must be set before the margins, which are computed from it.
    setSpacing(scaledHint(themeClassName(), QStringLiteral("spacing")));
    updateViewportContentsMargins();
    QPalette colors = palette();
    // Without a colour in the theme, a themed list stays transparent and shows the background that
    // the popup paints.
    const QColor usual = useQtStyle() ? colors.color(QPalette::Base) : QColor(Qt::transparent);
    colors.setColor(QPalette::Base, getColorFromTheme(themeClass, QStringLiteral("background"), usual));
    viewport()->setPalette(colors);
}

void NuvoComboBoxListView::resizeEvent(QResizeEvent* event)
{
    // Rows are as wide as the view.
    resizeContents(viewport()->width(), contentsSize().height());
    QListView::resizeEvent(event);
}

#include "moc_NuvoComboBoxListView.cpp"
