#pragma once

#include <QString>

class QImage;

// Returns the text in the image, line by line, in any of the languages whose dictionaries are installed. If
// there is no text or no dictionary, returns an empty string. Takes long, so call it in the background.
QString textIn(const QImage& image);
