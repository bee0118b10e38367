#include "web/containers/webdialogs/KWaitingWidget.h"

#include "ui/controls/NuvoWaitingWidget.h"
#include "ui/theme/CurrentSkin.h"

#include <QPainter>

KWaitingWidget::KWaitingWidget(QWidget* parent)
    : KCefViewLoadingPage(parent, WaitingSize48, WaitingPlain, {}, {82, 123})
{
    // The widget covers everything below it.
    setAttribute(Qt::WA_OpaquePaintEvent);
    startWaiting();
}

void KWaitingWidget::paintEvent(QPaintEvent*)
{
    QPainter(this).fillRect(rect(),
                            KDrawHelper::getColorFromTheme("CommonThemePalette", "surface", Qt::white));
}

#include "moc_KWaitingWidget.cpp"
