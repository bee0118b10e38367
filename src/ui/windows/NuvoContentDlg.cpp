/*
 * Runs a dialog with a title, content, an optional check box and up to three buttons, whose look
 * comes from the theme or from built-in colours. Properties are kept apart from widgets: the
 * ensure methods create either on demand, and the change methods copy the properties to the
 * widgets that exist. The buttons, the close button, Escape and a close event of the visible
 * dialog end in finish(), which records the button before it ends the dialog. Dragging by the
 * title goes through the positionChanged signal, which the dialog itself answers by moving.
 */
#include "ui/windows/NuvoContentDlgPrivate.h"

#include "core/Launching.h"
#include "platform/krt/kcmc.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBackground.h"
#include "ui/draw/KDrawHelperShadow.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/theme/NuvoSkin.h"
#include "ui/theme/VuviZiRes.h"

#include <QKeyEvent>
#include <QPainter>
#include <QScrollBar>

using namespace KDrawHelper;

namespace {

const QString OwnClass = QStringLiteral("NuvoContentDlg");

// The indices 0 to 3 are the states normal, hovered, pressed and disabled. ensureButtonProp()
// relies on this order.
struct ButtonLook
{
    QColor background[4];
    QColor border[4];
    QColor text[4];
};

// Returns the colours for the states normal, hovered, pressed and disabled.
const ButtonLook& buttonLook(bool isMajor)
{
    // The last number is the opacity: 51 of 255 is 20%, and the 77 below is about 30%.
    static const QColor faintText(0x36, 0x42, 0x5A, 51);
    static const QColor line(0x36, 0x42, 0x5A, 77);
    static const ButtonLook major = {{"#417FF9", "#608DFA", "#1F72F1", "#EAECEE"},
                                     {"#417FF9", "#608DFA", "#1F72F1", "#EAECEE"},
                                     {"#FFFFFF", "#FFFFFF", "#FFFFFF", faintText}};
    static const ButtonLook usual = {{"#FFFFFF", "#F1F3F5", "#DCDFE7", "#EAECEE"},
                                     {line, line, line, "#EAECEE"},
                                     {"#4F5D79", "#36425A", "#36425A", faintText}};
    return isMajor ? major : usual;
}

QFont recordFont()
{
    QFont font;
    font.setPointSizeF(10.5);
    return font;
}

// These three arrays are indexed by BtnType, so their order has to be left, middle, right.
const char* const ButtonPrefixes[] = {"leftButton_", "middleButton_", "rightButton_"};
const char* const ButtonClasses[] = {"LeftButton_Of_", "MiddleButton_Of_", "RightButton_Of_"};
const char* const ButtonNames[] = {"NuvoContentDlgLeftButton", "NuvoContentDlgMiddleButton",
                                   "NuvoContentDlgRightButton"};

bool fillsWholeWindow()
{
    // The platform is asked once, and the answer holds for the whole run, so the constructor and
    // paintEvent() can't disagree.
    static const bool fills = krt::kcmc::support("IsEulerOSInHwpad");
    return fills;
}

} // namespace

NuvoContentDlg::NuvoContentDlg(QWidget* parent, IconType iconType)
    : NuvoDialog(parent, Qt::FramelessWindowHint)
    , d(std::make_unique<Private>())
{
    VuviZiRes::ensureRes();
    setDefaultCloseBtnVisible(false);
    // paintEvent() fills the whole window in this case and draws no shadow, so no space may be
    // reserved for one.
    if (fillsWholeWindow())
        setShadowContentsMargins(QMargins());
    setModal(true);
    if (!qobject_cast<const NuvoStyle*>(style()))
        getThemeSupports()->forceCleanSurfaceFlag(true);

    d->title.prop->iconSize = Scaling::dpiScaledSize(16, 16);
    d->title.prop->icon = iconOf(iconType, themeClassName(), this);
    d->title.prop->textVisible = false;
    // Only the left and the right button get their properties here; those of the middle one are
    // created on first use.
    NuvoContentDlgButtonProp& left = ensureButtonProp(LeftButton);
    left.text = tr("OK");
    left.result = Accepted;
    left.visible = true;
    NuvoContentDlgButtonProp& right = ensureButtonProp(RightButton);
    right.text = tr("Cancel");
    right.visible = true;

    setBorderRadius(scaled(12));
    // moveWithMouse() only emits this signal, so without the connection, dragging wouldn't move
    // the dialog.
    connect(this, &NuvoContentDlg::positionChanged, this, &NuvoContentDlg::onPositionChanged);
    if (const NuvoSkin* const skin = currentSkin())
        connect(skin, &NuvoSkin::inner_skinChanged, this, &NuvoContentDlg::onSkinChanged);
}

