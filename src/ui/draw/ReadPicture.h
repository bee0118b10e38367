#pragma once

#include "platform/Export.h"

#include <QImage>

// A picture from a page, a server or a text. Null for one that names files of this machine, and for one that
// unfolds to more than the machine's memory, as a small file can.
CORVANE_TEST_EXPORT QImage readPicture(QByteArray contents);
