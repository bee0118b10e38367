/*
 * Records the program's settings and brings the dialog up to date with them, whether or not its
 * widgets exist yet. A typical setter writes a property and then calls an update method, which
 * several setters share. Setters for texts and icons go through the matching visibility setter, so
 * an empty value hides the part and a new one shows it again. Other setters only store a value for
 * later use.
 */
#include "ui/windows/NuvoContentDlgPrivate.h"

#include "ui/icons/KDrawHelperIcon.h"

// Settings. They are stored as properties and passed on to the widgets as soon as these exist.

namespace {

// Builds the style that content and check box start with. The prefix is the first half of a theme
// property's name: applyContentStyle() appends "text", so "content_" becomes "content_text".
KDrawHelper::KDrawTextColorArgs usualTextStyle(const QString& themeClass, const QString& prefix)
{
    KDrawHelper::KDrawTextColorArgs style;
    style.themeClass = themeClass;
    style.propPrefix = prefix;
    style.font.setPointSizeF(10.5);
    style.textNormal = QColor("#4F5D79");
    return style;
}

} // namespace

// Properties, which are created when they are first needed.

NuvoContentDlgTitleProp* NuvoContentDlg::getTitleProp() const
{
    return d->title.prop.get();
}

NuvoContentDlgTitleProp* NuvoContentDlg::getMainTitleProp() const
{
    return d->mainTitle.prop.get();
}

// Never returns null. Even a const getter such as getContent() creates the struct on its first
// call, with the theme class of that moment; applyContentStyle() therefore sets the class again
// before it uses the style.
NuvoContentDlgContentProp* NuvoContentDlg::getContentProp() const
{
    if (!d->contentProp) {
        d->contentProp = std::make_unique<NuvoContentDlgContentProp>();
        d->contentProp->textStyle = usualTextStyle(getThemeClassName(), "content_");
    }
    return d->contentProp.get();
}

// Creates the struct even if it is only read. isCheckBoxVisible() and isChecked() test the pointer
// instead, so asking them leaves a dialog without a check box as it is.
NuvoContentDlgCheckBoxProp* NuvoContentDlg::getCheckBoxProp() const
{
    if (!d->checkBoxProp) {
        d->checkBoxProp = std::make_unique<NuvoContentDlgCheckBoxProp>();
        d->checkBoxProp->textStyle = usualTextStyle(getThemeClassName(), "checkbox_");
    }
    return d->checkBoxProp.get();
}

NuvoContentDlgCloseButtonProp* NuvoContentDlg::getCloseButtonProp() const
{
    if (!d->closeButtonProp)
        d->closeButtonProp = std::make_unique<NuvoContentDlgCloseButtonProp>();
    return d->closeButtonProp.get();
}

// Returns null if nothing has been set for the button.
NuvoContentDlgButtonProp* NuvoContentDlg::getButtonProp(BtnType type) const
{
    // The type is used as an index without a check, so it must be one of the three buttons.
    return d->buttonProps[type].get();
}

NuvoCloseButton* NuvoContentDlg::getCloseButton() const
{
    return d->closeButton;
}

QFrame* NuvoContentDlg::getFrame() const
{
    return d->frame;
}

NuvoLabel* NuvoContentDlg::getContentLabel() const
{
    return d->contentLabel;
}

QVBoxLayout* NuvoContentDlg::getMainLayout() const
{
    return d->mainLayout;
}

// Returns null for a button that has no widget yet, even if its properties are set.
// setButtonVisible() creates the widget when the button is first shown in a built dialog.
NuvoContentDlgButton* NuvoContentDlg::getDlgButton(BtnType type) const
{
    return d->buttons[type];
}

NuvoButton* NuvoContentDlg::getButton(BtnType type) const
{
    return d->buttons[type];
}

QString NuvoContentDlg::getResourcePath()
{
    return QStringLiteral(":/shared/icons");
}

QIcon NuvoContentDlg::loadIcon(const QSize& size, const QString& name, const QString& hoverName,
                               const QString& pressedName, const QString& disabledName)
{
    return KDrawHelper::loadIcon(size, name, hoverName, pressedName, disabledName);
}

