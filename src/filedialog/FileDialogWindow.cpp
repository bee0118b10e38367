/*
 * Turns the user's clicks, keys and choices into calls of KFileDialogEx, and keeps the fields in
 * step with the files pane. The constructor creates and connects the widgets, registers the window
 * with KFileDialogEx, fills it and then positions it. Afterwards, signals of the files pane drive
 * the state that the handlers share: a new place or selection changes the name field and
 * `latestFolder`, the folder selected last. Without a system frame, the window itself draws the
 * border and handles moving, resizing and maximizing. place() loads the geometry that done()
 * stores at the end.
 */
#include "filedialog/FileDialogWindow.h"

#include "core/Capabilities.h"
#include "filedialog/DialogCloud.h"
#include "filedialog/DriveAnswer.h"
#include "filedialog/FileDialogWindowPrivate.h"
#include "filedialog/FilesPane.h"
#include "filedialog/ViewModes.h"
#include "filedialog/controls/DialogPlacement.h"
#include "filedialog/controls/FileDialogHooks.h"
#include "filedialog/controls/KDrawButton.h"
#include "filedialog/controls/KDrawCheckBox.h"
#include "filedialog/controls/KDrawMenu.h"
#include "filedialog/controls/KFileExtendCombo.h"
#include "filedialog/controls/KFileNameCombo.h"
#include "filedialog/controls/KFolderSelCombo.h"
#include "filedialog/controls/KNameSpaceList.h"
#include "filedialog/controls/KSearchCtrl.h"
#include "filedialog/controls/KTooltipCtrl.h"
#include "filedialog/othercloud/KThirdCloudLeftbar.h"
#include "filedialog/panes/KRecentvisitContainter.h"
#include "filedialog/panes/KSearchEngine.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QDir>
#include <QFileSystemModel>
#include <QKeyEvent>
#include <QLayout>
#include <QPainter>
#include <QShortcut>
#include <QWindow>

namespace {

// The distance from the window's edge, on both sides, in design pixels.
constexpr int ResizingWidth = 6;

} // namespace

// Takes what follows the last slash, so "/docs/a.txt" becomes "a.txt". The order is kept, and a
// path that ends with a slash gives an empty name.
QStringList FileDialogWindow::namesOf(const QStringList& paths)
{
    QStringList names;
    for (const QString& path : paths)
        names.append(path.section('/', -1));
    return names;
}

