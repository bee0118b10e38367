/*
 * Builds the dialog's contents inside one frame and keeps the rows consistent when titles, margins
 * or buttons change. initCtrls() creates the areas in a fixed order, which must stay because rows
 * are inserted by index. The frame, the button row and the close button come from methods that
 * return early if the part exists, so they can be called repeatedly. applyTitles() is the common
 * path for title changes: it writes texts and icons, then renews the margins, the close button's
 * row and the content.
 */
#include "ui/windows/NuvoContentDlgPrivate.h"

#include "core/KMultiLangHelper.h"
#include "platform/krt/i18n.h"
#include "platform/krt/kcmc.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/SafeTextDocument.h"
#include "ui/draw/style/NuvoStyle_LightScrollDrawer.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QScrollBar>

#include <utility>

// Rows, which are created when the dialog is first shown.

namespace {

constexpr int RowSpacing = 8;
constexpr int ButtonSpacing = 12;
constexpr Qt::Alignment RowAlignment = Qt::AlignLeft | Qt::AlignVCenter;

// The top is 0 because the content above brings its own bottom margin. These are the base values
// that adjustCheckBoxLayoutMargins() subtracts from.
QMargins bottomMargins()
{
    return Scaling::dpiScaledMargins(24, 0, 24, 24);
}

// Sets the font of a label without a theme class.
void applyUsualFont(NuvoLabel* label, int size, bool bold)
{
    label->setPixelSize(scaled(size));
    label->setBold(bold);
}

// Either the configuration switch or the current language is enough to make the title wrap instead
// of being elided.
bool breaksTitles()
{
    return krt::kcmc::boolValue("LiteContentDlg", "adjustLayout") ||
           corvane::KMultiLangHelper::isNeedAdjustLayout();
}

QSpacerItem* rowSpacer()
{
    return new QSpacerItem(0, 0, QSizePolicy::Expanding, QSizePolicy::Minimum);
}

// The spacer has no size at first and a fixed vertical policy, so it takes no room until its size
// is changed.
QSpacerItem* areaSpacer()
{
    return new QSpacerItem(0, 0, QSizePolicy::Minimum, QSizePolicy::Fixed);
}

QHBoxLayout* addRow(QVBoxLayout* parent, int position, int spacing)
{
    auto* const row = new QHBoxLayout;
    row->setAlignment(RowAlignment);
    row->setSpacing(scaled(spacing));
    row->setContentsMargins(0, 0, 0, 0);
    // The position is clamped to the number of items, so a caller can name a row's final index
    // before the rows above it exist. The parent layout takes ownership of the row.
    parent->insertLayout(qMin(position, parent->count()), row);
    return row;
}

} // namespace

void NuvoContentDlg::ensureFrame()
{
    if (d->frame)
        return;
    d->frame = new QFrame(this);
    d->frame->setObjectName("frame");
    d->frame->installEventFilter(this);
}

void NuvoContentDlg::initCtrls()
{
    d->mainLayout = new QVBoxLayout(this);
    // This does nothing without mainLayout, so it has to come after the layout is created.
    resetContentsMargins();
    ensureFrame();
    d->frameLayout = new QVBoxLayout(d->frame);
    d->frameLayout->setSpacing(0);
    d->frameLayout->setContentsMargins(0, 0, 0, 0);

    // The titles come first because the content is inserted at index 2 and the button row at index
    // 3. Both numbers count on the two title rows at 0 and 1.
    initTitleArea();
    initContentTopSpacerArea();
    initContentArea();
    initContentButtomSpacerArea();
    initButtomArea();
    // If the layout itself had an alignment, the frame wouldn't grow to the height of wrapped text.
    d->mainLayout->addWidget(d->frame, 0, Qt::AlignTop | Qt::AlignHCenter);
    resizeFrameSize(d->frameSize);
}