// Reads only the label. If setTitle("Save") was called before the label exists, this returns an
// empty string, while getTitle() returns "Save" from the property.
QString NuvoContentDlg::title() const
{
    return d->title.label ? d->title.label->text() : QString();
}

QString NuvoContentDlg::getTitle() const
{
    return d->title.label ? d->title.label->text() : d->title.prop->text;
}

void NuvoContentDlg::setTitle(const QString& text)
{
    // The title is also in lists of windows, unless the program has set a window title.
    if (windowTitle().isEmpty() || windowTitle() == d->title.prop->text)
        setWindowTitle(text);
    // Must follow the comparison above, which needs the previous text. After "A", setting "B"
    // finds the window title still equal to "A" and replaces it, while a window title "App" set by
    // the program stays.
    d->title.prop->text = text;
    setTitleVisible(!text.isEmpty());
}

bool NuvoContentDlg::isTitleVisible() const
{
    return d->title.prop->textVisible;
}

// Changes only the flag for the text. The icon has its own flag, and the next setTitle() overrides
// this one.
void NuvoContentDlg::setTitleVisible(bool visible)
{
    d->title.prop->textVisible = visible;
    updateSubTitle();
}

bool NuvoContentDlg::isTitleIconVisible() const
{
    return d->title.prop->iconVisible;
}

void NuvoContentDlg::setTitleIconVisible(bool visible)
{
    d->title.prop->iconVisible = visible;
    updateSubTitle();
}

void NuvoContentDlg::setTitleIcon(const QIcon& icon)
{
    d->title.prop->icon = icon;
    // A null icon hides the icon, and a new one shows it again even after
    // setTitleIconVisible(false).
    setTitleIconVisible(!icon.isNull());
}

// The second argument is ignored.
void NuvoContentDlg::setTitleIcon(IconType type, bool)
{
    setTitleIcon(iconOf(type, themeClassName(), this));
}

// Empty until the label exists, even if a text has already been stored.
QString NuvoContentDlg::mainTitleText() const
{
    return d->mainTitle.label ? d->mainTitle.label->text() : QString();
}

void NuvoContentDlg::setMainTitleText(const QString& text)
{
    d->mainTitle.prop->text = text;
    setMainTitleTextVisible(!text.isEmpty());
}

bool NuvoContentDlg::isMainTitleTextVisible() const
{
    return d->mainTitle.prop->textVisible;
}

void NuvoContentDlg::setMainTitleTextVisible(bool visible)
{
    d->mainTitle.prop->textVisible = visible;
    updateMainTitle();
}

bool NuvoContentDlg::isMainTitleIconVisible() const
{
    return d->mainTitle.prop->iconVisible;
}

void NuvoContentDlg::setMainTitleIconVisible(bool visible)
{
    d->mainTitle.prop->iconVisible = visible;
    updateMainTitle();
}

void NuvoContentDlg::setMainTitleIcon(const QIcon& icon)
{
    d->mainTitle.prop->icon = icon;
    setMainTitleIconVisible(!icon.isNull());
}

void NuvoContentDlg::setMainTitleIcon(IconType type)
{
    setMainTitleIcon(iconOf(type, themeClassName(), this));
}

QSize NuvoContentDlg::titleIconSize() const
{
    return d->title.prop->iconSize;
}

void NuvoContentDlg::setTitleIconSize(const QSize& size)
{
    // An unchanged size needs no new layout of the title.
    if (size == d->title.prop->iconSize)
        return;
    d->title.prop->iconSize = size;
    updateSubTitle();
}

void NuvoContentDlg::setTitleIconSize(int width, int height)
{
    setTitleIconSize(QSize(width, height));
}

// Keeps the present height. A size that was never set is (-1, -1), so a width of 24 gives (24,
// -1), which counts as invalid in Qt until a height is set too.
void NuvoContentDlg::setTitleIconWidth(int width)
{
    setTitleIconSize(width, titleIconSize().height());
}