FileDialogWindow::FileDialogWindow(KFileDialogEx& dialog, QWidget* owner)
    : NuvoDialog(nullptr, Qt::Dialog | Qt::FramelessWindowHint)
    , d(std::make_unique<Private>(dialog))
{
    // The title is also the caption of the problem messages below, so it must not stay empty.
    const QString title = dialog.request().title;
    setWindowTitle(!title.isEmpty()        ? title
                   : dialog.isOpenDialog() ? KFileDialogEx::tr("Open File")
                                           : KFileDialogEx::tr("Save File"));
    setWindowFlag(Qt::WindowStaysOnTopHint, dialog.options().topMost);
    setDefaultCloseBtnVisible(false);
    // Without tracking, Qt sends mouse moves only while a button is pressed, and the cursor
    // couldn't change at the window's edges.
    setMouseTracking(true);
    // Must come before the calls below, which use the widgets that it creates.
    build();
    orderFocus();
    addShortcuts();

    connect(d->close, &NuvoButton::clicked, this, [this] {
        d->dialog.reportTopAction("close", "x");
        end(false);
    });
    connect(d->maximize, &NuvoButton::clicked, this, &FileDialogWindow::toggleMaximized);
    connect(d->back, &NuvoButton::clicked, this, [this] {
        d->files->goBack();
        // Without another place to go to, the button becomes disabled.
        updateControls();
    });
    // goUp() returns the text of a problem, or an empty string if it succeeded.
    connect(d->up, &NuvoButton::clicked, this, [this] {
        const QString problem = d->files->goUp();
        if (!problem.isEmpty())
            showMessage(problem, windowTitle());
    });
    // Goes through the button, so that the request is ignored while the button is disabled and a
    // problem is shown in the same way.
    connect(d->files, &FilesPane::parentWanted, d->up, &NuvoButton::click);
    connect(d->files, &FilesPane::confirmed, this, &FileDialogWindow::confirm);
    connect(d->newFolder, &NuvoButton::clicked, this, [this] {
        const QString problem = d->files->createFolder();
        if (!problem.isEmpty())
            showMessage(problem, windowTitle());
    });
    connect(d->viewMode, &NuvoButton::clicked, this, &FileDialogWindow::showViewModeMenu);
    new FileDialogHooks({d->back, d->up, d->newFolder, d->viewMode}, this);
    const QPair<KDrawButton*, const char*> tools[] = {
        {d->back, "back"}, {d->up, "up"}, {d->newFolder, "create"}, {d->viewMode, "viewmode"}};
    for (const auto& [button, action] : tools) {
        // The capture needs its own copy of `action`, because a C++17 lambda can't capture a
        // structured binding by name.
        connect(button, &NuvoButton::pressed, this,
                [this, action = action] { d->dialog.reportTopAction("click", action); });
    }
    // A click on a button leaves the focus in the field in which the user renames a file or folder.
    for (KDrawButton* const button : findChildren<KDrawButton*>())
        connect(button, &NuvoButton::pressed, d->files, &FilesPane::finishRenaming);
    // confirm() may lead to another folder instead of closing the dialog. Comparing the places
    // tells the two apart, and after a change the user can go on with the name.
    const auto confirmName = [this] {
        const DialogPlace before = currentPlace();
        confirm();
        if (currentPlace() != before)
            focusNameToSave();
    };
    connect(d->confirm, &NuvoButton::clicked, this, confirmName);
    // The list of suggested names keeps Return from the dialog, but not from the field.
    connect(d->name, &NuvoLineEditor::returnPressed, this, confirmName);
    // Typing makes the name newer than the selected folder, which therefore must not be entered
    // any more. Unlike textChanged, this signal isn't sent when the program sets the text.
    connect(d->name, &NuvoLineEditor::textEdited, this, [this](const QString& name) {
        d->latestFolder.clear();
        if (currentPlace() == DialogPlace::recent())
            d->recent->followTyping(name);
    });
    connect(d->cancel, &NuvoButton::clicked, this, &FileDialogWindow::cancel);
    connect(d->name, &KFileNameCombo::folderClicked, this, confirmName);
    connect(d->name, &KFileNameCombo::folderCompleted, this, [this] {
        d->dialog.proposeName();
        focusNameToSave();
    });
    // If the list has the focus, the choice came from the keyboard, and the focus stays so that
    // the user can move on in the list. This is checked first because opening the place may move
    // the focus.
    connect(d->places, &KNameSpaceList::placeChosen, this, [this](int id) {
        const bool isClicked = !d->places->hasFocus();
        d->dialog.onNavItemActivated(id);
        if (isClicked) {
            d->files->hideFocusFrame();
            focusNameToSave();
        }
    });
    connect(d->files, &FilesPane::folderClicked, this, &FileDialogWindow::focusNameToSave);
    // The combo box already names the chosen place. If that place can't be shown, the name of the
    // current one has to be put back.
    connect(d->location, &KFolderSelCombo::placeChosen, this, [this](const DialogPlace& place) {
        d->dialog.reportTopAction("selectlocation", "");
        if (!browseTo(place))
            updateLocation();
        focusNameToSave();
    });
    // Sent only for the user's own choice, so onEncryptionChosen() can set the index without
    // causing a second call of onTypeChosen() here.
    connect(d->type, QOverload<int>::of(&NuvoComboBox::activated), this, [this] {
        onTypeChosen();
        const bool isClicked = focusWidget() != d->type;
        if (isClicked && focusNameToSave())
            prepareTyping();
    });
    connect(d->files, &FilesPane::placeChanged, this, &FileDialogWindow::onPlaceChanged);
    connect(d->files, &FilesPane::placeWanted, this, [this] {
        // The user has just stopped waiting, and mustn't wait for another drive.
        const QString usual = d->dialog.usualFolder();
        // A folder in any state but Open is replaced by the home directory.
        browseTo(DialogPlace(folderState(usual) == FolderState::Open ? usual : QDir::homePath()));
    });
    connect(d->files, &FilesPane::selectionChanged, this, &FileDialogWindow::onSelectionChanged);
    // When saving, the name belongs to the document: the renamed file may have been moved out of its way.
    if (dialog.isOpenDialog())
        connect(d->files, &FilesPane::fileRenamed, d->name, &KFileNameCombo::renameFile);
    // Keeps the remembered folder valid: if "/docs/new" is renamed to "plans", it becomes
    // "/docs/plans". Otherwise the dialog would later try to enter a path that is gone.
    connect(d->files, &FilesPane::fileRenamed, this, [this](const QString& oldName, const QString& name) {
        const QDir folder(currentPlace().path());
        if (d->latestFolder == folder.filePath(oldName))
            d->latestFolder = folder.filePath(name);
    });
    connect(d->files, &FilesPane::fileActivated, this, [this](const QString& path) {
        // The user may have typed another name since the file was selected.
        d->name->setNames({QFileInfo(path).fileName()});
        confirm();
    });
    connect(d->files, &FilesPane::failed, this,
            [this](const QString& problem) { showMessage(problem, windowTitle()); });

    // The controls from here on are optional. Their pointers are null in dialogs that don't have
    // them, which is why other methods check them too.
    if (d->encrypt)
        connect(d->encrypt, &NuvoButton::clicked, this, [this] { d->dialog.onEncryptCommand(); });
    if (d->accountEncrypt)
        connect(d->accountEncrypt, &NuvoCheckBox::clicked, this, &FileDialogWindow::onEncryptionChosen);
    if (d->pictureEffect) {
        connect(d->pictureEffect, &NuvoButton::clicked, this,
                [this] { d->dialog.acceptWithPictureEffect(); });
        // textChanged also reports names that the program sets, such as the initial one. That name
        // arrives in startContents(), after the button has been disabled below.
        connect(d->name, &NuvoLineEditor::textChanged, d->pictureEffect,
                [this](const QString& name) { d->pictureEffect->setEnabled(!name.isEmpty()); });
        d->pictureEffect->setEnabled(false);
    }
    // onSyncClicked() decides which state the box finally shows, which may differ from what the
    // user clicked.
    if (d->cloudSync)
        connect(d->cloudSync, &NuvoCheckBox::clicked, this,
                [this](bool isChecked) { setCloudSyncChecked(d->dialog.cloud().onSyncClicked(isChecked)); });

    // KFileDialogEx can call this window from here on. That has to be possible before
    // startContents(), which makes it offer the types and open the first place.
    dialog.setFace(this);
    startContents();
    useCallersColors();
    markWindow();
    place(owner);
}

