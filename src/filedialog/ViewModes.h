#pragma once

#include <QChar>
#include <QVector>

// A way in which the file dialog shows files.
struct FileViewMode
{
    enum Kind { Icons, List, Details, Tiles };

    const char* name; // the source text, translated in the context of KFileDialogEx
    Kind kind;
    int iconSize;
    char letter; // chooses the mode while the menu is open
};

constexpr FileViewMode FileViewModes[] = {
    {QT_TRANSLATE_NOOP("KFileDialogEx", "Super Icon"), FileViewMode::Icons, 256, 'x'},
    {QT_TRANSLATE_NOOP("KFileDialogEx", "Big Icon"), FileViewMode::Icons, 96, 'r'},
    {QT_TRANSLATE_NOOP("KFileDialogEx", "Middle Icon"), FileViewMode::Icons, 48, 'm'},
    {QT_TRANSLATE_NOOP("KFileDialogEx", "Small Icon"), FileViewMode::Tiles, 16, 'n'},
    {QT_TRANSLATE_NOOP("KFileDialogEx", "Report View"), FileViewMode::List, 16, 'l'},
    {QT_TRANSLATE_NOOP("KFileDialogEx", "Detail View"), FileViewMode::Details, 16, 'd'},
    {QT_TRANSLATE_NOOP("KFileDialogEx", "Tile"), FileViewMode::Tiles, 48, 's'},
};
constexpr int DetailsViewMode = 5;