void NuvoContentDlg::setTitleIconHeight(int height)
{
    setTitleIconSize(titleIconSize().width(), height);
}

void NuvoContentDlg::setTitleFontBold(bool bold)
{
    d->isTitleBold = bold;
    if (d->title.label)
        d->title.label->setBold(bold);
}

// Derives the flags of both labels from the three stored booleans. A label's flags are replaced as
// a whole, so each setter changes its boolean and calls this instead of touching the label, which
// would drop the other settings. Labels that don't exist yet are skipped.
void NuvoContentDlg::Private::applyInteraction()
{
    const auto selecting = [](bool selectable) {
        return Qt::TextInteractionFlags(selectable ? Qt::TextSelectableByMouse : Qt::NoTextInteraction);
    };
    const Qt::TextInteractionFlags links = Qt::LinksAccessibleByMouse | Qt::LinksAccessibleByKeyboard;
    if (title.label)
        title.label->setTextInteractionFlags(selecting(isTitleSelectable));
    // Selecting and links are independent: with both on, the label gets mouse selection plus links
    // by mouse and keyboard; with both off, it gets no interaction.
    if (contentLabel)
        contentLabel->setTextInteractionFlags(selecting(isContentSelectable) |
                                              (areLinksClickable ? links : Qt::NoTextInteraction));
}

bool NuvoContentDlg::isTitleSelectable() const
{
    return d->isTitleSelectable;
}

void NuvoContentDlg::setTitleSelectable(bool selectable)
{
    d->isTitleSelectable = selectable;
    d->applyInteraction();
}

QString NuvoContentDlg::getContent() const
{
    return getContentProp()->text;
}

void NuvoContentDlg::setContent(const QString& text)
{
    getContentProp()->text = text;
    setContentVisible(!text.isEmpty());
    nameForScreenReaders();
}

bool NuvoContentDlg::isContentVisible() const
{
    return getContentProp()->visible;
}

// A true flag isn't enough to show the content, because updateContent() also hides the scroll area
// while the text is empty. Without a content label, only the flag changes.
void NuvoContentDlg::setContentVisible(bool visible)
{
    getContentProp()->visible = visible;
    updateContent();
}

void NuvoContentDlg::setContentAlignment(Qt::Alignment alignment)
{
    getContentProp()->alignment = alignment;
    updateContent();
}

bool NuvoContentDlg::isContentSelectable() const
{
    return d->isContentSelectable;
}

void NuvoContentDlg::setContentSelectable(bool selectable)
{
    d->isContentSelectable = selectable;
    d->applyInteraction();
}

void NuvoContentDlg::setContentLabelLinkClickable(bool clickable)
{
    if (!clickable)
        return;
    // The connection below needs the content label, so the widgets must exist from here on, unlike
    // in most setters.
    ensureInit();
    d->areLinksClickable = true;
    d->applyInteraction();
    // The unique connection keeps a second call from adding another one, which would run the slot
    // twice for each click.
    connect(d->contentLabel, &QLabel::linkActivated, this, &NuvoContentDlg::onContentLinkClicked,
            Qt::UniqueConnection);
}

void NuvoContentDlg::setStyleByDefaultContentStyle(QWidget* widget)
{
    if (!widget)
        return;
    // Remembers the widget once, however often it is passed. The list doesn't own it, and an entry
    // becomes null when its widget is deleted.
    if (!d->styledWidgets.contains(widget))
        d->styledWidgets.append(widget);
    applyContentStyle(widget);
}

void NuvoContentDlg::applyContentStyle(QWidget* widget)
{
    // A reference, so the theme class set below also stays in the property.
    KDrawHelper::KDrawTextColorArgs& style = getContentProp()->textStyle;
    style.themeClass = getThemeClassName();
    const QString property = style.propPrefix + "text";
    widget->setFont(
        KDrawHelper::getFontFromTheme(style.themeClass, property, style.font, false, false, false));
    // Changes one role in a copy of the palette, so that the widget's other colors are kept.
    QPalette palette = widget->palette();
    palette.setColor(QPalette::WindowText,
                     KDrawHelper::getColorFromTheme(style.themeClass, property, style.textNormal));
    widget->setPalette(palette);
}

