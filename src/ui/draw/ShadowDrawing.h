#pragma once

#include <QGradient>

// The stops that the gradient was given. One without any answers that it fades from black to white.
QGradientStops stopsOf(const QGradient& gradient);
