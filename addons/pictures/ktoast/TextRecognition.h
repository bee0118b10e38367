#pragma once

#include <QString>

class QImage;

// The text in the picture, line by line; empty when there is none, or no dictionary is installed. It takes
// its time.
QString textIn(const QImage& image);
