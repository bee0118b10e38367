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

// Images in their states, and cards that can be clicked.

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
    return group("Images", {inOneLine({image("Whole", Image::IS_Loaded, Image::DP_Fit),
                                       image("Filling", Image::IS_Loaded, Image::DP_Fill),
                                       image("3 : 4", Image::IS_Loaded, Image::DP_Fit, Image::AR_3_4),
                                       image("Loading", Image::IS_Loading, Image::DP_Fit),
                                       image("Sharper soon", Image::IS_LazyLoading, Image::DP_Fill),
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
    auto* plain = file("A name that is much too long for the card.pptx", "pptx", 3.5 * 1024 * 1024);
    plain->setCheckBoxVisible(false);
    return group("Files", {inOneLine({file("Letter & <b>more</b>.docx", "docx", 1536), chosen, plain})});
}

QWidget* imageCards()
{
    auto* card = new NuvoImageCard;
    card->setImage(landscape());
    card->setAspectRatio(NuvoImageCard::AR_4_3);
    card->setTitle("The lake in the evening");
    card->setTitleElideMode(Qt::ElideRight);
    static_cast<NuvoButton*>(card->titleSuffixWidget())->setIcon(KDrawHelper::loadIcon("location_path_more"));
    named("More", card->titleSuffixWidget());
    card->setFixedSize(scaled(276), scaled(260));
    auto* failed = new NuvoImageCard;
    failed->setImageState(NuvoImageCard::IS_Failed);
    failed->setFailurePlaceholderText("The image can't be loaded");
    failed->setTitle("The harbour");
    return group("Pictures", {inOneLine({card, failed})});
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
                "NuvoImageWidget, NuvoFileCard, NuvoImageCard", createPage);

} // namespace