void NuvoContentDlg::initTitleArea()
{
    // The frame's layout is still empty, so index 1 is clamped to 0. The title row is then
    // inserted at 0 and pushes this row to 1, below it.
    d->mainTitle.layout = addRow(d->frameLayout, 1, RowSpacing);
    d->mainTitle.icon = new NuvoIconWidget(d->frame);
    d->mainTitle.icon->setIconSize(Scaling::dpiScaledSize(16, 16));
    d->mainTitle.label = new NuvoLabel(d->frame);
    d->mainTitle.label->installEventFilter(this);
    d->mainTitle.label->setAlignment(RowAlignment);
    // The end of a question is important in every language.
    d->mainTitle.label->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Preferred);
    d->mainTitle.label->setWordWrap(true);
    d->mainTitle.layout->addWidget(d->mainTitle.icon, 0, Qt::AlignVCenter);
    d->mainTitle.layout->addWidget(d->mainTitle.label, 1);
    d->mainTitle.layout->addItem(rowSpacer());

    d->title.layout = addRow(d->frameLayout, 0, RowSpacing);
    // With a custom widget, the title's icon and label stay null. applyTitles() therefore skips
    // this row, and other code must check the label before using it.
    if (d->customTitle.widget) {
        d->title.layout->addWidget(d->customTitle.widget, 0, d->customTitle.alignment);
        d->title.layout->addItem(rowSpacer());
    } else {
        d->title.icon = new NuvoIconWidget(d->frame);
        d->title.label = new NuvoLabel(d->frame);
        d->title.label->installEventFilter(this);
        // The bold setting applies with or without a theme class. Only the size of 16 is a
        // fallback.
        if (d->title.label->applyThemeClass(componentThemeClass("SubTitle_Of_")))
            d->title.label->setBold(d->isTitleBold);
        else
            applyUsualFont(d->title.label, 16, d->isTitleBold);
        d->title.layout->addWidget(d->title.icon, 0, Qt::AlignVCenter);
        d->title.layout->addWidget(d->title.label, 0, Qt::AlignVCenter);
        // A wrapping title expands to fill the row, so it needs no spacer. An elided one keeps its
        // own width, and the spacer pushes the close button to the end.
        if (breaksTitles()) {
            d->title.label->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Preferred);
            d->title.label->setWordWrap(true);
        } else {
            d->title.label->setTextAutoElide(true);
            d->title.layout->addItem(rowSpacer());
        }
    }
    // The button must exist before applyTitles(), which puts it into the right row through
    // updateCloseButton().
    ensureCloseButton();
    applyTitles();
}

// Applies the main title's theme class when it is first needed: few dialogs have one, and loading its font
// takes a millisecond.
void NuvoContentDlg::Private::dressMainTitle(const QString& themeClass)
{
    // exchange() sets the flag and returns its old value, so only the first call gets past this
    // line. A later call with another theme class changes nothing.
    if (std::exchange(isMainTitleDressed, true))
        return;
    if (!mainTitle.label->applyThemeClass(themeClass))
        applyUsualFont(mainTitle.label, 12, false);
    // The line height depends on the font, so this must follow the choice of font above.
    mainTitle.label->setMinimumHeight(mainTitle.label->actualLineHeight());
}

void NuvoContentDlg::initContentTopSpacerArea()
{
    d->topSpacer = areaSpacer();
    d->frameLayout->addItem(d->topSpacer);
}

void NuvoContentDlg::initContentButtomSpacerArea()
{
    d->bottomSpacer = areaSpacer();
    d->frameLayout->addItem(d->bottomSpacer);
}

