#include "Pages.h"
#include "pages/PageParts.h"

#include "ui/composite/NuvoBadgeWidget.h"
#include "ui/composite/cards/NuvoAvatarWidget.h"

#include <QGridLayout>
#include <QPainter>

// Shows avatars, and badges with the number of messages.

namespace {

const struct
{
    const char* name;
    QRgb color;
} People[] = {
    {"Alexander", 0x1F63DC}, {"王小明", 0x16633A}, {"Nora", 0x8A4B00},       {"Zoë", 0xA81F27},
    {"Emil", 0x5B3FA8},      {"Ingrid", 0x0F6B72}, {"Paul Meier", 0x7A2E6B}, {"Ada", 0x2F5D1E},
    {"Jonas", 0x3D4B8F},     {"Mia", 0x93461C},    {"Luis", 0x44505E},       {"Vera", 0x0B5C99},
};

// Returns a drawing that is used as a photo.
QPixmap portrait()
{
    QPixmap picture(96, 128);
    picture.fill(QColor(0x9CC0FF));
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.setBrush(QColor(0x5A3A22));
    painter.drawEllipse(QRect(22, 22, 52, 60));
    painter.setBrush(QColor(0xF0C8A0));
    painter.drawEllipse(QRect(28, 32, 40, 48));
    painter.setBrush(QColor(0x1F63DC));
    painter.drawEllipse(QRect(8, 86, 80, 80));
    return picture;
}

NuvoAvatarWidget* avatars(int count, NuvoAvatarWidget::DisplayMode mode)
{
    auto* widget = new NuvoAvatarWidget;
    widget->setDisplayMode(mode);
    widget->setIndividualTooltipMode(true);
    for (int i = 0; i < count; ++i) {
        if (i == 1)
            widget->addItem("Lena", portrait());
        else
            widget->addItem(People[i].name, QColor(People[i].color));
    }
    widget->setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    return widget;
}

QWidget* rows()
{
    auto* box = new Group("In a row");
    auto* layout = new QGridLayout(box);
    layout->setVerticalSpacing(scaled(6));
    for (int count = 1; count <= 12; ++count) {
        auto* row = avatars(count, NuvoAvatarWidget::DM_Gear);
        row->setGearTailingPrecision(count == 12 ? 2 : 0);
        layout->addWidget(row, (count - 1) % 6, (count - 1) / 6, Qt::AlignLeft);
    }
    layout->setHorizontalSpacing(scaled(48));
    layout->setColumnStretch(1, 1);
    return box;
}

QWidget* tiles()
{
    QList<QWidget*> widgets;
    for (const int count : {1, 2, 3, 4, 5, 9}) {
        auto* tile = avatars(count, NuvoAvatarWidget::DM_Grid);
        tile->setFixedSize(scaled(64), scaled(64));
        widgets << tile;
    }
    auto* withGaps = avatars(5, NuvoAvatarWidget::DM_Grid);
    withGaps->setGridPreferFullStrentch(false);
    withGaps->setFixedSize(scaled(64), scaled(64));
    return group("In a square", {inOneLine(widgets << withGaps)});
}

QWidget* single()
{
    auto* nobody = new NuvoAvatarWidget;
    nobody->setDisplayMode(NuvoAvatarWidget::DM_Single);
    nobody->addItem("Somebody", QColor());
    auto* photo = new NuvoAvatarWidget;
    photo->setDisplayMode(NuvoAvatarWidget::DM_Single);
    photo->addItem("Lena", portrait());
    return group("Alone", {inOneLine({avatars(1, NuvoAvatarWidget::DM_Single), photo, nobody})});
}

NuvoBadgeWidget* badge(int number, const QString& text = {})
{
    auto* badge = new NuvoBadgeWidget;
    badge->setNumberInfo(number);
    badge->setTextInfo(text);
    return badge;
}

QWidget* createPage()
{
    auto* page = new QWidget;
    auto* layout = new QGridLayout(page);
    layout->addWidget(rows(), 0, 0, 1, 2);
    layout->addWidget(tiles(), 1, 0, 1, 2);
    layout->addWidget(single(), 2, 0);
    layout->addWidget(
        group("Badges", {inOneLine({badge(-1), badge(5), badge(42), badge(100), badge(0, "New")})}), 2, 1);
    layout->setColumnStretch(0, 1);
    layout->setColumnStretch(1, 1);
    layout->setRowStretch(3, 1);
    return page;
}

const Page page(PageGroup::Controls, "people", "Avatars and badges",
                "Who takes part, and how many messages are waiting", "NuvoAvatarWidget, NuvoBadgeWidget",
                createPage);

} // namespace
