#pragma once

// What a loading page is told while a plug-in or an app is fetched and its widget made.
class KAbstractLitePluginLoadItf
{
public:
    virtual ~KAbstractLitePluginLoadItf() = default;

    // From 0 to 1.
    virtual void onLoadProgress(double progress) = 0;
    virtual void onLoadFailed() = 0;
    virtual void onCreateWidgetFailed() = 0;
};
