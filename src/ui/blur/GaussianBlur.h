#pragma once

#include "platform/Export.h"

#include <QtGlobal>

class QImage;
class QPainter;
class QPoint;
class QRect;
class QRectF;
class QWidget;

// Frosted glass: a widget shows, behind its own content, the piece of the blurred wallpaper that lies behind
// it, so that its window seems translucent. One picture serves all programs of the suite until the wallpaper
// changes. For the GUI thread only.

namespace gaussianblur {

class CORVANE_EXPORT IKGaussianBlur
{
public:
    virtual ~IKGaussianBlur();
    // Deletes the object.
    virtual void release() = 0;
};

} // namespace gaussianblur

// A host's own way to place and draw the picture, for content that isn't laid out as its widget is. Each
// function that answers true has done the work itself.
class CORVANE_EXPORT IKFakeGaussianBlurDelegate
{
public:
    virtual ~IKFakeGaussianBlurDelegate();
    virtual void release() = 0;
    // isDrawn becomes what drawBackground answers.
    virtual bool drawImage(QPainter* painter, const QImage& image, const QRectF& target, const QRectF& source,
                           bool* isDrawn) = 0;
    virtual bool mapFromGlobal(QPoint& point) = 0;
    virtual bool mapToGlobal(QPoint& point) = 0;
    // The widget is about to be painted with another background; switched when the effect went on or off.
    virtual void backgroundUpdated(bool switched) = 0;
};

// What a widget keeps to paint the background with.
class CORVANE_EXPORT IKFakeGaussianBlurSupport : public gaussianblur::IKGaussianBlur
{
public:
    // In the widget's paint event, with a rectangle of the widget. False when nothing was drawn: the effect
    // is off and not forced, or there is nothing to show.
    virtual bool drawBackground(QPainter* painter, const QRect& rect, bool force) = 0;
    // Takes it over. Null changes nothing.
    virtual void setDelegate(IKFakeGaussianBlurDelegate* delegate) = 0;
    virtual bool isEnabled() = 0;
};

class CORVANE_EXPORT IKFakeGaussianBlurObserver
{
public:
    virtual ~IKFakeGaussianBlurObserver();
    virtual void backgroundUpdated() = 0;
};

// The effect as a whole.
class CORVANE_EXPORT IKFakeGaussianBlurSupportGroup
{
public:
    virtual ~IKFakeGaussianBlurSupportGroup();
    // Switches the effect, for all programs of the suite.
    virtual void setEnabled(bool enabled) = 0;
    virtual void notifyBackgroundUpdated() = 0;
    // Told of every new picture. Not owned; null for none.
    virtual void setObserver(IKFakeGaussianBlurObserver* observer) = 0;
    virtual void clearObserver() = 0;
    // To be called when widgets with the effect go from one window to another.
    virtual void parentWindowChanged(QWidget* from, QWidget* to) = 0;
    virtual void refreshWindow(QWidget* window) = 0;
};

namespace gaussianblur {

// The caller releases it, before or after the widget dies.
CORVANE_EXPORT IKFakeGaussianBlurSupport* createFakeGaussianBlurSupport(QWidget* widget);

// Without a choice of the user's it is on where the machine is strong enough.
CORVANE_EXPORT bool isGlobalGaussianBlurEnabled();
CORVANE_EXPORT void setGlobalGaussianBlurEnabled(bool enabled);
// What holds until the user chooses.
bool isGaussianBlurEnabledByDefault();

CORVANE_EXPORT IKFakeGaussianBlurSupportGroup* supportGroup();

} // namespace gaussianblur
