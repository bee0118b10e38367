#pragma once

#include <QString>

class QImage;

// Returns the text in the image, line by line. If there is none or no dictionary is installed, returns an
// empty string. Takes long, so call it in the background.
QString textIn(const QImage& image);
