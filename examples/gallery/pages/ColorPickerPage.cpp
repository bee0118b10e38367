#include "OwnLook.h"
#include "Pages.h"
#include "pages/PageParts.h"

#include "platform/desktop/ScreenCapture.h"
#include "ui/composite/NuvoColorSnapperWidget.h"
#include "ui/controls/NuvoButton.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/skin/KSkin.h"

#include <QLabel>
#include <QPainter>

// Picks a colour from the screen and uses its hue for the accent colour.

namespace {

// The magnifier that is shown next to the mouse, here over a drawing.
class Preview : public NuvoColorSnapperWidget
{
public:
    static QPixmap picture()
    {
        Preview preview;
        const QRect screen(0, 0, scaled(420), scaled(200));
        const double pixelRatio = preview.devicePixelRatioF();
        QImage image(screen.size() * pixelRatio, QImage::Format_RGB32); // in screen pixels, as screenshots
        QPainter painter(&image);
        painter.scale(pixelRatio, pixelRatio);
        QLinearGradient colors(0, 0, screen.width(), 0);
        for (int step = 0; step <= 6; ++step)
            colors.setColorAt(step / 6.0, QColor::fromHsv(step * 59, 200, 220));
        painter.fillRect(screen, colors);
        painter.setPen(Qt::white);
        for (int x = 0; x < screen.width(); x += scaled(20))
            painter.drawLine(x, 0, x - scaled(40), screen.height());
        painter.end();
        preview.setPictures({{screen, image}});
        preview.setTargetPos(QPoint(scaled(180), scaled(150)));
        return preview.grab(screen);
    }
};

QWidget* createPage()
{
    auto* pick = new NuvoButton("&Pick a color");
    auto* shown = new QLabel("No color picked yet");
    QObject::connect(pick, &NuvoButton::clicked, pick, [=] {
        NuvoColorSnapperWidget picker(pick);
        picker.exec();
        const QColor color = picker.getSnappedColor();
        if (!color.isValid())
            return;
        // Most grays have a little color, also those of the skin.
        const auto [least, most] = std::minmax({color.red(), color.green(), color.blue()});
        if (most - least < 24) {
            shown->setText(color.name() + ": black, white and gray can't be the accent color.");
            return;
        }
        shown->setText(color.name() +
                       ": now the accent color. You can change it back on the page \"Your own look\".");
        ownlook::setAccentHue(*qobject_cast<KSkin*>(KDrawHelper::currentSkin()), color.hslHue());
    });
    auto* magnifier = named("Picture: the magnifier", new QLabel);
    magnifier->setPixmap(Preview::picture());
    auto* page = new QWidget;
    auto* layout = new QVBoxLayout(page);
    layout->addWidget(group("From the screen", {inOneLine({pick, shown})}));
    layout->addWidget(group("Beside the mouse", {magnifier}));
    layout->addStretch(1);
    return page;
}

const Page page(PageGroup::Look, "color-picker", "Color picker", "Pick a color from anywhere on the screen",
                "NuvoColorSnapperWidget", createPage);

} // namespace