NuvoContentDlg::~NuvoContentDlg() = default;

void NuvoContentDlg::init()
{
    // Avoids that each of the steps calculates the dialog's size.
    d->isInitializing = true;
    initCtrls();
    changeStyle();
    d->isInitializing = false;
    // changeStyle() has already called this while the flag was set, so the update that counts has
    // to come after the flag is cleared.
    updateContent();
}

// Forgets the button of the previous showing when a hidden dialog is shown again, so that
// gainDoneBtnType() can't report an old answer. Showing a visible dialog again changes nothing.
void NuvoContentDlg::setVisible(bool visible)
{
    // The window system may close the dialog without any button.
    if (visible && !isVisible())
        d->doneButton = -1;
    NuvoDialog::setVisible(visible);
}

int NuvoContentDlg::exec()
{
    return NuvoDialog::exec();
}

// Theme classes.

QString NuvoContentDlg::getThemeClassName() const
{
    // For a class "X" on a clean surface, the order is "X-Clean", "NuvoContentDlg-Clean", "X" and
    // finally "NuvoContentDlg". The last one is returned without a test, so callers can't rely on
    // the class being defined.
    const QString name = themeClassName();
    QStringList candidates;
    if (checkCleanSurface(this)) {
        if (!name.isEmpty())
            candidates.append(name + "-Clean");
        candidates.append(OwnClass + "-Clean");
    }
    candidates.append(name);
    for (const QString& candidate : qAsConst(candidates)) {
        if (!candidate.isEmpty() && hasThemeClass(candidate))
            return candidate;
    }
    return OwnClass;
}

void NuvoContentDlg::setThemeClassName(const QString& themeClass)
{
    applyThemeClass(themeClass, false);
}

QString NuvoContentDlg::componentThemeClass(const QString& prefix, const QString& otherwise) const
{
    // For the prefix "LeftButton_Of_" and the class "X", this tries "LeftButton_Of_X", then
    // "LeftButton_Of_NuvoContentDlg".
    for (const QString& name : {prefix + getThemeClassName(), prefix + OwnClass}) {
        if (hasThemeClass(name))
            return name;
    }
    return otherwise;
}

QIcon NuvoContentDlg::iconOf(IconType type, const QString& themeClass, const QWidget* widget)
{
    const struct
    {
        const char* name;
        QStyle::StandardPixmap standard;
    } icons[] = {
        {"information", QStyle::SP_MessageBoxInformation}, {"warning", QStyle::SP_MessageBoxWarning},
        {"error", QStyle::SP_MessageBoxCritical},          {"question", QStyle::SP_MessageBoxQuestion},
        {"success", QStyle::SP_DialogApplyButton},         {"waiting", QStyle::SP_MessageBoxInformation}};
    // NoIcon and values outside the enumeration give an empty icon. The check also protects the
    // array, whose first entry belongs to InformationIcon and whose order must follow the
    // enumeration.
    if (type < InformationIcon || type > WaitingIcon)
        return QIcon();
    const auto& icon = icons[type - InformationIcon];
    // A dialog with a theme class gets the themed picture, for example "reminder_surface_warning".
    // Without a class, the widget's style provides the icon, and without a widget there is none.
    if (!themeClass.isEmpty())
        return KDrawHelper::loadIcon(QString("reminder_surface_") + icon.name, widget, IconDimensionLarge);
    return widget ? widget->style()->standardIcon(icon.standard, nullptr, widget) : QIcon();
}

