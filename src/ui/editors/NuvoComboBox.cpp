/*
 * Builds and tears down a themed combo box and keeps its look in step with the theme, the style
 * and the widget's events. The state lives in the Private object `d`: a setter stores its value
 * there and then refreshes what depends on it, be it the painting, the cached size hints or the
 * place of the line editor. Fonts, margins, spacing and arrow values can come from the theme or
 * from the caller, and flags record which of them counts. An event reaches event() first, and
 * QWidget::event() then passes it on to handlers such as changeEvent(). Popup and editor can be
 * absent, hence the null checks.
 */
#include "ui/editors/NuvoComboBoxPrivate.h"

#include "platform/krt/product.h"
#include "ui/draw/Scaling.h"
#include "ui/draw/style/StyleMetric.h"
#include "ui/editors/NuvoComboBoxListDelegate.h"
#include "ui/editors/NuvoComboBoxListModel.h"
#include "ui/editors/NuvoComboBoxPopup.h"
#include "ui/popups/NuvoToolTip.h"

#include <QAbstractItemView>

namespace {

const QString PlainClass = QStringLiteral("NuvoComboBox");

} // namespace

// `supports` refers to an object that the box's base class provides, so a Private can only be made
// once that base is constructed.
NuvoComboBox::Private::Private(NuvoComboBox* box)
    : box(box)
    , supports(*box->getThemeSupports())
{}

NuvoComboBox::NuvoComboBox(QWidget* parent, NuvoThemeSupports::SizeType sizeType)
    : ThemedWidget(parent, PlainClass, sizeType)
    , d(std::make_unique<Private>(this))
{
    // The blocker lasts until the constructor returns, so no signal of `supports` gets out while
    // the box is half built. Font and spacing are therefore set by direct calls at the end.
    const QSignalBlocker constructing(d->supports);
    if (krt::product::isClassicUI())
        d->supports.setUseQtStyle(true);
    Private::introduceToScreenReaders();
    setMouseTracking(true);
    setSizePolicy(QSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed, QSizePolicy::ComboBox));
    setFocusPolicy(Qt::StrongFocus);
    const NuvoStyle* const toolkit = sizingStyle(style());
    const KStyleOptionLiteComboBox option = d->option();
    // The call is qualified because the box's own setContentsMargins() would mark these margins as
    // the caller's and switch off the theme's.
    QWidget::setContentsMargins(
        d->supports.presetContentsMargins(toolkit->marginsMetric(NuvoStyle::DefaultComboBox, &option, this)));
    if (toolkit->styleHint(NuvoStyle::SH_HoverAttribute, &option, this))
        setAttribute(Qt::WA_Hover);
    d->toolTipDelay = style()->styleHint(QStyle::SH_ToolTip_WakeUpDelay, nullptr, this);
    d->updateArrowIcon();

    d->supports.setAdaptToFontScaling(true);
    d->supports.setRefreshOnSkinChange(true);
    d->updateFont();
    d->updateSpacing();
}

NuvoComboBox::~NuvoComboBox()
{
    // Model and list are deleted later. Their signals must not be handled then.
    if (d->model)
        d->model->disconnect(this);
    // `d` is gone before the QWidget base class deletes the child widgets, so a late signal of the
    // editor would reach slots that use a destroyed object.
    if (d->editor)
        d->editor->disconnect(this);
    delete d->popup;
}

// Theme.

QString NuvoComboBox::getThemeNameWhithoutSkinSuffix() const
{
    const QString cleanSuffix = QStringLiteral("-Clean");
    QString themeClass = KDrawHelper::getObjectThemeClassName(this);
    if (!KDrawHelper::hasThemeClass(themeClass))
        themeClass = PlainClass;
    // The suffix is cut only while the clean surface is on: "NuvoComboBox-Clean" then becomes
    // "NuvoComboBox".
    if (d->supports.getCleanSurfaceFlag() && themeClass.endsWith(cleanSuffix))
        themeClass.chop(cleanSuffix.size());
    return themeClass;
}

QString NuvoComboBox::resolvePartThemeClass(const QObject* target, const QString& suffix, bool clean)
{
    QString themeClass;
    // Without a target, the plain name is used and the theme isn't asked whether it has it.
    if (!target) {
        themeClass = PlainClass + suffix;
    } else {
        // The order sets the priority: the name given by the property, then the C++ class, then
        // the plain box. The first one that the theme knows with the suffix wins.
        for (const QString& name : {target->property("themeClassName").toString(),
                                    QString::fromLatin1(target->metaObject()->className()), PlainClass}) {
            // An unset property yields an empty name. It is skipped, or else the bare suffix would
            // be looked up.
            if (!name.isEmpty() && KDrawHelper::hasThemeClass(name + suffix)) {
                themeClass = name + suffix;
                break;
            }
        }
    }
    const QString cleanClass = themeClass + "-Clean";
    return clean && KDrawHelper::hasThemeClass(cleanClass) ? cleanClass : themeClass;
}

