#pragma once

#include <QString>

#include <vector>

class GalleryWindow;

// Paints pages in every skin into PNG files, <folder>/<skin>/<page>.png. False, with a line on standard
// error, when a file can't be written or a page stays blank.
bool takePictures(GalleryWindow& window, const std::vector<int>& pages, const QString& folder);