QString NuvoContentDlg::iconTypeToString(IconType type) const
{
    // Unlike the array in iconOf(), this one starts with NoIcon and is indexed by the type itself.
    const char* const names[] = {
        QT_TR_NOOP("null"),     QT_TR_NOOP("infomation"), QT_TR_NOOP("warning"), QT_TR_NOOP("critical"),
        QT_TR_NOOP("question"), QT_TR_NOOP("success"),    QT_TR_NOOP("waiting"),
    };
    return type >= NoIcon && type <= WaitingIcon ? tr(names[type]) : QString();
}

// The buttons are updated before the default button is chosen, because changeDefaultButtonStyle()
// may set the focus, which a disabled widget doesn't accept.
void NuvoContentDlg::changeStyle()
{
    changeFrameStyle();
    changeMainTitleSytle();
    changeTitleStyle();
    changeContentStyle();
    changeCheckBoxStyle();
    changeButtonStyle();
    changeDefaultButtonStyle();
}

void NuvoContentDlg::changeFrameStyle() {}

void NuvoContentDlg::changeMainTitleSytle()
{
    updateMainTitle();
}

void NuvoContentDlg::changeTitleStyle()
{
    updateSubTitle();
}

void NuvoContentDlg::changeContentStyle()
{
    updateContent();
}

void NuvoContentDlg::onSkinChanged()
{
    // The content's widgets can exist before the dialog is built, so they are restyled in either
    // case. Those that have been deleted are skipped.
    for (const QPointer<QWidget>& widget : qAsConst(d->styledWidgets)) {
        if (widget)
            applyContentStyle(widget);
    }
    if (!d->isBuilt())
        return;
    resetContentsMargins();
    changeStyle();
}

// Buttons.

NuvoContentDlgButtonProp& NuvoContentDlg::ensureButtonProp(BtnType type)
{
    // The properties are created once and then stay at the same address, so callers may keep the
    // reference while others are added.
    auto& prop = d->buttonProps[type];
    if (prop)
        return *prop;
    prop = std::make_unique<NuvoContentDlgButtonProp>();
    // Only the left button has the major look.
    const ButtonLook& look = buttonLook(type == LeftButton);
    prop->background.radius = scaled(3);
    KDrawBackGroundColorArgs& colors = prop->background.colorArgs;
    colors.themeClass = getThemeClassName();
    colors.propPrefix = ButtonPrefixes[type];
    colors.radius = prop->background.radius;
    colors.borderWidth = scaled(1);
    colors.useColorArgs = true;
    // Copies the four colours by position; the order of the members on the left must be that of
    // the states in ButtonLook.
    std::tie(colors.bgNormal, colors.bgHover, colors.bgDown, colors.bgDisabled) =
        std::tie(look.background[0], look.background[1], look.background[2], look.background[3]);
    std::tie(colors.borderNormal, colors.borderHover, colors.borderDown, colors.borderDisabled) =
        std::tie(look.border[0], look.border[1], look.border[2], look.border[3]);
    KDrawTextColorArgs& text = prop->textStyle;
    text.themeClass = colors.themeClass;
    text.propPrefix = colors.propPrefix;
    text.font = recordFont();
    text.useColorArgs = true;
    std::tie(text.textNormal, text.textHover, text.textDown, text.textDisabled) =
        std::tie(look.text[0], look.text[1], look.text[2], look.text[3]);
    return *prop;
}

