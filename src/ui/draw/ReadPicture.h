#pragma once

#include "platform/Export.h"

#include <QImage>

// Reads an image from a web page, server or text. Returns a null image if it refers to files of this
// computer, or needs more memory than the computer has, as a small file can.
CORVANE_TEST_EXPORT QImage readPicture(QByteArray contents);
