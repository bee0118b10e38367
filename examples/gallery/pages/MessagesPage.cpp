/*
 * Two tables, Toasts and Bars, describe the messages, and a loop over each builds the permanent
 * samples. Each toast also gets a button that opens the same row as a floating window over the
 * empty area at the bottom of the page. A single button shows a message bar over the visible part
 * of the page. Before either kind is opened, closeMessages closes the earlier ones of that kind
 * under the same parent, and it spares the samples because it looks at direct children only.
 */
#include "Pages.h"
#include "pages/PageParts.h"

#include "ui/controls/NuvoButton.h"
#include "ui/draw/DesignPixels.h"
#include "ui/popups/NuvoContentMsgBar.h"
#include "ui/popups/NuvoToastWidget.h"

#include <QGridLayout>
#include <QScrollArea>

// Shows toasts and message bars, both as permanent parts of the page and as they appear in programs.

namespace {

using Toast = NuvoToastWidget;
using Bar = NuvoContentMsgBar;

const struct
{
    Toast::MessageType type;
    const char* text;
    // Null stands for a toast without a button, as in "Copied". toast() then ignores actionType.
    const char* action;
    Toast::OpButtonType actionType;
} Toasts[] = {
    {Toast::MessageType_None, "Copied", nullptr, Toast::OpButtonType_Link},
    {Toast::MessageType_Info, "New version ready", "Restart", Toast::OpButtonType_PushButton},
    {Toast::MessageType_Success, "The letter was sent", "Track it", Toast::OpButtonType_Link},
    {Toast::MessageType_Warning, "You are working offline", nullptr, Toast::OpButtonType_Link},
    {Toast::MessageType_Error, "The file couldn't be saved", "Try again", Toast::OpButtonType_PushButton},
    {Toast::MessageType_Loading, "Sending the letter", "Stop", Toast::OpButtonType_Link},
};

// Closes the messages that the user has opened before. The samples of this page have other parents.
template<typename Message>
void closeMessages(QWidget* parent)
{
    // The loop runs over a list of its own, so a message that leaves its parent while it closes
    // doesn't disturb it.
    for (Message* message : parent->findChildren<Message*>(QString(), Qt::FindDirectChildrenOnly))
        message->close();
}

// A template, because the rows of the table have an unnamed type that can't be written as a
// parameter. The flags decide whether the toast is part of the page or a window of its own.
template<typename Description>
Toast* toast(const Description& description, QWidget* parent, Qt::WindowFlags flags)
{
    auto* made = new Toast(parent, flags);
    made->setMessageType(description.type);
    made->setText(description.text);
    if (description.action) {
        made->setOperationButtonType(description.actionType);
        made->setOperationButtonText(description.action);
    }
    return made;
}

// The buttons show their toasts over `place`.
QWidget* toastPictures(QWidget* place)
{
    auto* box = new Group("Toasts");
    auto* grid = new QGridLayout(box);
    int row = 0;
    for (const auto& description : Toasts) {
        auto* sample = new QWidget;
        // The toast isn't in a layout, so the sample can't derive its size from it and needs a
        // minimum.
        sample->setMinimumSize(scaled(300), scaledForText(58));
        auto* shown = toast(description, sample, Qt::Widget);
        // A permanent sample must neither vanish after a while nor take time to appear.
        shown->setAutoHide(false);
        shown->setShowUpDuration(0);
        shown->setAnchorOffset(QPoint(0, scaled(4))); // the shadow is larger below than above
        shown->show(sample, Qt::AlignLeft | Qt::AlignVCenter);

        auto* open = new NuvoButton("Show");
        // All these buttons read "Show". The accessible name tells them apart for screen readers,
        // for example "Show the toast: Copied".
        open->setAccessibleName(QString("Show the toast: ") + description.text);
        open->getThemeSupports()->setFocusFrameEnabled(true);
        // Capturing the description by reference is possible because it is an element of a static
        // table, which outlives the page.
        QObject::connect(open, &NuvoButton::clicked, box, [box, place, &description] {
            closeMessages<Toast>(box->window());
            // The toast stays visible while the mouse is over it.
            auto* window = toast(description, box->window(), Qt::Tool);
            // The gallery's window is the parent, so without this attribute each closed toast
            // would stay in memory until that window is deleted.
            window->setAttribute(Qt::WA_DeleteOnClose);
            window->setImmutableRelatedWindow(box);
            window->setFadeType(Toast::FadeType_CubicMove);
            window->setHoverStayModeEnabled(true);
            QObject::connect(window, &Toast::operationButtonClicked, window, &QWidget::close);
            window->show(place);
        });
        grid->addWidget(sample, row, 0);
        grid->addWidget(open, row, 1, Qt::AlignVCenter);
        ++row;
    }
    // `row` is now one past the last toast: with six toasts in rows 0 to 5, the empty row 6 takes
    // the spare height and the toasts stay together at the top.
    grid->setRowStretch(row, 1);
    grid->setColumnStretch(0, 1);
    return box;
}

const struct
{
    Bar::IconType icon;
    const char* text;
    const char* action;
    Bar::ButtonType actionType;
    Bar::AlignType align;
} Bars[] = {
    {Bar::T_Infomation, "Others are editing", "Show", Bar::T_FilledButton, Bar::T_AlignDefault},
    {Bar::T_Success, "All changes are saved", "Undo", Bar::T_TextButton, Bar::T_AlignDefault},
    {Bar::T_Warning, "Read-only", "Edit", Bar::T_FilledButton, Bar::T_AlignDefault},
    {Bar::T_Critical, "The connection was lost", "Connect", Bar::T_TextButton, Bar::T_AlignDefault},
    {Bar::T_Waiting, "Looking for fonts", "", Bar::T_FilledButton, Bar::T_AlignCenter},
};

QWidget* barPictures()
{
    QWidgetList widgets;
    for (const auto& description : Bars) {
        auto* place = new QFrame;
        place->setFrameShape(QFrame::StyledPanel);
        place->setMinimumSize(scaled(340), scaled(60));
        // The samples get an empty callback, so their buttons have no action of the page behind
        // them.
        Bar::showTip(place, description.icon, description.text, description.action, {},
                     description.actionType, description.align);
        widgets << place;
    }
    auto* open = new NuvoButton("Over this page");
    open->getThemeSupports()->setFocusFrameEnabled(true);
    QObject::connect(open, &NuvoButton::clicked, open, [open] {
        constexpr int duration = 200;
        QWidget* place = open;
        // Climbs from the button to the direct child of the scroll area, which is its viewport. A
        // bar there stays in view while the content scrolls. The page has to be inside a
        // QScrollArea, because the loop has no other end.
        while (!qobject_cast<QScrollArea*>(place->parentWidget()))
            place = place->parentWidget();
        closeMessages<Bar>(place);
        Bar::showTip(
            place, Bar::T_Warning, "The document is open for reading only", "Edit",
            [place] { closeMessages<Bar>(place); }, Bar::T_FilledButton, Bar::T_AlignDefault, duration,
            duration);
    });
    return group("Message bars", widgets << open);
}

QWidget* createPage()
{
    auto* page = new QWidget;
    auto* layout = new QGridLayout(page);
    auto* below = new QWidget;
    below->setMinimumHeight(scaled(80));
    layout->addWidget(toastPictures(below), 0, 0);
    layout->addWidget(barPictures(), 0, 1);
    // The area spans both columns and its row takes the spare height. The opened toasts use it as
    // their place.
    layout->addWidget(below, 1, 0, 1, 2);
    layout->setRowStretch(1, 1);
    return page;
}

const Page page(PageGroup::Popups, "messages", "Messages",
                "Notifications, warnings and errors that come and go", "NuvoToastWidget, NuvoContentMsgBar",
                createPage);

} // namespace