NuvoContentDlgButton* NuvoContentDlg::ensureButton(BtnType type)
{
    using Slot = void (NuvoContentDlg::*)();
    const Slot slots_[] = {&NuvoContentDlg::onLeftButtonClicked, &NuvoContentDlg::onMiddleButtonClicked,
                           &NuvoContentDlg::onRightButtonClicked};
    // This is a reference to the stored pointer, so the assignment below also registers the button
    // with the dialog.
    NuvoContentDlgButton*& button = d->buttons[type];
    if (!button) {
        ensureFrame();
        button = new NuvoContentDlgButton(d->frame, NuvoThemeSupports::ST_Large);
        button->setProperty("qtspyName", ButtonNames[type]);
        button->getThemeSupports()->setFocusFrameEnabled(true);
        // The dialog's own event filter sees the button's events first.
        button->installEventFilter(this);
        connect(button, &NuvoButton::clicked, this, slots_[type]);
        button->applyThemeClass(componentThemeClass(ButtonClasses[type]));
    }
    // An auto-default button would become the default one as soon as it gets the focus, against
    // the choice in changeDefaultButtonStyle().
    button->setAutoDefault(false);
    return button;
}

void NuvoContentDlg::changeButtonStyle()
{
    ensureButtonProp(RightButton);
    for (int type = LeftButton; type <= RightButton; ++type) {
        NuvoContentDlgButton* const button = d->buttons[type];
        // A button that hasn't been created yet keeps its settings in the properties alone.
        if (!button)
            continue;
        const NuvoContentDlgButtonProp& prop = ensureButtonProp(BtnType(type));
        button->setVisible(prop.visible);
        button->setText(prop.text);
        button->setEnabled(prop.enabled);
    }
}

void NuvoContentDlg::changeDefaultButtonStyle()
{
    int visibleCount = 0;
    for (int type = LeftButton; type <= RightButton; ++type)
        visibleCount += isButtonVisible(BtnType(type));
    // A single visible button isn't emphasised, since there is nothing to tell it from.
    for (const auto& prop : d->buttonProps) {
        if (prop)
            prop->drawAsDefault = visibleCount > 1;
    }
    // A negative value means that no button is the default one.
    if (d->defaultButton < 0) {
        for (NuvoContentDlgButton* const button : d->buttons) {
            if (button)
                button->setDefault(false);
        }
        return;
    }
    if (d->closeButton)
        d->closeButton->setFocusPolicy(Qt::TabFocus);
    // The last button that is set as the default one remains it.
    for (const int type : {int(RightButton), int(MiddleButton), int(LeftButton), d->defaultButton}) {
        // The chosen button comes last and so wins. If it is hidden or missing, the leftmost
        // visible one remains: with a hidden right button chosen, the order right, middle, left,
        // right ends at the left one.
        if (type <= RightButton && d->buttons[type] && isButtonVisible(BtnType(type)))
            d->buttons[type]->setDefault(true);
    }
    // Don't move the focus while the user is working in the dialog, or if the program has given it to a
    // field.
    const QWidget* const content = d->customContent.widget;
    const QWidget* const focused = focusWidget();
    const bool isContentFocused =
        content && focused && (focused == content || content->isAncestorOf(focused));
    // The value may be greater than RightButton, so it is checked before it is used as an index.
    if (!isVisible() && !isContentFocused && d->defaultButton <= RightButton && d->buttons[d->defaultButton])
        d->buttons[d->defaultButton]->setFocus();
}

void NuvoContentDlg::finish(int doneButton, int result)
{
    // The button has to be recorded before done(), which emits signals whose receivers may call
    // gainDoneBtnType(). Nothing may follow done(), because a receiver can delete the dialog.
    d->doneButton = doneButton;
    done(result);
}

void NuvoContentDlg::onLeftButtonClicked()
{
    finish(LeftButton, ensureButtonProp(LeftButton).result);
}

void NuvoContentDlg::onMiddleButtonClicked()
{
    finish(MiddleButton, ensureButtonProp(MiddleButton).result);
}

void NuvoContentDlg::onRightButtonClicked()
{
    finish(RightButton, ensureButtonProp(RightButton).result);
}

