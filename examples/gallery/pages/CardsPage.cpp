#include "Pages.h"
#include "pages/PageParts.h"

#include "ui/composite/cards/NuvoFileCard.h"
#include "ui/composite/cards/NuvoImageCard.h"
#include "ui/composite/cards/NuvoImageWidget.h"
#include "ui/controls/NuvoButton.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QGridLayout>
#include <QLabel>
#include <QPainter>

// Shows images in all states, and cards that can be clicked.

namespace {

QImage landscape()
{
    QImage image(480, 240, QImage::Format_RGB32);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    QLinearGradient sky(0, 0, 0, 240);
    sky.setColorAt(0, QColor(0x6FA8DC));
    sky.setColorAt(1, QColor(0xFDE9C9));
    painter.fillRect(image.rect(), sky);
    painter.setPen(Qt::NoPen);
    painter.setBrush(QColor(0xFFD966));
    painter.drawEllipse(QPoint(360, 70), 26, 26);
    painter.setBrush(QColor(0x5B7F95));
    painter.drawPolygon(QPolygon({{0, 200}, {120, 70}, {230, 200}}));
    painter.setBrush(QColor(0x3E6B4F));
    painter.drawPolygon(QPolygon({{0, 240}, {0, 180}, {170, 150}, {330, 190}, {480, 160}, {480, 240}}));
    return image;
}

QWidget* image(const QString& title, NuvoImageWidget::ImageState state,
               NuvoBasicImageWidget::DisplayPolicy policy,
               NuvoImageWidget::AspectRatio ratio = NuvoImageWidget::AR_Auto)
{
    auto* image = named(title, new NuvoImageWidget);
    image->setImage(landscape());
    image->setDisplayPolicy(policy);
    image->setAspectRatio(ratio);
    image->setImageState(state);
    if (state == NuvoImageWidget::IS_Failed)
        image->setFailStateText("No image");
    image->setFixedSize(scaledForText(116), scaledForText(116));
    auto* sample = new QWidget;
    auto* layout = new QVBoxLayout(sample);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(image);
    layout->addWidget(new QLabel(title), 0, Qt::AlignHCenter);
    return sample;
}

QWidget* images()
{
    using Image = NuvoImageWidget;
    return group("Images", {inOneLine({image("Fitted", Image::IS_Loaded, Image::DP_Fit),
                                       image("Filled", Image::IS_Loaded, Image::DP_Fill),
                                       image("3 : 4", Image::IS_Loaded, Image::DP_Fit, Image::AR_3_4),
                                       image("Loading", Image::IS_Loading, Image::DP_Fit),
                                       image("Preview", Image::IS_LazyLoading, Image::DP_Fill),
                                       image("Failed", Image::IS_Failed, Image::DP_Fit)})});
}

NuvoFileCard* file(const QString& name, const char* kind, double size)
{
    auto* card = new NuvoFileCard(name);
    card->setFileIcon(KDrawHelper::loadFileIconBySuffix(kind, false, true));
    card->setFileSize(size);
    card->setFixedWidth(scaled(180));
    return card;
}

QWidget* files()
{
    auto* chosen = file("Offers.xlsx", "xlsx", 48 * 1024);
    chosen->setChecked(true);
    auto* plain = file("Summer party on the harbor, second draft.pptx", "pptx", 3.5 * 1024 * 1024);
    plain->setCheckBoxVisible(false);
    return group("Files", {inOneLine({file("Letter to the council.docx", "docx", 1536), chosen, plain})});
}

NuvoImageCard* imageCard(const QString& title)
{
    auto* card = new NuvoImageCard;
    card->setAspectRatio(NuvoImageCard::AR_4_3);
    card->setTitle(title);
    card->setTitleElideMode(Qt::ElideRight);
    static_cast<NuvoButton*>(card->titleSuffixWidget())->setIcon(KDrawHelper::loadIcon("location_path_more"));
    named("More", card->titleSuffixWidget());
    card->setFixedSize(scaled(276), scaled(252));
    return card;
}

QWidget* imageCards()
{
    NuvoImageCard* const card = imageCard("The lake in the evening");
    card->setImage(landscape());
    NuvoImageCard* const failed = imageCard("The harbor");
    failed->setImageState(NuvoImageCard::IS_Failed);
    failed->setFailurePlaceholderText("The image couldn't be loaded");
    return group("Image cards", {inOneLine({card, failed})});
}

QWidget* createPage()
{
    auto* page = new QWidget;
    auto* layout = new QVBoxLayout(page);
    layout->addWidget(images());
    layout->addWidget(files());
    layout->addWidget(imageCards());
    layout->addStretch();
    return page;
}

const Page page(PageGroup::Controls, "cards", "Images and cards",
                "Images and thumbnails while they load, and cards for files",
                "NuvoImageWidget, NuvoFileCard, NuvoImageCard", createPage);

} // namespace
