#pragma once

#include <qnamespace.h>

// The numbers that Qt gives to the library's recognizers. They must be the first that the program registers.
namespace GestureTypes {

constexpr auto TapAndHold = Qt::GestureType(257);
constexpr auto Drag = Qt::GestureType(258);
constexpr auto Tap = Qt::GestureType(259);
constexpr auto Pan = Qt::GestureType(260);
constexpr auto Pinch = Qt::GestureType(261);
constexpr auto HeavyTap = Qt::GestureType(262);
constexpr auto Scroll = Qt::GestureType(263);

} // namespace GestureTypes

// Events that the recognizers of two-finger gestures send to each other through the widget.
namespace GestureEvents {

constexpr int ScrollBegan = 33402;
constexpr int ScrollDragging = 33403;
constexpr int PinchZooms = 33404;

} // namespace GestureEvents
