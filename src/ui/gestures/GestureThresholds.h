#pragma once

// The limits between gestures. Lengths are in pixels, times in milliseconds.

// Returns the distance in pixels that a finger must move to start a movement.
int gestureTouchTriggerDistance();
// Returns the maximum distance in pixels between taps of one sequence.
int gestureDoubleTapDistance();
// Returns the time in milliseconds after which a resting finger is a long press.
int gestureTapTimeout();

constexpr int GestureShortTime = 300;

// Returns the distance in pixels that two fingers must move apart or together to zoom.
int gesturePinchDistance();
// Returns the distance in pixels below which a finger's movement is ignored.
int gesturePinchSlack();