FileDialogWindow::~FileDialogWindow()
{
    // KNameSpaceList doesn't own its embedded widget.
    delete d->otherClouds;
}

void FileDialogWindow::startContents()
{
    // Runs again whenever the files pane replaces its model, because the completion would
    // otherwise keep using the former one. The cast requires that files() returns a
    // QFileSystemModel.
    const auto completeNames = [this] {
        const DialogCloud& cloud = d->dialog.cloud();
        d->name->completeFrom(
            static_cast<QFileSystemModel*>(d->files->files()), [this] { return currentPlace().path(); },
            [this, &cloud](const QString& folder) {
                // While the pane waits for a drive, folders within the current place count as
                // silent too: with "/mnt/x" awaited, so does "/mnt/x/a". Reading them could block
                // the dialog while the user types.
                const bool isSilent = d->files->isWaiting() && currentPlace().contains(DialogPlace(folder));
                return isSilent || cloud.driveNotice(folder).reason != FileDialogDriveNotice::None;
            });
    };
    completeNames();
    connect(d->files, &FilesPane::modelChanged, this, completeNames);
    updateNavigation();
    // The requested index counts from 1 and the offered types from 0, so the default of 1 selects
    // the first type. The types come before the place, so that its files are filtered from the
    // start.
    d->dialog.offerAllFilters(d->dialog.requestedFilterIndex() - 1);
    browseTo(d->dialog.initialPlace());
    // Set after browseTo(), because a change of place can clear the name field in an open dialog.
    d->name->setText(d->dialog.initialName());
    // The window isn't shown yet, so isVisible() would be false for every widget here. isHidden()
    // tells whether the field itself was hidden.
    if (d->name->isHidden() || d->page != DialogPage::Files) {
        d->panes[d->page]->setFocus();
    } else {
        d->name->setFocus();
        // The first key that the user types replaces the proposed name.
        d->name->selectAll();
    }
}

