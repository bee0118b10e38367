#include "Pages.h"
#include "pages/PageParts.h"

#include "ui/composite/NuvoEmptyStateWidget.h"
#include "ui/composite/NuvoMaskWidget.h"
#include "ui/composite/NuvoMessageBanner.h"
#include "ui/controls/NuvoButton.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QGridLayout>
#include <QLabel>

// What a view says in place of its contents, above them or over them.

namespace {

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
    auto* info = banner(Banner::MessageType_Info, "A new version is there",
                        "It is installed when you close the program.");
    info->setCloseButtonVisible(true);
    auto* error =
        banner(Banner::MessageType_Error, "The letter can't be saved",
               "There is no room left on the disk. Delete files that you don't need any more, or save the "
               "letter somewhere else.");
    error->setSuffixWidget(Banner::EmbededElementType_PushButton);
    static_cast<NuvoButton*>(error->suffixWidget())->setText("Save as");
    auto* warning = banner(Banner::MessageType_Warning, {}, "Others are changing this document, too.");
    warning->setCloseButtonVisible(true);
    auto* success = banner(Banner::MessageType_Success, "Sent", {});
    return group("Banners", {info, error, warning, success});
}

QWidget* emptyFolder()
{
    auto* empty = new NuvoEmptyStateWidget;
    empty->setPlaceholderIcon(KDrawHelper::loadIcon("placeholder_nointernet"));
    empty->setPlaceholderIconSize(Scaling::dpiScaledSize(100, 100));
    empty->setPrimaryTitleText("There is no connection");
    empty->setDetailedTitleText("Documents that you opened lately are still here.");
    empty->setAssistBtnText("Show them");
    empty->setMajorBtnText("Try again");
    return empty;
}

QWidget* emptySearch()
{
    auto* empty = new NuvoEmptyStateWidget;
    empty->setPlaceholderIconVisible(false);
    empty->setPrimaryTitleText("Nothing found");
    empty->setDetailedTextVisible(false);
    empty->setBrieflyTitleText("It may lie in another folder.");
    empty->setBrieflyBtnText("Search everywhere");
    empty->setBrieflyVisible(true);
    return empty;
}

QWidget* masked()
{
    auto* view = new QLabel("A press on the dark place brings the view back.");
    view->setAlignment(Qt::AlignCenter);
    view->setWordWrap(true);
    view->setMinimumHeight(scaled(72));
    auto* mask = named("Bring the view back", new NuvoMaskWidget(view, 96));
    mask->setDelayShow(true);
    mask->setMargin(Scaling::dpiScaledMargins(0, 0, 60, 0));
    mask->showMask();
    QObject::connect(mask, &NuvoMaskWidget::clicked, mask, &NuvoMaskWidget::hideMask);
    return view;
}

QWidget* createPage()
{
    auto* page = new QWidget;
    auto* layout = new QGridLayout(page);
    layout->addWidget(banners(), 0, 0, 1, 2);
    layout->addWidget(group("Nothing to show", {emptyFolder()}), 1, 0, 2, 1);
    layout->addWidget(group("With a link", {emptySearch()}), 1, 1);
    layout->addWidget(group("Mask", {masked()}), 2, 1);
    layout->setColumnStretch(0, 1);
    layout->setColumnStretch(1, 1);
    layout->setRowStretch(3, 1);
    return page;
}

const Page page(PageGroup::Popups, "notices", "Notices in a view",
                "NuvoMessageBanner, NuvoEmptyStateWidget, NuvoMaskWidget", createPage);

} // namespace
