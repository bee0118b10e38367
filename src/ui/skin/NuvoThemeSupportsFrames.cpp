#include "platform/krt/product.h"
#include "ui/controls/NuvoFocusFrame.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/style/INuvoStyleOptionDrawer.h"
#include "ui/skin/KSkinUIControlMgr.h"
#include "ui/skin/KSkinUIFocusFrameObject.h"
#include "ui/skin/NuvoThemeSupportsPrivate.h"

#include <QApplication>
#include <QCursor>
#include <QWidget>

// The rings that a window shows around the widget with the focus or under the mouse.

namespace {

QRect onScreen(const QWidget* widget, const QRect& rect)
{
    return QRect(widget->mapToGlobal(rect.topLeft()), rect.size());
}

// Returns the part of the widget that the ring surrounds.
QRect ringRect(QWidget* widget, const QRect& given)
{
    const QRect rect = given.isValid() ? given : widget->rect();
    auto* const drawer = qobject_cast<INuvoStyleOptionDrawer*>(widget);
    return drawer ? drawer->styledAdjustedFocusRect(rect) : rect;
}

} // namespace

KSkinUIFocusFrameObject* NuvoThemeSupports::requestFocusFrameObj()
{
    KSkinUIControlMgr* const controls = currentSkinUIControlMgr();
    auto* const object = controls ? controls->requestFocusFrameObject(this) : nullptr;
    // Each widget that uses the ring must be notified when another one gets it.
    if (object)
        connect(object, &KSkinUIStateFrameObject::reLocateRequested, this,
                &NuvoThemeSupports::onFocusFrameReLocateRequested, Qt::UniqueConnection);
    return object;
}

KSkinUIStateFrameObject* NuvoThemeSupports::requestHoverFrameObj()
{
    KSkinUIControlMgr* const controls = currentSkinUIControlMgr();
    auto* const object = controls ? controls->requestStateFrameObject(this) : nullptr;
    if (object)
        connect(object, &KSkinUIStateFrameObject::reLocateRequested, this,
                &NuvoThemeSupports::onHoverFrameReLocateRequested, Qt::UniqueConnection);
    return object;
}

void NuvoThemeSupports::onFocusOut()
{
    const QWidget* const next = QApplication::focusWidget();
    if (!next || next == target() || target()->isAncestorOf(next))
        return;
    // A widget that shows the ring itself will move it.
    const NuvoThemeSupports* const nextSupports = of(next);
    if (!nextSupports || !nextSupports->isFocusFrameEnabled() || !nextSupports->needAutoTabFocusFrame())
        deactivateFocusFrame();
}

bool NuvoThemeSupports::checkTargetFocusState(const KSkinUIFocusFrameObject* object) const
{
    const QWidget* const widget = target();
    if (!widget || QApplication::focusWidget() != widget || !widget->isVisible() ||
        object->focusWidget() != widget)
        return false;
    const KSkinUIControlMgr* const controls = currentSkinUIControlMgr();
    return !object->previousFocusWidget() || object->isPreviousFocusShown() ||
           (controls && controls->isKeyboardInUse());
}

bool NuvoThemeSupports::activateFocusFrame(const QRect& rect, bool checkFocus, bool animate)
{
    KSkinUIFocusFrameObject* const object = requestFocusFrameObj();
    if (!object || !object->isAvailable() || (checkFocus && !checkTargetFocusState(object)))
        return false;
    object->notifyFocusBorderState(true);
    return !d->focusFrameEnabled || activateStateFrame(object, rect, animate);
}

bool NuvoThemeSupports::deactivateFocusFrame(const QRect& rect)
{
    KSkinUIFocusFrameObject* const object = requestFocusFrameObj();
    if (!object)
        return false;
    object->notifyFocusBorderState(false);
    return !d->focusFrameEnabled || deactivateStateFrame(object, rect);
}

bool NuvoThemeSupports::activateHoverFrame(const QRect& rect)
{
    const QWidget* const widget = target();
    if (!widget || !onScreen(widget, widget->rect()).contains(QCursor::pos()))
        return false;
    KSkinUIStateFrameObject* const object = requestHoverFrameObj();
    return object && object->isAvailable() && activateStateFrame(object, rect, false);
}

bool NuvoThemeSupports::deactivateHoverFrame(const QRect& rect)
{
    return krt::product::isClassicUI() || deactivateStateFrame(requestHoverFrameObj(), rect);
}

bool NuvoThemeSupports::activateStateFrame(KSkinUIStateFrameObject* object, const QRect& rect, bool animate)
{
    QWidget* const widget = target();
    if (!widget || !widget->isVisible() || !widget->isEnabled() || !object)
        return false;
    const QRect ring = ringRect(widget, rect);
    NuvoFocusFrame* const frame = ring.isValid() ? object->ensureFrame() : nullptr;
    if (!frame)
        return false;

    int radius = d->borderRadius;
    int roundFlag = d->roundFlag;
    QColor shadow = KDrawHelper::getColorFromTheme(themeClassName(), "frame-shadow", QColor());
    QString border;
    QString background;
    if (auto* const drawer = qobject_cast<INuvoStyleOptionDrawer*>(widget)) {
        radius = drawer->styledAdjustedFocusBorderRadius(radius);
        roundFlag = drawer->styledAdjustedFocusRoundFlag(roundFlag);
        border = drawer->styledAdjustedThemeProperty("border");
        background = drawer->styledAdjustedThemeProperty("background");
        shadow = drawer->styledAdjustedFocusFrameShadowColor(shadow);
    }
    // A filled widget without a border needs a gap between its colour and the ring.
    frame->setInnerBorderColorEnabled(hasColorProperty(background) && borderWidth(border) == 0);
    frame->setFixedBorderRadius(radius);
    frame->setRoundFlag(roundFlag);
    frame->setShadowColor(shadow);
    frame->focus(onScreen(widget, ring), true, !animate, widget);
    return true;
}

bool NuvoThemeSupports::deactivateStateFrame(KSkinUIStateFrameObject* object, const QRect& rect)
{
    QWidget* const widget = target();
    NuvoFocusFrame* const frame = widget && object ? object->frame() : nullptr;
    if (!frame || !frame->isVisible())
        return false;
    // The ring may already surround another widget.
    const QRect ring = ringRect(widget, rect);
    if (!ring.isValid() || frame->currentFocusRect() != onScreen(widget, ring))
        return false;
    frame->fadeOut(true);
    return true;
}

void NuvoThemeSupports::onFocusFrameReLocateRequested(const QWidget* widget)
{
    KSkinUIFocusFrameObject* const object = widget == target() ? requestFocusFrameObj() : nullptr;
    if (!object || !object->isAvailable() || !checkTargetFocusState(object))
        return;
    object->notifyFocusBorderState(true);
    if (d->focusFrameEnabled)
        activateStateFrame(object, QRect(), false);
}

void NuvoThemeSupports::onHoverFrameReLocateRequested(const QWidget* widget)
{
    if (widget == target())
        activateHoverFrame();
}
