#pragma once

#include "filedialog/DialogGeometry.h"
#include "filedialog/FileDialogWindow.h"
#include "filedialog/KFileDialogEx.h"

#include <QPointer>

class FilesPane;
class KDrawButton;
class KDrawCheckBox;
class KFileExtendCombo;
class KFileNameCombo;
class KFolderSelCombo;
class KNameSpaceList;
class KRecentvisitContainter;
class KThirdCloudLeftbar;
class KSearchEngine;
class KTooltipCtrl;
class NuvoLabel;
class QLayout;
class QStackedWidget;

struct FileDialogWindow::Private
{
    explicit Private(KFileDialogEx& owner)
        : dialog(owner)
    {}

    KFileDialogEx& dialog;
    DialogGeometry geometry;
    QSize openedSize; // without the shadow
    QPointer<QWidget> owner; // of the dialog, set in the suite's shell only

    KDrawButton* close = nullptr;
    KDrawButton* maximize = nullptr;
    QLayout* placesColumn = nullptr;
    NuvoLabel* heading = nullptr; // above the places
    KNameSpaceList* places = nullptr;

    KDrawButton* path = nullptr;

    KFolderSelCombo* location = nullptr;
    KDrawButton* back = nullptr;
    KDrawButton* up = nullptr;
    KDrawButton* newFolder = nullptr;
    KDrawButton* viewMode = nullptr;
    QStackedWidget* pages = nullptr;
    FilesPane* files = nullptr;
    QMap<DialogPage, QWidget*> panes;
    DialogPage page = DialogPage::Files;
    QWidget* tools = nullptr; // the row above the files
    QWidget* form = nullptr;  // names, types and buttons below the files
    QWidget* toolsLine = nullptr;
    QWidget* formLine = nullptr;
    KThirdCloudLeftbar* otherClouds = nullptr;
    KRecentvisitContainter* recent = nullptr; // null if the program has no recent files
    KSearchEngine* search = nullptr;          // null if the program can't search

    NuvoLabel* nameLabel = nullptr;
    KFileNameCombo* name = nullptr;
    NuvoLabel* typeLabel = nullptr;
    KFileExtendCombo* type = nullptr;
    KTooltipCtrl* typeTip = nullptr;
    KDrawButton* confirm = nullptr;
    KDrawButton* cancel = nullptr;
    KDrawButton* encrypt = nullptr;
    KDrawButton* pictureEffect = nullptr;
    KDrawCheckBox* openSaved = nullptr;
    KDrawCheckBox* accountEncrypt = nullptr;
    KDrawCheckBox* maintainCompat = nullptr;
    KDrawCheckBox* cloudSync = nullptr;
    QWidgetList boxes; // all check boxes, in their order
    int typeBeforeEncryption = 0;
    QPair<QString, int> otherCloudsChoice; // the name and type that the other clouds' page last got
    QString latestFolder;                  // selected after the name was typed, otherwise empty
};
