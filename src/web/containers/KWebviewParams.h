#pragma once

#include <QSize>
#include <QString>

// The parameters of a web view: its page, its look, and what it shows while the page loads.
struct KWebviewParams
{
    QString url;
    QString viewId;         // the ID by which the program finds the view
    QString themeClassName; // for the loading and failure pages of a view with a shadow
    bool hasFocus = false;
    bool framelessShadow = false;
    bool shadowWidget = false;
    bool resizeable = false;    // at the edges of the frameless shadow
    bool reservedFlag1 = false; // not used, like all reserved members
    bool enablePaint = false;   // has no effect: the engine paints visible pages
    bool reservedFlag2 = false;
    bool usePageReady = false; // whether the page is shown only when it reports that it is ready
    bool osrEnable = false;
    bool useQOsrWidget = false;
    int translucent = -1; // 0: off, 1: on, -1: unchanged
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
    bool accessControlAllowAllOrigin = false; // only for pages from files on this machine
    bool useCookie = false;
    bool enableForceQuitIntercept = false;
    bool reservedFlag3 = false;
    bool delayShowLoadingAni = false;
    int maxRenderProcessCnt = 0; // has no effect: the engine decides
    QString reservedText2;
    int mediaPermissionState = 0;
    QString vekExtensionModuleId;
    QString vekExtensionAuthId;
};
