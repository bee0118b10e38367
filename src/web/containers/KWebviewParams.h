#pragma once

#include <QSize>
#include <QString>

// How a page is to be shown, and how its place looks until it is there.
struct KWebviewParams
{
    QString url;
    QString viewId;         // by which the program finds the view again
    QString themeClassName; // of the stand-in pages of a view with a shadow
    bool hasFocus = false;
    bool framelessShadow = false;
    bool shadowWidget = false;
    bool resizeable = false;    // by the frameless shadow's edges
    bool reservedFlag1 = false; // reserved values are the callers' own
    bool enablePaint = false;   // without effect: the engine paints what is visible
    bool reservedFlag2 = false;
    bool usePageReady = false; // the page isn't there before it says so itself
    bool osrEnable = false;
    bool useQOsrWidget = false;
    int translucent = -1; // 0: off, 1: on
    bool createByTempWind = false;
    int waitingSizeType = 32;
    int waitingBgType = 0;
    QString waitingText;
    int waitingWidth = 50;
    int waitingHeight = 50;
    QString reservedText1;
    int loadTimeoutInterval = 10000;
    bool failPageCloseButton = false;
    bool escQuit = false;
    bool enableDrag = false;
    QSize webWidgetSize;
    bool accessControlAllowAllOrigin = false; // for pages of this machine only
    bool useCookie = false;
    bool enableForceQuitIntercept = false;
    bool reservedFlag3 = false;
    bool delayShowLoadingAni = false;
    int maxRenderProcessCnt = 0; // without effect: the engine decides
    QString reservedText2;
    int mediaPermissionState = 0;
    QString vekExtensionModuleId;
    QString vekExtensionAuthId;
};
