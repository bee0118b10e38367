#pragma once

// Where one gesture ends and another begins. Lengths are in pixels, times in milliseconds.

// A finger that has moved less still rests.
int gestureTouchTriggerDistance();
// A tap within this of the last one belongs to it.
int gestureDoubleTapDistance();
// A finger that stays longer holds.
int gestureTapTimeout();

constexpr int GestureShortTime = 300;

// Fingers that move this much apart or together zoom; those that move less than the smaller one don't count.
int gesturePinchDistance();
int gesturePinchSlack();
