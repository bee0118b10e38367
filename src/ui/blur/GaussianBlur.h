#pragma once

#include "platform/Export.h"

#include <QtGlobal>

class QImage;
class QPainter;
class QPoint;
class QRect;
class QRectF;
class QWidget;

// Frosted glass: a widget shows the part of the blurred wallpaper that is behind it, so that its window seems
// translucent. All programs of the suite share one image until the wallpaper changes. GUI thread only.

namespace gaussianblur {

// The base class of the objects that draw frosted glass.
class CORVANE_EXPORT IKGaussianBlur
{
public:
    virtual ~IKGaussianBlur();
    // Deletes the object.
    virtual void release() = 0;
};

} // namespace gaussianblur

// Places and draws the blurred image for content whose coordinates differ from its widget's. Owned by the
// IKFakeGaussianBlurSupport that it is set on. Return true from a function to replace the default behaviour.
class CORVANE_EXPORT IKFakeGaussianBlurDelegate
{
public:
    virtual ~IKFakeGaussianBlurDelegate();
    virtual void release() = 0;
    // Draws the image. Set isDrawn to the return value of drawBackground().
    virtual bool drawImage(QPainter* painter, const QImage& image, const QRectF& target, const QRectF& source,
                           bool* isDrawn) = 0;
    virtual bool mapFromGlobal(QPoint& point) = 0;
    virtual bool mapToGlobal(QPoint& point) = 0;
    // Called when the widget's background has changed, before the widget is painted again. `switched` is set
    // if the effect has been turned on or off.
    virtual void backgroundUpdated(bool switched) = 0;
};

// Paints frosted glass as the background of a widget.
class CORVANE_EXPORT IKFakeGaussianBlurSupport : public gaussianblur::IKGaussianBlur
{
public:
    // Draws the background in `rect`. Call it in the widget's paint event. Returns false if nothing was
    // drawn, because the effect is off and `force` isn't set, or there is no image.
    virtual bool drawBackground(QPainter* painter, const QRect& rect, bool force) = 0;
    // Takes ownership of `delegate`. Does nothing if it is null.
    virtual void setDelegate(IKFakeGaussianBlurDelegate* delegate) = 0;
    virtual bool isEnabled() = 0;
};

// Is notified when there is a new image of the wallpaper.
class CORVANE_EXPORT IKFakeGaussianBlurObserver
{
public:
    virtual ~IKFakeGaussianBlurObserver();
    virtual void backgroundUpdated() = 0;
};

// Controls the frosted glass of all widgets.
class CORVANE_EXPORT IKFakeGaussianBlurSupportGroup
{
public:
    virtual ~IKFakeGaussianBlurSupportGroup();
    // Turns the effect on or off for all programs of the suite.
    virtual void setEnabled(bool enabled) = 0;
    virtual void notifyBackgroundUpdated() = 0;
    // Sets an observer that is notified of each new image, or null. Doesn't take ownership.
    virtual void setObserver(IKFakeGaussianBlurObserver* observer) = 0;
    virtual void clearObserver() = 0;
    // Call when widgets with frosted glass move to another window.
    virtual void parentWindowChanged(QWidget* from, QWidget* to) = 0;
    virtual void refreshWindow(QWidget* window) = 0;
};

namespace gaussianblur {

// Returns a new object, which the caller must release. The object can exist longer than the widget.
CORVANE_EXPORT IKFakeGaussianBlurSupport* createFakeGaussianBlurSupport(QWidget* widget);

// Returns whether frosted glass is on. If the user hasn't chosen, it is on if the computer is fast enough.
CORVANE_EXPORT bool isGlobalGaussianBlurEnabled();
CORVANE_EXPORT void setGlobalGaussianBlurEnabled(bool enabled);
// Returns whether frosted glass is on for users who haven't chosen.
bool isGaussianBlurEnabledByDefault();

CORVANE_EXPORT IKFakeGaussianBlurSupportGroup* supportGroup();

} // namespace gaussianblur