// Names the folder in which documents are saved, also if the user has chosen one that can't be opened.
void FileDialogWindow::updateLocation()
{
    d->location->setPlace(currentPlace());
}

// Opens the window where the last dialog was. The owner isn't the parent because it may be deleted first.
void FileDialogWindow::place(QWidget* owner)
{
    d->geometry = DialogGeometry::load();
    // In this mode the dialog's position is kept relative to the owner's window. Setting
    // `d->owner` also makes done() record the new offset. A maximized dialog keeps its loaded
    // geometry.
    if (owner && d->dialog.options().quillMode) {
        d->owner = owner->window();
        if (!d->geometry.isMaximized)
            d->geometry.window = computeDialogRect(DialogGeometry::minimumSize(), d->owner->geometry());
    }
    // The stored rectangles don't include the shadow, but the widget does. With 10 pixels on each
    // side, a frame of 800 x 600 needs a widget of 820 x 620.
    const QMargins room = shadowContentsMargins();
    const DialogGeometry& last = d->geometry;
    // A maximized window gets its former normal rectangle first, so that it has a size to return
    // to.
    const QRect frame = withRoomForShadow(last.isMaximized ? last.restore : last.window, room);
    d->openedSize = frame.size();
    // A frame below the usual minimum must not be enlarged: with a minimum of 700 x 500 and a
    // frame of 640 x 600, the limit becomes 640 x 500. It is set before the geometry, which Qt
    // adapts to the minimum size.
    setMinimumSize(DialogGeometry::minimumSize().boundedTo(frame.size()).grownBy(room));
    setGeometry(frame.marginsAdded(room));
    if (d->geometry.isMaximized)
        setWindowState(Qt::WindowMaximized);
    // The native window must not exist before it has a position, or window managers put it into a corner.
    winId();
    // Needs the handle that winId() has created. The transient parent lets the window manager keep
    // the dialog above the owner's window, without the ownership that a parent widget would bring.
    if (owner && owner->window()->windowHandle())
        windowHandle()->setTransientParent(owner->window()->windowHandle());
    // A dialog that isn't maximized gets no change of state that would call this through
    // changeEvent().
    updateFrame();
}

// Runs after the contents exist, because findChildren() finds only labels that have been created
// by then. The other colors of the theme stay as they are.
void FileDialogWindow::useCallersColors()
{
    const QColor text = d->dialog.options().textColor;
    if (!text.isValid())
        return;
    QPalette colors = palette();
    for (const auto role : {QPalette::WindowText, QPalette::Text})
        colors.setColor(role, text);
    for (NuvoLabel* const label : findChildren<NuvoLabel*>())
        label->setPalette(colors);
    d->places->setPalette(colors);
    d->files->setPalette(colors);
}

void FileDialogWindow::drawBackground(const KStyleOptionLiteWidget* option, QPainter* painter,
                                      const QRect& rect) const
{
    NuvoDialog::drawBackground(option, painter, rect);
    const QColor border = d->dialog.options().borderColor;
    // A window that fills the screen has no visible edge to draw.
    if (!border.isValid() || needFullStrentch())
        return;
    const QMargins room = shadowMargins();
    painter->save();
    painter->setRenderHint(QPainter::Antialiasing);
    painter->setPen(border);
    // A line one pixel wide is centered on its coordinates. Half a pixel inwards, it covers whole
    // pixels: for a width of 100, it runs from 0.5 to 99.5 and fills the first and the last pixel.
    painter->drawRoundedRect(QRectF(rect.marginsRemoved(room)).adjusted(0.5, 0.5, -0.5, -0.5), borderRadius(),
                             borderRadius());
    painter->restore();
}

