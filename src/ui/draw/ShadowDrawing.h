#pragma once

#include <QGradient>

// Returns the colours that were set on the gradient. For a gradient without any, Qt returns a fade from black
// to white.
QGradientStops stopsOf(const QGradient& gradient);
