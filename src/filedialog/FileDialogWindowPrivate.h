#pragma once

#include "filedialog/DialogGeometry.h"
#include "filedialog/FileDialogWindow.h"
#include "filedialog/KFileDialogEx.h"

class FilesPane;
class KRecentvisitContainter;
class NuvoButton;
class NuvoCheckBox;
class NuvoComboBox;
class NuvoLabel;
class NuvoLineEditor;
class NuvoToolTip;
class QListWidget;
class QStackedWidget;

// Widgets that stand for something that callers and tests know by number have it as their name.
struct FileDialogWindow::Private
{
    explicit Private(KFileDialogEx& owner)
        : dialog(owner)
    {}

    KFileDialogEx& dialog;
    DialogGeometry geometry;

    NuvoButton* close = nullptr;
    NuvoButton* maximize = nullptr;
    QListWidget* places = nullptr;
    NavigationEntries entries;

    NuvoButton* path = nullptr;

    NuvoComboBox* location = nullptr;
    NuvoButton* back = nullptr;
    NuvoButton* up = nullptr;
    NuvoButton* newFolder = nullptr;
    NuvoButton* viewMode = nullptr;
    QStackedWidget* pages = nullptr;
    FilesPane* files = nullptr;
    QMap<DialogPage, QWidget*> panes;
    DialogPage page = DialogPage::Files;
    QWidget* tools = nullptr; // the row above the files
    QWidget* form = nullptr;  // what stands below them
    KRecentvisitContainter* recent = nullptr; // where the program has recent files

    NuvoLabel* nameLabel = nullptr;
    NuvoLineEditor* name = nullptr;
    NuvoLabel* typeLabel = nullptr;
    NuvoComboBox* type = nullptr;
    NuvoToolTip* typeTip = nullptr;
    QString filters; // those that the box shows
    NuvoButton* confirm = nullptr;
    NuvoButton* cancel = nullptr;
    NuvoButton* encrypt = nullptr;
    NuvoButton* pictureEffect = nullptr;
    NuvoCheckBox* openSaved = nullptr;
    NuvoCheckBox* accountEncrypt = nullptr;
    NuvoCheckBox* maintainCompat = nullptr;
    NuvoCheckBox* cloudSync = nullptr;
    int typeBeforeEncryption = 0;
};