void FileDialogWindow::updateFrame()
{
    const bool isFull = needFullStrentch();
    // The extra pixel on each side keeps the contents off the border line that drawBackground()
    // paints.
    layout()->setContentsMargins(isFull ? QMargins() : shadowContentsMargins() + 1);
    d->maximize->useAlternateImage(isFull);
}

void FileDialogWindow::toggleMaximized()
{
    // Flips only this one bit, so other states of the window are kept. changeEvent() then adapts
    // the frame.
    setWindowState(windowState() ^ Qt::WindowMaximized);
}

// Reacts to the event rather than to the button, so the margins and the button's image are also
// right when the window manager changes the state.
void FileDialogWindow::changeEvent(QEvent* event)
{
    NuvoDialog::changeEvent(event);
    if (event->type() == QEvent::WindowStateChange)
        updateFrame();
}

void FileDialogWindow::done(int result)
{
    const QMargins room = shadowContentsMargins();
    d->geometry.isMaximized = isMaximized();
    // For a maximized window, geometry() is the area of the screen, and normalGeometry() the
    // rectangle to return to. If that is unknown and therefore invalid, the loaded one is kept.
    const QRect restored = isMaximized() ? normalGeometry() : geometry();
    if (restored.isValid())
        d->geometry.restore = restored.marginsRemoved(room);
    d->geometry.window = isMaximized() ? geometry() : d->geometry.restore;
    d->geometry.save(d->openedSize);
    if (d->owner) {
        // The smallest size isn't recorded, because it changes with the text size.
        QRect last = d->geometry.restore;
        // An invalid size stands for the smallest one. The position is still recorded.
        if (last.size() == DialogGeometry::minimumSize())
            last.setSize({});
        recordWindowOffset(last, d->owner->geometry());
    }
    NuvoDialog::done(result);
}

// The keyboard.

void FileDialogWindow::orderFocus()
{
    QWidget* previous = nullptr;
    // The list contains null for controls that this dialog doesn't have. `previous` advances only
    // to existing widgets, so the chain closes over the gaps: without any boxes, the confirm
    // button follows the type.
    for (QWidget* const next :
         QWidgetList{d->name, d->type} + d->boxes +
             QWidgetList{d->confirm, d->cancel, d->encrypt, d->location, d->back, d->up, d->newFolder,
                         d->viewMode, d->search ? d->search->searchBox() : nullptr, d->places, d->files}) {
        if (previous && next)
            setTabOrder(previous, next);
        if (next)
            previous = next;
    }
}

void FileDialogWindow::addShortcuts()
{
    // The widget is the connection's context, so the shortcut does nothing once the widget is
    // deleted.
    const auto focusWith = [this](const char* keys, QWidget* widget) {
        if (!widget)
            return;
        connect(new QShortcut(QKeySequence(keys), this), &QShortcut::activated, widget, [widget] {
            if (!widget->isVisible())
                return;
            // Suggested names would keep the next keys.
            if (QWidget* const popup = QApplication::activePopupWidget())
                popup->hide();
            widget->setFocus(Qt::ShortcutFocusReason);
        });
    };
    const auto clickWith = [this](const char* keys, QAbstractButton* button) {
        if (!button)
            return;
        connect(new QShortcut(QKeySequence(keys), this), &QShortcut::activated, button, [button] {
            if (button->isVisible())
                button->click();
        });
    };
    focusWith("Alt+N", d->name);
    focusWith("Alt+I", d->location);
    focusWith("Alt+T", d->type);
    if (d->search)
        focusWith("Alt+R", d->search->searchBox());
    clickWith("Alt+E", d->encrypt);
    // If two active shortcuts share their keys, Qt treats them as ambiguous and activates neither.
    // Alt+O therefore goes to one button at most.
    clickWith("Alt+O", d->openSaved);
    // In a dialog with both buttons, Alt+O is for the check box only.
    if (!d->dialog.isOpenDialog())
        clickWith("Alt+S", d->confirm);
    else if (!d->openSaved)
        clickWith("Alt+O", d->confirm);
    clickWith("Ctrl+Shift+N", d->newFolder);
    clickWith("Alt+Left", d->back);
    clickWith("Alt+Up", d->up);
}

