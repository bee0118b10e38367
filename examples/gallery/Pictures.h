#pragma once

#include <QString>

class GalleryWindow;

// Paints every page in every skin into a PNG file, <folder>/<skin>/<page>.png. False, with a line on standard
// error, when a file can't be written or a page stays blank.
bool takePictures(GalleryWindow& window, const QString& folder);
