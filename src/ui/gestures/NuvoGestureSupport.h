#pragma once

#include "platform/Export.h"

#include <qnamespace.h>

#include <memory>

class INuvoGestureFilter;
class QWidget;

// Touch for widgets that don't want a sink of their own: each has one here from the first call on, with a
// default handling that clicks, scrolls and opens menus. Nothing happens without touch support.
namespace NuvoGestureSupport {

enum GestureAttribute {
    ContextMenuOnHold = 1,   // instead of a right click; needs SynthesizeMouse
    IgnoreHoverOnTouch,      // on from the start
    SynthesizeMouse,         // of taps, holds and drags; the system's own are dropped
    IgnoreMouseWhilePanning, // on from the start
    NoAutoScroll,
    KeepPanOnAxis,
    PanTurnsWheel, // instead of moving the scroll bars
    IgnoreSystemMouse,
    ReservedAttribute
};

// Types are KxGesture::Type, or-ed.
CORVANE_EXPORT void grabGesture(QWidget* widget, int types,
                                const Qt::GestureFlags& flags = Qt::GestureFlags());
CORVANE_EXPORT void ungrabGesture(QWidget* widget, int types);

CORVANE_EXPORT void installGestureFilter(QWidget* widget, const std::shared_ptr<INuvoGestureFilter>& filter);
CORVANE_EXPORT void removeGestureFilter(QWidget* widget, const std::shared_ptr<INuvoGestureFilter>& filter);

CORVANE_EXPORT void setGestureAttribute(QWidget* widget, GestureAttribute attribute, bool on);
CORVANE_EXPORT bool testGestureAttribute(QWidget* widget, GestureAttribute attribute);
CORVANE_EXPORT bool isGestureAttributeSupported(GestureAttribute attribute);

// 0 while the user works with the mouse, 1 with touch.
CORVANE_EXPORT int currentInputMode(const QWidget* widget);

} // namespace NuvoGestureSupport