QString NuvoContentDlg::checkBoxText() const
{
    return getCheckBoxProp()->text;
}

void NuvoContentDlg::setCheckBoxText(const QString& text)
{
    getCheckBoxProp()->text = text;
    setCheckBoxVisible(!text.isEmpty());
}

bool NuvoContentDlg::isCheckBoxVisible() const
{
    return d->checkBoxProp && d->checkBoxProp->visible;
}

// Works in a fixed order: create the widget if needed, style it, set the margins, and measure
// last, because updateContent() counts the height of the check box row when it works out the room
// for the text.
void NuvoContentDlg::setCheckBoxVisible(bool visible)
{
    getCheckBoxProp()->visible = visible;
    // A check box that is hidden from the start gets no widget here.
    if (visible && d->isBuilt())
        ensureCheckBox();
    changeCheckBoxStyle();
    if (visible) {
        adjustCheckBoxLayoutMargins();
    } else {
        resetBottomLayoutMargins();
        resetCheckBoxLayoutMargins();
    }
    updateContent();
}

bool NuvoContentDlg::isChecked() const
{
    return d->checkBoxProp && d->checkBoxProp->checked;
}

// Shows the check box as well, even if the state passed is false.
void NuvoContentDlg::setChecked(bool checked)
{
    getCheckBoxProp()->checked = checked;
    setCheckBoxVisible(true);
}

// Only stored; a row that exists isn't rearranged here.
void NuvoContentDlg::setCheckBoxPosition(CheckBoxPosition position)
{
    d->checkBoxPosition = position;
}

void NuvoContentDlg::setSpecialCheckBoxPropPrefix(const QString& prefix)
{
    getCheckBoxProp()->textStyle.propPrefix = prefix;
}

void NuvoContentDlg::setButtonText(BtnType type, const QString& text)
{
    ensureButtonProp(type).text = text;
    setButtonVisible(type, !text.isEmpty());
}

bool NuvoContentDlg::isButtonVisible(BtnType type) const
{
    const NuvoContentDlgButton* const button = d->buttons[type];
    // A widget isn't visible before its dialog is on screen, so the property answers for a button
    // that is wanted but not shown yet.
    return (button && button->isVisible()) || (d->buttonProps[type] && d->buttonProps[type]->visible);
}

// setButtonText() ends here after every change of text. Style and content are therefore updated
// even if the visibility stays the same, whereas the default button is chosen again only if it has
// changed.
void NuvoContentDlg::setButtonVisible(BtnType type, bool visible)
{
    // Stores the new value and returns the old one, which is needed after the buttons have been
    // restyled.
    const bool wasVisible = std::exchange(ensureButtonProp(type).visible, visible);
    if (!d->isBuilt())
        return;
    if (visible && !d->buttons[type])
        addButton(type);
    changeButtonStyle();
    if (visible != wasVisible)
        changeDefaultButtonStyle();
    updateContent();
}

// Visits all three buttons, so the other two are hidden even if they were shown before. For
// MiddleButton, the calls pass false, true, false.
void NuvoContentDlg::setOnlyButton(BtnType type)
{
    for (const BtnType other : {LeftButton, MiddleButton, RightButton})
        setButtonVisible(other, other == type);
}

void NuvoContentDlg::setButtonEnable(BtnType type, bool enable)
{
    ensureButtonProp(type).enabled = enable;
    // Runs even if no button exists yet, unlike in setButtonVisible(), which returns early before
    // the dialog is built.
    changeButtonStyle();
}

void NuvoContentDlg::setButtonIcon(BtnType type, const QIcon& icon)
{
    ensureButtonProp(type).icon = icon;
    if (d->buttons[type])
        d->buttons[type]->setIcon(icon);
}

void NuvoContentDlg::setButtonQtspyname(BtnType type, const QString& name)
{
    ensureButtonProp(type).qtspyName = name;
    if (d->buttons[type])
        d->buttons[type]->setProperty("qtspyName", name);
}