void FileDialogWindow::keyPressEvent(QKeyEvent* event)
{
    const bool isReturn = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    if (event->key() == Qt::Key_Escape) {
        // During a search, Escape only ends the search. A second Escape then cancels the dialog.
        if (d->page == DialogPage::Search)
            d->search->end();
        else
            cancel();
        // The base class must not see Escape, or it could close the dialog as well.
        return;
    }
    // The field has already handled the key.
    if (isReturn && (d->name->isAncestorOf(focusWidget()) ||
                     (d->search && d->search->searchBox()->isAncestorOf(focusWidget()))))
        return;
    NuvoDialog::keyPressEvent(event);
}

// Moving and resizing the window.

bool FileDialogWindow::resizeWith(const QMouseEvent& event)
{
    // Returns whether the mouse is at an edge and the event has been used for resizing. Positions
    // in the shadow count if they are near enough: with a frame that starts at x = 10 and a width
    // of 6, resizing begins at x = 4.
    const QRect frame = rect().marginsRemoved(shadowContentsMargins());
    const int width = scaled(ResizingWidth);
    if (needFullStrentch() || !frame.adjusted(-width, -width, width, width).contains(event.pos())) {
        // Away from the edges, a resizing cursor from an earlier event would otherwise remain.
        unsetCursor();
        return false;
    }
    m_resizing.handleMouse(event, this, this, frame.adjusted(2, 2, -2, -2), 2 * width);
    return m_resizing.hoveredEdges() != Qt::Edges();
}

bool FileDialogWindow::isDragPosition(const QPoint& position) const
{
    // Only the bare background moves the window. Presses on a child widget are meant for that
    // widget.
    return areaDragable() && !childAt(position);
}

void FileDialogWindow::mousePressEvent(QMouseEvent* event)
{
    if (resizeWith(*event))
        return;
    // The window manager takes over the mouse at the first press, to move the window. A double click
    // therefore arrives as two single ones.
    const bool isSecond =
        m_sincePress.isValid() && !m_sincePress.hasExpired(QApplication::doubleClickInterval());
    // Each press uses up the one before. If three presses follow quickly, the second toggles the
    // window and the third counts as a first one again.
    m_sincePress.invalidate();
    if (event->button() == Qt::LeftButton && isDragPosition(event->pos())) {
        if (isSecond) {
            toggleMaximized();
            return;
        }
        m_sincePress.start();
    }
    NuvoDialog::mousePressEvent(event);
}

void FileDialogWindow::mouseDoubleClickEvent(QMouseEvent* event)
{
    // Where the window manager leaves the mouse to Qt, the second press arrives as a double click.
    // Handled as a press, it is recognised by the same timer.
    mousePressEvent(event);
}

void FileDialogWindow::mouseMoveEvent(QMouseEvent* event)
{
    // If the window manager doesn't resize windows, m_resizing does.
    if (event->buttons() == Qt::NoButton || m_resizing.hoveredEdges())
        resizeWith(*event);
    else
        NuvoDialog::mouseMoveEvent(event);
}

// Reactions to the user's choices.

void FileDialogWindow::onPlaceChanged()
{
    d->latestFolder.clear();
    // The selected file isn't in the new folder.
    if (d->dialog.isOpenDialog() && !d->name->names().isEmpty())
        d->name->clear();
    // The order matters: describePlace() uses the text that updateLocation() has just put into the
    // field, and onFolderChange() comes when the widgets already show the new place.
    updateControls();
    updateLocation();
    d->files->describePlace(d->location->currentText());
    d->dialog.onFolderChange();
    if (d->cloudSync)
        d->cloudSync->setVisible(d->dialog.cloud().isSyncOffered());
    // isHidden() also gives the right answer for the first place, which is opened before the
    // window is shown.
    if (d->cloudSync && !d->cloudSync->isHidden())
        d->dialog.cloud().reportSyncShown(d->cloudSync->isChecked());
}

// Files take precedence over folders: with "a.txt" and the folder "b" selected, the field shows
// "a.txt" and no folder is remembered. Without any selection, value(0) gives an empty string.
void FileDialogWindow::onSelectionChanged()
{
    const QStringList names = namesOf(d->files->selectedFiles());
    d->latestFolder = names.isEmpty() ? d->files->selectedPaths().value(0) : QString();
    d->name->setNames(names);
}

