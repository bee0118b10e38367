/*
 * Chooses between the skin's look and fixed colours for pages that stand in for a web page, and
 * keeps the spinner's delay in a stored setting. followLoadingDelay() writes that setting when
 * remote values arrive, and loadingDelay() reads it at each call, so they share only the key.
 */
#include "web/engine/standins/PageLook.h"

#include "platform/krt/kcc.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "web/engine/KCefHexfold.h"

#include <QCoreApplication>
#include <QPalette>
#include <QPointer>
#include <QWidget>

#include <algorithm>

static const QString DelayKey = QStringLiteral("vekoffice/plugins/webwidget/loadingtimems");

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
    constexpr int usualDelay = 600;
    return std::chrono::milliseconds(krt::kcc::flushRead(DelayKey, usualDelay).toUInt());
}

void pagelook::followLoadingDelay()
{
    constexpr qint64 group = 55322;
    static QPointer<KCefChildHexfold> follower;
    // The pointer becomes null when the application object deletes the follower, so repeated calls
    // create no second one while the first exists.
    if (follower || !qApp)
        return;
    const auto store = [](const QJsonObject& values) {
        // A negative number is stored as 0, because loadingDelay() reads the setting as unsigned.
        krt::kcc::flushWrite(DelayKey, std::max(0, values["delayShowTimeMs"].toInt()));
    };
    follower = new KCefChildHexfold(group, store, qApp);
}