// A button without properties gives 0, the default in NuvoContentDlgButtonProp. Keep the two
// equal, or the answer would change as soon as another setting creates the struct. The same goes
// for sizeType() and ST_Large.
int NuvoContentDlg::getButtonResult(BtnType type) const
{
    return d->buttonProps[type] ? d->buttonProps[type]->result : 0;
}

void NuvoContentDlg::setButtonResult(BtnType type, int result)
{
    ensureButtonProp(type).result = result;
}

NuvoThemeSupports::SizeType NuvoContentDlg::sizeType(BtnType type) const
{
    return d->buttonProps[type] ? d->buttonProps[type]->sizeType : NuvoThemeSupports::ST_Large;
}

// Only records the value; buttons that exist aren't restyled here.
void NuvoContentDlg::setSizeType(BtnType type, NuvoThemeSupports::SizeType sizeType)
{
    ensureButtonProp(type).sizeType = sizeType;
}

void NuvoContentDlg::setDrawDefaultButton(BtnType type, bool draw)
{
    ensureButtonProp(type).drawAsDefault = draw;
}

void NuvoContentDlg::setDefaultButton(int type)
{
    d->defaultButton = type;
    if (!d->isBuilt())
        return;
    changeDefaultButtonStyle();
    // The range test must come before the array access, because the type is a plain int. A value
    // outside the range is still stored, but moves no focus.
    if (type >= LeftButton && type <= RightButton && d->buttons[type])
        d->buttons[type]->setFocus();
}

// Tells what the program wants, not whether the button is on screen.
bool NuvoContentDlg::isCloseBtnVisible() const
{
    return d->isCloseButtonWanted;
}

void NuvoContentDlg::setCloseBtnVisible(bool visible)
{
    d->isCloseButtonWanted = visible;
    updateCloseButton();
}

void NuvoContentDlg::setCloseButtonIcon(const QIcon& icon)
{
    getCloseButtonProp()->icon = icon;
    updateCloseButton();
}

void NuvoContentDlg::setCloseButtonQtspyname(const QString& name)
{
    getCloseButtonProp()->qtspyName = name;
    if (d->closeButton)
        d->closeButton->setProperty("qtspyName", name);
}

// Creates the properties if needed, so the result is 2 until another one is set.
int NuvoContentDlg::getCloseButtonResult() const
{
    return getCloseButtonProp()->result;
}

void NuvoContentDlg::setCloseButtonResult(int result)
{
    getCloseButtonProp()->result = result;
}

// The event filter tells the dialog when the widget is shown or hidden, so that it can update the
// title row. The previous widget loses the filter first, or its font changes would go on
// triggering updates. Null clears the setting.
void NuvoContentDlg::setCustomTitleWidget(QWidget* widget, Qt::Alignment alignment)
{
    if (d->customTitle.widget)
        d->customTitle.widget->removeEventFilter(this);
    d->customTitle = {widget, alignment};
    if (widget)
        widget->installEventFilter(this);
}

// Passes the position on through the content properties, where -1 means the end. The event filter
// makes the dialog measure its content again when the font of the visible widget changes.
void NuvoContentDlg::setCustomContentWidget(QWidget* widget, int index, Qt::Alignment alignment)
{
    if (d->customContent.widget)
        d->customContent.widget->removeEventFilter(this);
    d->customContent = {widget, alignment};
    getContentProp()->customWidgetIndex = index;
    if (widget)
        widget->installEventFilter(this);
}

// Installs no event filter, unlike the two setters above.
void NuvoContentDlg::setCustomButtomWidget(QWidget* widget, Qt::Alignment alignment)
{
    d->customBottom = {widget, alignment};
}

void NuvoContentDlg::setAutosaveMode(bool autosave)
{
    d->isAutosave = autosave;
}

void NuvoContentDlg::setTitleHitTest(bool enable)
{
    d->isMovedByTitle = enable;
}

void NuvoContentDlg::setFixedTitleHitTestSize(const QSize& size)
{
    // Kept as given, without scaling.
    d->fixedTitleHitTestSize = size;
}
