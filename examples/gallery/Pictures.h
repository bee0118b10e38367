#pragma once

#include <QString>

#include <vector>

class GalleryWindow;

// Saves images of pages in every skin as <folder>/<skin>/<page>.png. If a file can't be written, or a page is
// blank or too wide, writes that to standard error and returns false.
bool takePictures(GalleryWindow& window, const std::vector<int>& pages, const QString& folder);
