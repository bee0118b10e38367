#pragma once

// The interface of a loading page. It is notified while a plug-in or an app is downloaded and while its
// widget is created.
class KAbstractLitePluginLoadItf
{
public:
    virtual ~KAbstractLitePluginLoadItf() = default;

    // Called with the progress from 0 to 1.
    virtual void onLoadProgress(double progress) = 0;
    virtual void onLoadFailed() = 0;
    virtual void onCreateWidgetFailed() = 0;
};
