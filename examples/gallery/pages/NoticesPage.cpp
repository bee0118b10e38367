/*
 * Builds a page with three kinds of notices: banners above a view, widgets that replace empty
 * contents, and a mask that covers a form. The functions fill the widgets with sample texts and
 * switch their optional elements on or off, and createPage arranges them in two columns. Apart
 * from the mask, which hides when it is clicked, nothing here reacts to the buttons.
 */
#include "Pages.h"
#include "pages/PageParts.h"

#include "ui/composite/NuvoEmptyStateWidget.h"
#include "ui/composite/NuvoMaskWidget.h"
#include "ui/composite/NuvoMessageBanner.h"
#include "ui/controls/NuvoButton.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QGridLayout>
#include <QLineEdit>

// Shows notices above a view, over it, or instead of its contents.

namespace {

// Sets what the samples have in common. Callers pass {} for a title or content that they leave
// empty, and add close buttons or other elements afterwards.
NuvoMessageBanner* banner(NuvoMessageBanner::MessageType type, const QString& title, const QString& content)
{
    auto* banner = new NuvoMessageBanner;
    banner->setMessageType(type);
    banner->setTitle(title);
    banner->setContent(content);
    return banner;
}

QWidget* banners()
{
    using Banner = NuvoMessageBanner;
    auto* info = banner(Banner::MessageType_Info, "A new version is available",
                        "It is installed when you close the program.");
    info->setCloseButtonVisible(true);
    auto* error = banner(
        Banner::MessageType_Error, "The letter couldn't be saved",
        "The disk is full. Delete files that you no longer need, or save the letter in another place.");
    error->setSuffixWidget(Banner::EmbededElementType_PushButton);
    // The cast relies on the type chosen in the line above: the suffix widget is a NuvoButton
    // because a push button was requested. Another type there needs another cast here.
    static_cast<NuvoButton*>(error->suffixWidget())->setText("Save as");
    auto* warning = banner(Banner::MessageType_Warning, {}, "Others are editing this document, too.");
    warning->setCloseButtonVisible(true);
    auto* success = banner(Banner::MessageType_Success, "Sent", {});
    return group("Banners", {info, error, warning, success});
}

QWidget* emptyFolder()
{
    auto* empty = new NuvoEmptyStateWidget;
    empty->setPlaceholderIcon(KDrawHelper::loadIcon("placeholder_nointernet"));
    empty->setPlaceholderIconSize(Scaling::dpiScaledSize(100, 100));
    empty->setPrimaryTitleText("You are offline");
    empty->setDetailedTitleText("Recent documents are still available.");
    empty->setAssistBtnText("Show them");
    empty->setMajorBtnText("Try again");
    return empty;
}

QWidget* emptySearch()
{
    auto* empty = new NuvoEmptyStateWidget;
    // Shows a variant without a picture or detailed text, in which a brief line and its own button
    // suggest what to do next.
    empty->setPlaceholderIconVisible(false);
    empty->setPrimaryTitleText("Nothing found");
    empty->setDetailedTextVisible(false);
    empty->setBrieflyTitleText("It may be in another folder.");
    empty->setBrieflyBtnText("Search everywhere");
    empty->setBrieflyVisible(true);
    return empty;
}

// Creates a form with a mask, which is removed by a click.
QWidget* masked()
{
    auto* view = new QWidget;
    auto* form = new QFormLayout(view);
    form->setContentsMargins(Scaling::dpiScaledMargins(12, 12, 12, 12));
    form->addRow("Name", new QLineEdit("Letter to the council"));
    form->addRow("Folder", new QLineEdit("Documents"));
    // The mask is a child of the view but isn't added to the form's layout, so it takes up no row
    // and can lie over the fields.
    auto* mask = named("Use the form again", new NuvoMaskWidget(view, 96));
    mask->setToolTip("Click to use the form again");
    // Set before showMask, so that the setting already applies to that call. The view isn't part
    // of a window yet at this point.
    mask->setDelayShow(true);
    mask->showMask();
    // The mask is hidden, not deleted. Nothing here shows it again, so the form stays usable after
    // the first click.
    QObject::connect(mask, &NuvoMaskWidget::clicked, mask, &NuvoMaskWidget::hideMask);
    return view;
}

QWidget* createPage()
{
    auto* page = new QWidget;
    auto* layout = new QGridLayout(page);
    layout->addWidget(banners(), 0, 0, 1, 2);
    // This group spans rows 1 and 2 and so stands beside the two smaller groups in the right
    // column. The banners above span both columns, and the empty row 3 takes the spare height.
    layout->addWidget(group("Nothing to show", {emptyFolder()}), 1, 0, 2, 1);
    layout->addWidget(group("With a link", {emptySearch()}), 1, 1);
    layout->addWidget(group("Mask over a form", {masked()}), 2, 1);
    layout->setColumnStretch(0, 1);
    layout->setColumnStretch(1, 1);
    layout->setRowStretch(3, 1);
    return page;
}

const Page page(PageGroup::Popups, "notices", "Notices in a view",
                "Banners, empty views and errors, with what to do next",
                "NuvoMessageBanner, NuvoEmptyStateWidget, NuvoMaskWidget", createPage);

} // namespace