void NuvoContentDlg::onCloseButtonClicked()
{
    // The -1 says that none of the three buttons was used. Escape and closeEvent() come here as
    // well.
    finish(-1, getCloseButtonResult());
}

bool NuvoContentDlg::gainDoneBtnType(BtnType& type) const
{
    // Without a recorded button, the caller's variable stays as it was.
    if (d->doneButton < 0)
        return false;
    type = BtnType(d->doneButton);
    return true;
}

void NuvoContentDlg::closeEvent(QCloseEvent* event)
{
    // Ending the dialog can delete it, so this pointer is tested before members are used again.
    const QPointer<NuvoContentDlg> self = this;
    // Has the result of the close button, which differs from that of reject().
    if (isVisible())
        onCloseButtonClicked();
    if (!self)
        return;
    // Derived classes may refuse to close.
    event->setAccepted(!isVisible());
}

void NuvoContentDlg::keyPressEvent(QKeyEvent* event)
{
    if (event->key() == Qt::Key_Escape) {
        // Escape is handled here and not by the base class, so that the result is that of the
        // close button.
        onCloseButtonClicked();
        return;
    }
    // The text never has the focus, so the dialog scrolls it.
    if (d->scroller && (event->key() == Qt::Key_PageUp || event->key() == Qt::Key_PageDown)) {
        d->scroller->verticalScrollBar()->triggerAction(
            event->key() == Qt::Key_PageUp ? QScrollBar::SliderPageStepSub : QScrollBar::SliderPageStepAdd);
        return;
    }
    // The button with the focus takes precedence over the default one. If none of these four has
    // the focus, the base class handles the key.
    if (event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter) {
        for (QAbstractButton* const button : std::initializer_list<QAbstractButton*>{
                 d->buttons[LeftButton], d->buttons[MiddleButton], d->buttons[RightButton], d->closeButton}) {
            if (button && button->hasFocus()) {
                button->click();
                return;
            }
        }
    }
    NuvoDialog::keyPressEvent(event);
}

// Check box and links.

void NuvoContentDlg::ensureCheckBox()
{
    // Does nothing without properties for the check box, and a second call keeps the existing one.
    if (d->checkBox || !d->checkBoxProp)
        return;
    ensureFrame();
    d->checkBox = new NuvoCheckBox(d->frame, NuvoThemeSupports::ST_Small);
    d->checkBox->installEventFilter(this);
    d->checkBox->getThemeSupports()->setFocusFrameEnabled(true);
    d->checkBox->applyThemeClass(componentThemeClass("CheckBox_Of_"));
    connect(d->checkBox, &NuvoCheckBox::toggled, this, &NuvoContentDlg::onCheckerToggled);
    addCheckBox();
    changeCheckBoxStyle();
}

void NuvoContentDlg::changeCheckBoxStyle()
{
    if (!d->checkBox)
        return;
    // setChecked() emits toggled() if the state changes. This then runs onCheckerToggled(), which
    // writes to the stored properties and emits checkerToggled(), although the user hasn't
    // clicked. The setters therefore read from a copy.
    const NuvoContentDlgCheckBoxProp prop = *d->checkBoxProp;
    d->checkBox->setText(prop.text);
    d->checkBox->setVisible(prop.visible);
    d->checkBox->setChecked(prop.checked);
}

void NuvoContentDlg::onCheckerToggled(bool checked)
{
    d->checkBoxProp->checked = checked;
    d->checkBoxProp->lastToggledState = checked;
    // The rectangle is that of the check box in screen coordinates.
    Q_EMIT checkerToggled(checked, QRect(d->checkBox->mapToGlobal(QPoint()), d->checkBox->size()));
}

void NuvoContentDlg::onContentLinkClicked(const QString& url)
{
    corvane::gotoUri(url);
}

// Moving by the title.

bool NuvoContentDlg::contentAreaHitTest(const QPoint& position) const
{
    // Before there is a layout, no position counts as content.
    return d->mainLayout && rect().marginsRemoved(d->mainLayout->contentsMargins()).contains(position);
}

