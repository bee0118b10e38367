#pragma once

#include "platform/Export.h"

#include <qnamespace.h>

#include <memory>

class INuvoGestureFilter;
class QWidget;

// Touch support for widgets without their own sink. By default, gestures click, scroll and open menus. Does
// nothing without touch support.
namespace NuvoGestureSupport {

enum GestureAttribute {
    ContextMenuOnHold = 1,   // instead of a right click; needs SynthesizeMouse
    IgnoreHoverOnTouch,      // initially on
    SynthesizeMouse,         // from taps, holds and drags, instead of the system's
    IgnoreMouseWhilePanning, // initially on
    NoAutoScroll,
    KeepPanOnAxis,
    PanTurnsWheel, // instead of moving the scroll bars
    IgnoreSystemMouse,
    ReservedAttribute
};

// Handles gestures of the widget. `types` is a combination of KxGesture::Type.
CORVANE_EXPORT void grabGesture(QWidget* widget, int types,
                                const Qt::GestureFlags& flags = Qt::GestureFlags());
CORVANE_EXPORT void ungrabGesture(QWidget* widget, int types);

CORVANE_EXPORT void installGestureFilter(QWidget* widget, const std::shared_ptr<INuvoGestureFilter>& filter);
CORVANE_EXPORT void removeGestureFilter(QWidget* widget, const std::shared_ptr<INuvoGestureFilter>& filter);

CORVANE_EXPORT void setGestureAttribute(QWidget* widget, GestureAttribute attribute, bool on);
CORVANE_EXPORT bool testGestureAttribute(QWidget* widget, GestureAttribute attribute);
CORVANE_EXPORT bool isGestureAttributeSupported(GestureAttribute attribute);

// Returns 0 if the user works with the mouse, 1 for touch.
CORVANE_EXPORT int currentInputMode(const QWidget* widget);

} // namespace NuvoGestureSupport