void NuvoContentDlg::initContentArea()
{
    d->contentLayout = new QVBoxLayout;
    d->contentLayout->setSpacing(0);
    // Index 2 puts the content directly after the two title rows.
    d->frameLayout->insertLayout(2, d->contentLayout);
    updateContentContentsMargins();

    d->scroller = new QScrollArea(d->frame);
    d->scroller->setFrameShape(QFrame::NoFrame);
    d->scroller->setFocusPolicy(Qt::NoFocus);
    d->scroller->viewport()->setAutoFillBackground(false);
    // The text wraps to the width, so only vertical scrolling is needed.
    d->scroller->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    NuvoStyle_LightScrollDrawer::addStyleHint(d->scroller->verticalScrollBar());
    connect(d->scroller->verticalScrollBar(), &QScrollBar::rangeChanged, this,
            &NuvoContentDlg::onScrollBarRangeChanged);

    d->contentLabel = new NuvoLabel(d->frame);
    if (!d->contentLabel->applyThemeClass(componentThemeClass("Content_Of_"))) {
        applyUsualFont(d->contentLabel, 14, false);
        d->contentLabel->setLineSpacing(scaled(2));
    }
    d->contentLabel->installEventFilter(this);
    d->contentLabel->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Minimum);
    d->contentLabel->setWordWrap(true);
    d->contentLabel->setWrapAnywhere(!krt::i18n::internationalUi(true));
    d->applyInteraction();
    d->scroller->setWidget(d->contentLabel);
    // The scroll area has turned this on.
    d->contentLabel->setAutoFillBackground(false);
    // This copies the label's policy, so it must come after the label's policy has been set.
    d->scroller->setSizePolicy(d->contentLabel->sizePolicy());
    d->contentLayout->addWidget(d->scroller);

    if (!d->customContent.widget)
        return;
    // Directly connected slots run here, before the widget joins the layout. The index and
    // alignment are read afterwards, so changes to them still count.
    Q_EMIT customContentWidgetToBeDisplay();
    // The content forgets which of its fields has the focus when it gets into the dialog.
    QWidget* const focused = d->customContent.widget->focusWidget();
    // An index of 0 puts the widget above the text, and -1 appends it below.
    d->contentLayout->insertWidget(getContentProp()->customWidgetIndex, d->customContent.widget, 0,
                                   d->customContent.alignment);
    if (focused)
        focused->setFocus();
}

void NuvoContentDlg::initButtomArea()
{
    // Without a check box, a custom widget or a visible button there is no row at all, so its
    // bottom margin takes no space either. addButton() and addCheckBox() create the row later if
    // they need it. An entry in buttonProps can be null.
    bool isWanted = isCheckBoxVisible() || d->customBottom.widget;
    for (const auto& prop : d->buttonProps)
        isWanted = isWanted || (prop && prop->visible);
    if (!isWanted)
        return;
    ensureButtonRow();
    ensureCheckBox();
    for (const BtnType type : {LeftButton, MiddleButton, RightButton}) {
        if (d->buttonProps[type] && d->buttonProps[type]->visible)
            addButton(type);
    }
}

// Needs frameLayout, so it can't run before initCtrls() has created it.
void NuvoContentDlg::ensureButtonRow()
{
    if (d->buttonRow)
        return;
    d->buttonRow = addRow(d->frameLayout, 3, ButtonSpacing);
    d->buttonRow->setContentsMargins(bottomMargins());
    if (d->customBottom.widget)
        d->buttonRow->addWidget(d->customBottom.widget, 0, d->customBottom.alignment);
    // The expanding spacer separates the check box and custom widget at the start from the buttons
    // at the end. Its height of 20 is also the row's least height, without the margins.
    d->buttonRow->addItem(new QSpacerItem(2, 20, QSizePolicy::Expanding, QSizePolicy::Minimum));
}

void NuvoContentDlg::addButton(BtnType type)
{
    if (type == MiddleButton && d->isAutosave)
        return;
    ensureButtonRow();
    // Inserts the button before those with a higher type.
    int place = d->buttonRow->count();
    // For example, a row of spacer, left and right button has 3 items. For the middle button only
    // the right one counts as later, so the place is 2, between the two buttons.
    for (int later = RightButton; later > type; --later)
        place -= d->buttons[later] && d->buttonRow->indexOf(d->buttons[later]) >= 0;
    const NuvoContentDlgButtonProp& prop = ensureButtonProp(type);
    NuvoContentDlgButton* const button = ensureButton(type);
    button->setText(prop.text);
    // A null icon or an empty name leaves the button as ensureButton() returned it.
    if (!prop.icon.isNull())
        button->setIcon(prop.icon);
    if (!prop.qtspyName.isEmpty())
        button->setProperty("qtspyName", prop.qtspyName);
    d->buttonRow->insertWidget(place, button);
    orderFocus();
}

