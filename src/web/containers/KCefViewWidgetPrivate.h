/*
 * Holds the state that the two source files of KCefViewWidget share. The widgets are weak
 * pointers, because their Qt parents or the host can delete them first.
 */
#pragma once

#include "web/containers/KCefViewWidget.h"

#include <QElapsedTimer>
#include <QPointer>

class KCefViewShadowWidget;
class NuvoShadowBorderToFramelessWindow;

struct KCefViewWidget::Private
{
    QString groupName;
    QString cacheName;
    bool isInitialised = false;
    bool isCloseBlocked = false;
    QElapsedTimer sinceInit;

    QPointer<QWidget> errorPage;
    QPointer<QWidget> exceptionPage;
    QPointer<NuvoShadowBorderToFramelessWindow> framelessShadow;
    QPointer<KCefViewShadowWidget> shadowWidget;
};