bool NuvoComboBox::isThemeShapeEnabled() const
{
    return d->supports.needRefreshOnSkinChange();
}

void NuvoComboBox::setThemeShapeEnabled(bool enabled)
{
    d->supports.setRefreshOnSkinChange(enabled);
}

NuvoThemeSupports::SizeType NuvoComboBox::sizeType() const
{
    return d->supports.sizeType();
}

void NuvoComboBox::setSizeType(NuvoThemeSupports::SizeType sizeType)
{
    d->supports.setSizeType(sizeType);
}

void NuvoComboBox::setFont(const QFont& font)
{
    d->supports.setExplicitTextFont(font);
}

void NuvoComboBox::setContentsMargins(const QMargins& margins)
{
    // Besides this flag, nothing needs a refresh here: a real change of the margins makes Qt send
    // ContentsRectChange, and event() then renews the size hints and the editor's geometry.
    d->supports.setUsingDefaultContentsMargins(false);
    QWidget::setContentsMargins(margins);
}

void NuvoComboBox::setContentsMargins(int left, int top, int right, int bottom)
{
    setContentsMargins(QMargins(left, top, right, bottom));
}

void NuvoComboBox::onSizeTypeChanged()
{
    d->updateFont();
    d->updateSpacing();
    d->updateContentsMargins();
}

void NuvoComboBox::onThemePropertiesRefresh()
{
    d->updateFont();
    d->updateContentsMargins();
    update();
}

void NuvoComboBox::onFontScalingFactorChanged()
{
    d->updateFont();
}

void NuvoComboBox::onThemeContentsMarginsChanged(const QMargins& /*margins*/)
{
    QWidget::adjustSize();
}

void NuvoComboBox::onFocusBorderStateChanged(bool shown)
{
    // While there is an editor, the box leaves its own focus state as it is.
    if (d->editor || shown == d->showsFocus)
        return;
    d->showsFocus = shown;
    update();
}

bool NuvoComboBox::hasFocusBorder() const
{
    return d->showsFocus;
}

void NuvoComboBox::onStyleDrawingMethodChanged(bool useQtStyle)
{
    updateControlStyle(useQtStyle);
}

void NuvoComboBox::updateControlStyle(bool useQtStyle)
{
    if (d->popup)
        d->popup->themeSupports()->setUseQtStyle(useQtStyle);
    // The mark for the current item belongs to the theme's look. The choice is kept in `d` as
    // well, since ownModel() can return null.
    d->marksCurrent = !useQtStyle;
    if (NuvoComboBoxListModel* const model = d->ownModel())
        model->setDisplayCheckStateIcon(!useQtStyle);
    QWidget::setContentsMargins(d->presetContentsMargins());
    d->invalidateAllSizeHints();
}

// Settings of the parts.

bool NuvoComboBox::hasFrame() const
{
    return d->frame;
}

void NuvoComboBox::setFrame(bool frame)
{
    d->frame = frame;
    update();
    updateGeometry();
}

bool NuvoComboBox::hasWarningStyle() const
{
    return d->warning;
}

void NuvoComboBox::setWarningStyle(bool warning)
{
    d->warning = warning;
    update();
}

int NuvoComboBox::spacing() const
{
    return d->spacing;
}

void NuvoComboBox::setSpacing(int spacing)
{
    // This comes before the comparison so that a value equal to the present one still counts as
    // the caller's choice.
    d->supports.setUseDefaultSpacing(false);
    if (spacing == d->spacing)
        return;
    d->spacing = spacing;
    update();
}

QSize NuvoComboBox::iconSize() const
{
    return d->iconSize;
}

QSize NuvoComboBox::actualIconSize() const
{
    return d->supports.adaptedMetric(d->iconSize);
}

void NuvoComboBox::setIconSize(const QSize& size)
{
    if (size == d->iconSize)
        return;
    view()->setIconSize(size);
    d->iconSize = size;
    // An invalid size drops the cached hint, so updateGeometry() makes the layout ask for a new
    // one.
    d->sizeHint = QSize();
    updateGeometry();
}

bool NuvoComboBox::isButtonIconVisible() const
{
    return d->isIconVisible;
}

void NuvoComboBox::setDisplayButtonIcon(bool visible)
{
    if (visible == d->isIconVisible)
        return;
    d->isIconVisible = visible;
    d->updateLineEditGeometry();
    update();
}

bool NuvoComboBox::isButtonTextVisible() const
{
    return d->isTextVisible;
}

void NuvoComboBox::setDisplayButtonText(bool visible)
{
    d->isTextVisible = visible;
    // The test is true when the editor's state differs from the wanted one: hidden and to be
    // shown, or the reverse. isHidden() is used because isVisible() is also false while merely a
    // parent is hidden.
    if (d->editor && d->editor->isHidden() == visible)
        d->editor->setVisible(visible);
    d->updateLineEditGeometry();
    update();
}