// Adds the check box at the start of the buttons' row, or in a row of its own.
void NuvoContentDlg::addCheckBox()
{
    // The button row is needed even if the check box gets its own row, because that one is
    // appended after it. d->checkBox must already exist.
    ensureButtonRow();
    if (d->checkBoxPosition == CheckBoxBelowButtons) {
        d->checkBoxRow = addRow(d->frameLayout, d->frameLayout->count(), ButtonSpacing);
        d->checkBoxRow->setContentsMargins(bottomMargins());
        d->checkBoxRow->addWidget(d->checkBox);
    } else {
        // Index 0 is before the custom widget and the spacer, which keeps the check box at the
        // start.
        d->buttonRow->insertWidget(0, d->checkBox);
    }
    if (isCheckBoxVisible())
        adjustCheckBoxLayoutMargins();
    orderFocus();
}

// Makes Tab go from left to right, whatever the order of creation was.
void NuvoContentDlg::orderFocus()
{
    // Missing parts are skipped: with a check box, a left and a right button, the chain is check
    // box, left, right. Without a check box it starts at the first existing button.
    QWidget* previous = d->checkBox;
    for (NuvoContentDlgButton* const button : d->buttons) {
        if (previous && button)
            setTabOrder(previous, button);
        if (button)
            previous = button;
    }
}

// Close button, which is at the end of the first visible title.

void NuvoContentDlg::ensureCloseButton()
{
    if (d->closeButton)
        return;
    ensureFrame();
    d->closeButton = new NuvoCloseButton(d->frame, true);
    // QDialog could otherwise choose this button as the one that Return presses.
    d->closeButton->setDefault(false);
    d->closeButton->setAutoDefault(false);
    d->closeButton->getThemeSupports()->setFocusFrameEnabled(true);
    d->closeButton->applyThemeClass(componentThemeClass("CloseButton_Of_"));
    d->closeButton->setProperty("qtspyName", "NuvoContentDlgCloseButton");
    connect(d->closeButton, &NuvoCloseButton::clicked, this, &NuvoContentDlg::onCloseButtonClicked);
}

void NuvoContentDlg::updateCloseButton()
{
    // The button can be created before the title rows. In that case initTitleArea() places it
    // later through applyTitles().
    if (!d->closeButton || !d->title.layout)
        return;
    const QIcon given = d->closeButtonProp ? d->closeButtonProp->icon : QIcon();
    const QIcon icon = given.isNull() ? KDrawHelper::loadIcon("dialogbox_close_s_16;dialogbox_close_s_16;"
                                                              "dialogbox_close_s_16;dialogbox_close_s_16;")
                                      : given;
    d->closeButton->setIcon(icon);
    d->closeButton->setIconSize(Scaling::dpiScaledSize(16, 16));

    const bool hasTitle = d->title.prop->isShown() || d->customTitle.isShown();
    QHBoxLayout* const row = hasTitle ? d->title.layout : d->mainTitle.layout;
    QHBoxLayout* const other = hasTitle ? d->mainTitle.layout : d->title.layout;
    // Removing the button from a row that doesn't contain it has no effect. Together with the
    // check below, this keeps it in exactly one row however often the method runs.
    other->removeWidget(d->closeButton);
    if (row->indexOf(d->closeButton) < 0)
        row->addWidget(d->closeButton, 0, Qt::AlignVCenter);
    d->closeButton->setVisible(d->isCloseButtonWanted && (hasTitle || d->mainTitle.prop->isShown()));
}

// Titles.

void NuvoContentDlg::applyTitles()
{
    if (d->mainTitle.label && d->mainTitle.prop->textVisible && !d->mainTitle.prop->text.isEmpty())
        d->dressMainTitle(componentThemeClass("MainTitle_Of_"));
    for (const Private::TitleRow* const row : {&d->mainTitle, &d->title}) {
        const NuvoContentDlgTitleProp& prop = *row->prop;
        if (!row->label)
            continue;
        row->icon->setIcon(prop.icon);
        // An invalid size means that none was set, so the icon widget keeps its current one.
        if (prop.iconSize.isValid())
            row->icon->setIconSize(prop.iconSize);
        row->icon->setVisible(prop.iconVisible && !prop.icon.isNull());
        row->icon->update();
        row->label->setText(prop.text);
        row->label->setVisible(prop.textVisible && !prop.text.isEmpty());
        // A name that is already on the label wins, so a later change of prop.qtspyName has no
        // effect here.
        if (!prop.qtspyName.isEmpty() && !row->label->property("qtspyName").isValid())
            row->label->setProperty("qtspyName", prop.qtspyName);
    }
    nameForScreenReaders();
    updateRowMargins();
    updateCloseButton();
    updateContent();
}