bool NuvoContentDlg::titleAreaHitTest(const QPoint& position) const
{
    if (!d->mainLayout)
        return false;
    const QMargins margins = d->mainLayout->contentsMargins();
    QRect area = rect().marginsRemoved(margins);
    // The area is as wide as the contents and as high as the title, unless a fixed size has been
    // set.
    if (d->fixedTitleHitTestSize.isEmpty())
        area.setHeight(getTitleAreaSize().height());
    else
        area.setSize(d->fixedTitleHitTestSize);
    if (!area.contains(position))
        return false;
    if (!d->closeButton)
        return true;
    // The close button and a gap around it don't drag. Its geometry is shifted by the layout's
    // margins to get the dialog's coordinates: with margins of 32 and 28, a button of 24 by 24 at
    // (440, 8) lies at (472, 36), and a gap of 4 excludes x from 468 to 499 and y from 32 to 63.
    const int gap = scaled(4);
    const QRect button = d->closeButton->geometry().translated(margins.left(), margins.top());
    return !button.adjusted(-gap, -gap, gap, gap).contains(position);
}

bool NuvoContentDlg::isDragPosition(const QPoint& position) const
{
    return (d->isMovedByTitle && titleAreaHitTest(position)) || NuvoDialog::isDragPosition(position);
}

void NuvoContentDlg::moveWithMouse(const QPoint& position)
{
    Q_EMIT positionChanged(position);
}

void NuvoContentDlg::onPositionChanged(const QPoint& position)
{
    move(position);
}

void NuvoContentDlg::paintEvent(QPaintEvent*)
{
    if (!rect().isValid())
        return;
    QPainter painter(this);
    if (fillsWholeWindow()) {
        painter.fillRect(rect(), Qt::white);
        return;
    }
    const QString themeClass = getThemeClassName();
    // These are the values to fall back on where the theme class defines no shadow of its own.
    KDrawShadowArgs usual;
    usual.radius = borderRadius();
    usual.curve = QEasingCurve::OutCubic;
    usual.offsetX = 0;
    usual.offsetY = 4;
    usual.blurRadius = 32;
    usual.color = QColor(13, 13, 13, 25);
    KDrawShadowArgs shadow;
    shadow.initFrom(themeClass, usual);
    shadow.rect = rect();
    drawShadowBorder(&painter, shadow);

    // The shadow is drawn over the whole window, and the visible surface then covers the part
    // inside the margins.
    const QRect inner = rect().marginsRemoved(shadowMargins());
    if (!inner.isValid())
        return;
    KDrawBackGroundExArgs args;
    args.radius = borderRadius();
    // A radius below 1 means square corners, so no corner is marked as round.
    args.roundFlags = args.radius >= 1 ? AllCorners : 0;
    args.fixedGeometry = true;
    KDrawBackGroundColorArgs& colors = args.colorArgs;
    colors.themeClass = themeClass;
    // The surface doesn't react to the mouse, so the four states share one colour, as they do for
    // the border.
    colors.bgNormal = colors.bgHover = colors.bgDown = colors.bgDisabled = Qt::white;
    colors.borderNormal = colors.borderHover = colors.borderDown = colors.borderDisabled =
        QColor(17, 19, 23, 51);
    colors.borderWidth = 1;
    colors.renderHints = QPainter::Antialiasing;
    colors.radius = args.radius;
    // The colours above are used only if the theme class is undefined or has no valid background.
    // getThemeClassName() can return an undefined class, which is why that is tested too.
    colors.useColorArgs =
        !hasThemeClass(themeClass) || !getColorFromTheme(themeClass, "background", QColor()).isValid();
    QStyleOption option;
    option.initFrom(this);
    // This has to come before the background, which is painted over it.
    fillBehindOutline(&painter, themeClass);
    painter.setRenderHint(QPainter::Antialiasing);
    drawBackGround(&painter, inner, themeClass, &option, args);
}

#include "moc_NuvoContentDlg.cpp"
