#pragma once

#include "apps/centre/KAppAbstractLoader.h"
#include "apps/centre/KAppProxyFrameWidget.h"
#include "plugins/apps/KAppContext.h"
#include "ui/windows/WindowMoving.h"

#include <QPointer>

class NuvoPluginLoadWidget;
class NuvoShadowBorder;
class QStackedLayout;

struct KAppProxyFrameWidget::Private
{
    QString appId;
    QString uiStyle;
    QString iconName;
    QStringList windowAttrs;
    QVariantMap widgetAttrs;
    int leftWidth = -1;
    int topHeight = -1;
    bool isResizable = false;
    bool hasCloseButton = false;

    KAppContext context;
    QStackedLayout* layout = nullptr;
    QPointer<QWidget> loadingPage; // can be of any class
    // Points to loadingPage if that can show the progress, or else is null.
    QPointer<NuvoPluginLoadWidget> drivenPage;
    QPointer<QWidget> target;
    QPointer<KAppAbstractLoader> appLoader;
    // The current loader: that of the app or, with merged loading, later that of the app's widget.
    QPointer<KAppAbstractLoader> loader;
    NuvoPluginLoadCloseButton* closeButton = nullptr;
    NuvoShadowBorder* shadow = nullptr;
    WindowMoving moving;

    qint64 startLoadTime = 0;
    bool wasLocal = false;
    bool isFirstShow = false;
    bool isPreload = false;
    bool isMerged = false;
    bool isAppLoaded = false;
    bool isPageReady = false;
};