// Refreshes both rows, because the margins and the close button's place depend on both titles.
// Before the dialog is built there is nothing to do, since initTitleArea() ends with the same
// call.
void NuvoContentDlg::updateMainTitle()
{
    if (d->isBuilt())
        applyTitles();
}

void NuvoContentDlg::updateSubTitle()
{
    if (d->isBuilt())
        applyTitles();
}

// The main title's text stands in when the title is hidden or empty. Rich text is reduced to plain
// text so that no tags get into the description.
void NuvoContentDlg::nameForScreenReaders()
{
    const bool hasTitle = d->title.prop->textVisible && !d->title.prop->text.isEmpty();
    setAccessibleName(hasTitle ? d->title.prop->text : d->mainTitle.prop->text);
    const QString content = d->contentProp ? d->contentProp->text : QString();
    setAccessibleDescription(Qt::mightBeRichText(content) ? plainTextOf(content) : content);
}

// Margins.

void NuvoContentDlg::updateRowMargins()
{
    const bool hasTitle = d->title.prop->isShown() || d->customTitle.isShown();
    // A hidden title gets no margins, so its empty row takes no height.
    d->title.layout->setContentsMargins(hasTitle ? Scaling::dpiScaledMargins(24, 24, 24, 0) : QMargins());
    // Below a shown title the main title keeps a gap of only 4. Without one it is the top row and
    // needs the full 24.
    if (d->mainTitle.prop->isShown())
        d->mainTitle.layout->setContentsMargins(
            Scaling::dpiScaledMargins(24, d->title.prop->isShown() ? 4 : 24, 24, 0));
}

void NuvoContentDlg::updateContentContentsMargins()
{
    // Custom margins replace all four sides as they are, without scaling, and compact mode then
    // has no effect. Otherwise the gap above and below is 12 in compact mode and 20 in the usual
    // one.
    const int vertical = d->isCompact ? 12 : 20;
    if (d->contentLayout)
        d->contentLayout->setContentsMargins(
            d->customContentMargins.value_or(Scaling::dpiScaledMargins(24, vertical, 24, vertical)));
}

void NuvoContentDlg::resetContentsMargins()
{
    if (d->mainLayout)
        d->mainLayout->setContentsMargins(shadowMargins());
}

void NuvoContentDlg::resetBottomLayoutMargins()
{
    if (d->buttonRow)
        d->buttonRow->setContentsMargins(bottomMargins());
}

void NuvoContentDlg::resetCheckBoxLayoutMargins()
{
    if (d->checkBoxRow)
        d->checkBoxRow->setContentsMargins(bottomMargins());
}

// Aligns the check box's indicator, not its focus ring, with the text above.
void NuvoContentDlg::adjustCheckBoxLayoutMargins()
{
    QHBoxLayout* const row = d->checkBoxRow ? d->checkBoxRow : d->buttonRow;
    if (!row || !d->checkBox)
        return;
    // The style may have moved the widget in its layout already.
    const int done = QWidgetItem(d->checkBox).geometry().left() - d->checkBox->geometry().left();
    // With a focus border of 4 and a shift of 1, 3 remain, so an unscaled left margin of 24
    // becomes 21. qMax() keeps a larger shift from widening the margin.
    const int border = qMax(0, d->checkBox->getFocusBorderMargins().left() - done);
    // The subtraction starts from bottomMargins() and not from the current margins, so repeated
    // calls don't add up. In right-to-left layouts the row starts at the right, so that side
    // shrinks.
    row->setContentsMargins(bottomMargins() -
                            (isRightToLeft() ? QMargins(0, 0, border, 0) : QMargins(border, 0, 0, 0)));
}