void FileDialogWindow::onTypeShown()
{
    d->files->setNameFilters(d->type->currentPatterns());
    // This index counts from 0, or is -1 if no secure format is offered, while chosenFilterIndex()
    // counts from 1. A secure type of 2 is therefore chosen when the latter returns 3.
    const int secureType = d->dialog.secureFormatFilterIndex();
    if (d->accountEncrypt && secureType != -1)
        d->accountEncrypt->setChecked(d->dialog.chosenFilterIndex() - 1 == secureType ||
                                      d->dialog.isSecureFormatForced());
    if (d->maintainCompat) {
        // Each newly shown type starts with the program's default, so a tick set for the former
        // type is dropped.
        d->maintainCompat->setChecked(d->dialog.options().maintainCompatInit);
        d->maintainCompat->setVisible(d->dialog.hasOlderForm());
    }
}

void FileDialogWindow::onTypeChosen()
{
    onTypeShown();
    // Applying the extension can replace the text, and setting a text clears Qt's mark for edited
    // ones. Restoring the mark keeps a typed name recognisable as the user's own.
    const bool isTyped = d->name->isModified();
    d->dialog.applyFilterExtension();
    d->name->setModified(isTyped);
    d->dialog.browseToTemplatesFolder();
    const QString tip = d->dialog.extensionDataTip();
    if (!d->typeTip && !tip.isEmpty())
        d->typeTip = new KTooltipCtrl(d->type);
    // Once the control exists, an empty tip is passed on as well, to replace the one of the former
    // type.
    if (d->typeTip)
        d->typeTip->showTip(tip);
}

// Chooses the format of encrypted documents, or the former one again.
void FileDialogWindow::onEncryptionChosen(bool isChecked)
{
    // The click has already changed the box, so its tick has to be set again.
    if (d->dialog.isSecureFormatForced()) {
        d->accountEncrypt->setChecked(true);
        return;
    }
    const int secureType = d->dialog.secureFormatFilterIndex();
    const int chosenType = d->dialog.chosenFilterIndex() - 1;
    // Remembered before the type changes, so that clearing the box can bring it back.
    if (isChecked)
        d->typeBeforeEncryption = chosenType;
    if (secureType == -1)
        return;
    // The field may offer only some of the formats.
    const int firstOffered = chosenType - d->type->currentIndex();
    const int index = (isChecked ? secureType : d->typeBeforeEncryption) - firstOffered;
    if (index >= 0 && index < d->type->count())
        d->type->setCurrentIndex(index);
    // Also corrects the check box if there is no other format to choose.
    onTypeChosen();
}

// Sets the properties by which other parts of the suite recognise the dialog and its purpose.
void FileDialogWindow::markWindow()
{
    const FileDialogOptions& options = d->dialog.options();
    // setProperty() accepts any name, so the compiler doesn't notice a misspelt one. The names
    // must stay exactly as their readers expect them.
    setProperty("VekFiledialog", true);
    setProperty("ReturnFilePath", options.returnFilePath);
    setProperty("SelectFolderDialog", options.isOpenDirDialog);
    setProperty("ReturnCloudMetaDataDialog", options.returnCloudMetaData);
    setProperty("CacheFullPath", options.cacheFullPath);
    setProperty("ChangeCloudRootToCompanyRoot", corvane::isSupported(corvane::IntranetOutsideItsVersion));
    setProperty("FromStartPage", options.fromStartPage && d->dialog.isOpenDialog());
}

void FileDialogWindow::showViewModeMenu()
{
    KDrawMenu menu(this);
    // The number is both the menu item's ID and the mode's position in FileViewModes, which
    // setViewMode() expects.
    int number = 0;
    for (const FileViewMode& mode : FileViewModes) {
        menu.addItem(number, KFileDialogEx::tr(mode.name), mode.letter, number == d->files->viewMode());
        ++number;
    }
    const int chosen = menu.popupBelow(d->viewMode);
    // A negative number means that nothing was chosen, and the view stays as it is.
    if (chosen >= 0)
        d->files->setViewMode(chosen);
}

#include "moc_FileDialogWindow.cpp"
