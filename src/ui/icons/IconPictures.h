#pragma once

#include <QIcon>
#include <QPixmap>

// Returns whether the icon has something to show. One whose files are missing isn't null.
bool hasPicture(const QIcon& icon);

// Returns the icon in exactly that many pixels, as pages, files and cursors need it. QIcon makes more of them
// on a scaled screen.
QPixmap iconPixels(const QIcon& icon, const QSize& pixels, QIcon::Mode mode = QIcon::Normal);
