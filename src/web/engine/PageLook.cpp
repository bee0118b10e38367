#include "web/engine/PageLook.h"

#include "platform/krt/kcc.h"
#include "ui/draw/KDrawHelperTheme.h"

#include <QCoreApplication>
#include <QPalette>
#include <QWidget>

bool pagelook::isThemed()
{
    static const bool isThemed =
        KDrawHelper::hasThemeClass("NuvoWidget") && QCoreApplication::applicationName() != "vekoffice";
    return isThemed;
}

void pagelook::fillBackground(QWidget* page, const QColor& color)
{
    const QWidget* const parent = page->parentWidget();
    if (isThemed() || !parent || parent->property("isGlassEffect").toBool())
        return;
    QPalette palette = page->palette();
    palette.setColor(QPalette::Window, color);
    page->setPalette(palette);
    page->setAutoFillBackground(true);
}

std::chrono::milliseconds pagelook::loadingDelay()
{
    constexpr int UsualDelay = 600;
    return std::chrono::milliseconds(
        krt::kcc::flushRead("vekoffice/plugins/webwidget/loadingtimems", UsualDelay).toUInt());
}