bool NuvoComboBox::isArrowVisible() const
{
    return d->isArrowVisible;
}

void NuvoComboBox::setArrowVisible(bool visible)
{
    if (visible == d->isArrowVisible)
        return;
    d->isArrowVisible = visible;
    // The margins are renewed before the editor is placed, as its geometry is to follow from the
    // new ones.
    d->updateContentsMargins();
    d->updateLineEditGeometry();
    update();
}

void NuvoComboBox::setArrowIcon(const QIcon& icon, const QSize& size)
{
    d->arrowIcon = icon;
    d->hasOwnArrowIcon = true;
    // The default QSize() is -1 x -1 and thus invalid, so it keeps the present arrow size, or
    // takes a scaled 24 x 24 if there is none. A size of 0 x 0 is valid and is stored.
    if (size.isValid())
        d->arrowSize = size;
    else if (!d->arrowSize.isValid())
        d->arrowSize = Scaling::dpiScaledSize(24, 24);
    update();
}

QSize NuvoComboBox::arrowSize() const
{
    return d->arrowSize;
}

QSize NuvoComboBox::actualArrowSize() const
{
    return d->supports.adaptedMetric(d->arrowSize);
}

void NuvoComboBox::setArrowBackgroundSize(const QSize& size)
{
    setArrowBgWidth(size.width());
    setArrowBgHeight(size.height());
}

void NuvoComboBox::setArrowBgWidth(int width)
{
    d->arrowBackgroundWidth = width;
    // Width and height have separate flags, so a caller can fix one and leave the other to the
    // theme.
    d->hasThemeArrowWidth = false;
}

void NuvoComboBox::setArrowBgHeight(int height)
{
    d->arrowBackgroundHeight = height;
    d->hasThemeArrowHeight = false;
}

QStyle::StateFlag NuvoComboBox::arrowState() const
{
    return d->arrowState;
}

void NuvoComboBox::setArrowState(QStyle::StateFlag state)
{
    if (state == d->arrowState)
        return;
    d->arrowState = state;
    update();
}

// Events.

bool NuvoComboBox::event(QEvent* event)
{
    switch (event->type()) {
    case QEvent::ContentsRectChange:
        d->invalidateAllSizeHints();
        d->updateLineEditGeometry();
        break;
    case QEvent::ApplicationLayoutDirectionChange:
    case QEvent::LayoutDirectionChange:
        if (d->popup)
            d->popup->setLayoutDirection(layoutDirection()); // windows don't inherit it
        Q_FALLTHROUGH();
    case QEvent::FontChange:
    case QEvent::StyleChange:
        d->updateLineEditGeometry();
        break;
    case QEvent::ShortcutOverride:
        // The editor decides whether it wants the key for itself before a shortcut takes it. Its
        // answer is final, and QWidget::event() isn't called.
        if (d->editor)
            return d->editor->event(event);
        break;
    default:
        break;
    }
    return QWidget::event(event);
}

void NuvoComboBox::changeEvent(QEvent* event)
{
    switch (event->type()) {
    case QEvent::FontChange:
        // The hint depends on the font. The editor gets the font explicitly, and the width of the
        // items is measured again.
        d->sizeHint = QSize();
        if (d->editor)
            d->editor->setFont(font());
        d->refreshItemWidth();
        break;
    case QEvent::EnabledChange:
        // Qt sends this event after the change, so isEnabled() already gives the new state. A
        // disabled box must not keep an open list.
        if (!isEnabled())
            hidePopup();
        break;
    case QEvent::StyleChange:
        d->invalidateAllSizeHints();
        break;
    default:
        break;
    }
    QWidget::changeEvent(event);
}

void NuvoComboBox::showEvent(QShowEvent* event)
{
    // A hint computed before the first show may predate later items, so it is dropped once.
    // `wasShown` is set only after this test, and later shows keep the hint.
    if (!d->wasShown && d->sizeAdjustPolicy == QComboBox::AdjustToContentsOnFirstShow) {
        d->sizeHint = QSize();
        updateGeometry();
    }
    d->wasShown = true;
    d->updateLineEditGeometry();
    QWidget::showEvent(event);
}

void NuvoComboBox::hideEvent(QHideEvent* event)
{
    // The popup is a window of its own and would stay on the screen without the box.
    hidePopup();
    QWidget::hideEvent(event);
}

void NuvoComboBox::resizeEvent(QResizeEvent* event)
{
    QWidget::resizeEvent(event);
    d->updateLineEditGeometry();
    // The popup doesn't follow the box by itself, so it is placed anew after each resize, as it is
    // after a move.
    d->updatePopupPosition();
}

void NuvoComboBox::moveEvent(QMoveEvent* event)
{
    QWidget::moveEvent(event);
    d->updatePopupPosition();
}

#include "moc_NuvoComboBox.cpp"
