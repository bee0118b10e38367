/*
 * Declares the dialog's visible window, which KFileDialogEx controls through the FileDialogFace
 * interface while Qt delivers the user's events to it. The public overrides are the way in for
 * KFileDialogEx; the private handlers carry the user's actions the other way. Widgets and most of
 * the state are kept in Private, so users of this header don't depend on them. The constructor
 * runs the private setup methods in a fixed order, since the later ones need the widgets of
 * build().
 */
#pragma once

#include "filedialog/FileDialogFace.h"
#include "ui/windows/NuvoDialog.h"
#include "ui/windows/WindowResizing.h"

#include <QElapsedTimer>

#include <memory>

class KFileDialogEx;
class KDrawButton;
class KDrawCheckBox;
class QGridLayout;
class QLayout;
struct FileDialogResults;

// The window of an open or save dialog: places on the left, files on the right, and the fields for name and
// type below them. KFileDialogEx decides everything except how the window looks. Doesn't own the
// KFileDialogEx.
class CORVANE_EXPORT FileDialogWindow : public NuvoDialog, public FileDialogFace
{
    Q_OBJECT

public:
    // Opens over the owner's window, which may be deleted before the dialog.
    FileDialogWindow(KFileDialogEx& dialog, QWidget* owner);
    // Defined in the source file, because std::unique_ptr can delete Private only where that type
    // is complete.
    ~FileDialogWindow() override;

    // Adds a pane that replaces the files while the page is shown. Takes ownership of `pane`.
    void addPage(DialogPage page, QWidget* pane);

    QWidget* widget() override { return this; }

    DialogPlace currentPlace() const override;
    bool browseTo(const DialogPlace& place) override;
    bool awaitDrive(const QString& path) override;
    QStringList selectedPaths() const override;
    QStringList namedPaths() const override;
    QString folderToEnter() const override;
    void setNameFilter(const QString& pattern) override;
    DialogPage currentPageKind() const override;
    void switchPage(DialogPage page) override;

    int selectedNavigationId() const override;
    void selectNavigationItem(int id) override;
    void updateNavigation() override;
    void lockNavigation(int id) override;

    QString fileNameText() const override;
    void setFileNameText(const QString& text) override;
    int fileTypeIndex() const override;
    QString fileTypeText() const override;
    void setFileTypes(const QString& filters, int index) override;
    void updateNotice() override;
    void removePathButton() override;
    bool isAccountEncryptionChecked() const override;
    bool isCloudSyncChecked() const override;
    void setCloudSyncChecked(bool isChecked) override;

    void confirm() override;
    void cancel() override;
    void showMessage(const QString& text, const QString& caption) override;
    bool askToReplace(const QString& name) override;
    void end(bool isConfirmed) override;

protected:
    void drawBackground(const KStyleOptionLiteWidget* option, QPainter* painter,
                        const QRect& rect) const override;
    bool isDragPosition(const QPoint& position) const override;
    void changeEvent(QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    // Stores the geometry before the base class ends the dialog, whatever the result is.
    void done(int result) override;

private:
    void build();
    void addRecentFiles();
    void addSearch();
    void addCloud();
    void addOtherClouds();
    QLayout* titleRow();
    QLayout* placesColumn();
    QLayout* toolRow();
    QGridLayout* fields();
    // `wish` points to the member of FileDialogResults that belongs to the button, so that one
    // method serves buttons with different flags.
    KDrawButton* wishButton(int id, const char* icon, const char* text, bool FileDialogResults::*wish);
    KDrawCheckBox* resultCheckBox(int id, const QString& text, bool isChecked,
                                  bool FileDialogResults::*result);
    void arrangeInRows(QGridLayout* grid);
    void arrangeCompactly(QGridLayout* grid);
    void orderFocus();
    void addShortcuts();
    void startContents();
    void useCallersColors();
    void handOnChoice(DialogPage page);
    void updateControls();
    void updateLocation();
    // The result tells onTypeChosen's caller whether prepareTyping() should follow.
    bool focusNameToSave();
    void prepareTyping();
    void fitPlaces();
    void place(QWidget* owner);

    void onPlaceChanged();
    void onSelectionChanged();
    void onTypeShown();
    void onTypeChosen();
    // Also called for a click that can't take effect, and then corrects the check box.
    void onEncryptionChosen(bool isChecked);
    static QStringList namesOf(const QStringList& paths);
    void markWindow();
    void showViewModeMenu();
    void toggleMaximized();
    void updateFrame();
    // Returns true if the event belongs to an edge, in which case mousePressEvent() doesn't handle
    // it further.
    bool resizeWith(const QMouseEvent& event);

    struct Private;
    // The pointer is const, so the same Private serves the window for its whole life.
    const std::unique_ptr<Private> d;
    // Remembers the edges under the mouse between events, so that a drag begun at an edge
    // continues as resizing.
    WindowResizing m_resizing;
    // Invalid if the next press can't be the second of a double click.
    QElapsedTimer m_sincePress; // last press on an empty spot
};
