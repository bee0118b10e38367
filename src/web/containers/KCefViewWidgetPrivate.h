#pragma once

#include "web/containers/KCefViewWidget.h"

#include <QElapsedTimer>
#include <QPointer>
#include <QTimer>

class KCefViewShadowWidget;
class KxWebViewContainer;
class NuvoShadowBorderToFramelessWindow;
class QStackedLayout;

struct KCefViewWidget::Private
{
    KWebviewParams parameters;
    QString groupName;
    QString cacheName;
    bool isInitialised = false;
    bool isLoaded = false; // the page is; it may have to say yet that it is ready
    bool isCloseBlocked = false;
    bool isBrowserComing = false; // the engine keeps the address that is asked for last
    QElapsedTimer sinceInit;
    QTimer loading; // runs as long as a page loads

    QStackedLayout* layout = nullptr;
    KxWebViewContainer* container = nullptr;
    QPointer<QWidget> loadingPage;
    QPointer<QWidget> errorPage;
    QPointer<QWidget> failurePage;
    QPointer<QWidget> exceptionPage;
    QPointer<NuvoShadowBorderToFramelessWindow> framelessShadow;
    QPointer<KCefViewShadowWidget> shadowWidget;
};
