/*
 * Creates the window's widgets and arranges them: a title row above a column of places and, beside
 * it, the tools, the stacked pages and the form. The build method makes the fixed parts first and
 * then adds recent files, clouds and search, which put their widgets into the parts made before.
 * Optional widgets are created only if the options, the services or the settings call for them.
 * Layouts are returned without a parent and get their owner when build adds them to the window.
 */
#include "core/KCoreApplication.h"
#include "filedialog/DialogCloud.h"
#include "filedialog/FileDialogWindowPrivate.h"
#include "filedialog/FilesPane.h"
#include "filedialog/TypedNames.h"
#include "filedialog/cloudpage/KCloudCtrl.h"
#include "filedialog/controls/KDrawButton.h"
#include "filedialog/controls/KDrawCheckBox.h"
#include "filedialog/controls/KFileExtendCombo.h"
#include "filedialog/controls/KFileNameCombo.h"
#include "filedialog/controls/KFolderSelCombo.h"
#include "filedialog/controls/KNameSpaceList.h"
#include "filedialog/controls/KSearchCtrl.h"
#include "filedialog/othercloud/KThirdCloudCtrl.h"
#include "filedialog/othercloud/KThirdCloudLeftbar.h"
#include "filedialog/panes/KDrawSearchListCtrl.h"
#include "filedialog/panes/KRecentvisitContainter.h"
#include "filedialog/panes/KSearchEngine.h"
#include "platform/krt/kcmc.h"
#include "services/cloud/CloudClient.h"
#include "ui/controls/KSeparatorLine.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QGridLayout>
#include <QGuiApplication>
#include <QLabel>
#include <QScreen>
#include <QStackedWidget>

namespace {

// The least width of the column of places. The column grows from here up to WidestPlaces if its
// texts need it.
constexpr int PlacesWidth = 166;
// The width for long titles and names of companies, in design pixels.
constexpr int WidestPlaces = 232;
// The search box gets at most this width and shrinks to half of it, from 204 to 102 design pixels.
constexpr int SearchWidth = 204;
// The margin on both sides of the form. It is also subtracted in fitInOneRow, so the estimate
// there follows a change made here.
constexpr int FieldsMargin = 24;

QString programIcon(const QString& program)
{
    const QStringList known = {"vek", "plix", "vorn", "pdf"};
    // A known program gets an icon of its own, such as "format_fill_vek", and any other name gets
    // the default one.
    return known.contains(program) ? "format_fill_" + program : QStringLiteral("app_default");
}

// Returns whether the widgets fit side by side below the fields while the dialog is as small as it can be.
bool fitInOneRow(const QWidgetList& widgets)
{
    const int screen = QGuiApplication::primaryScreen()->availableGeometry().width();
    // Reckons with the widest column of places, so the answer still holds when fitPlaces widens
    // the column later. A screen narrower than the smallest dialog sets the limit instead.
    const int fields = qMin(DialogGeometry::minimumSize().width(), screen) - scaledForText(WidestPlaces) -
                       2 * scaled(FieldsMargin);
    int wanted = 0;
    // Each widget counts with a gap of 12, and a null one counts nothing. If the smallest dialog
    // were 800 wide and the scale 1, the fields would have 800 - 232 - 48 = 520: four widgets of
    // 100 want 448 and fit, five want 560 and do not.
    for (const QWidget* const widget : widgets)
        wanted += widget ? widget->sizeHint().width() + scaled(12) : 0;
    return wanted <= fields;
}

} // namespace

// Creates a button that closes the dialog because the user has chosen something else than a file.
KDrawButton* FileDialogWindow::wishButton(int id, const char* icon, const char* text,
                                          bool FileDialogResults::*wish)
{
    // The text arrives untranslated and is translated here, so callers must mark theirs with
    // QT_TRANSLATE_NOOP for the translation tools to find it.
    KDrawButton* const button =
        KDrawButton::createPlaceButton(id, icon, KFileDialogEx::tr(text), scaled(PlacesWidth));
    // The pointer to member tells closeFor which of the results stands for this button, so one
    // function serves all such buttons.
    connect(button, &NuvoButton::clicked, this, [this, wish] { d->dialog.closeFor(wish); });
    return button;
}

// Creates a check box whose state is one of the dialog's results, also if the dialog is cancelled.
KDrawCheckBox* FileDialogWindow::resultCheckBox(int id, const QString& text, bool isChecked,
                                                bool FileDialogResults::*result)
{
    auto* const box = new KDrawCheckBox(id, text, isChecked);
    // The signal comes only with a later change, so the initial state has to be stored by hand.
    d->dialog.setResult(result, isChecked);
    connect(box, &KDrawCheckBox::toggled, this,
            [this, result](bool isNowChecked) { d->dialog.setResult(result, isNowChecked); });
    return box;
}

void FileDialogWindow::build()
{
    const KFileDialogEx& dialog = d->dialog;
    const FileDialogOptions& options = dialog.options();
    auto* const contents = new QVBoxLayout;
    contents->setSpacing(0);
    // The row is wrapped in a widget so that updateControls can show or hide it as a whole. The
    // form below is wrapped for the same reason.
    d->tools = new QWidget;
    d->tools->setLayout(toolRow());
    contents->addWidget(d->tools);
    d->toolsLine = new KSeparatorLine(this, Qt::Horizontal);
    contents->addWidget(d->toolsLine);
    d->files = new FilesPane;
    d->pages = new QStackedWidget;
    // On small screens, the pages become smaller than they want to be, and the fields keep their height.
    d->pages->setMinimumHeight(scaled(60));
    // The first widget added to a stack becomes its current one, so the window starts with the
    // files.
    addPage(DialogPage::Files, d->files);
    // The pages alone have a stretch factor, so they take the height that is left over.
    contents->addWidget(d->pages, 1);
    d->formLine = new KSeparatorLine(this, Qt::Horizontal);
    contents->addWidget(d->formLine);
    d->form = new QWidget;
    d->form->setLayout(fields());
    d->form->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
    contents->addWidget(d->form);

    auto* const body = new QHBoxLayout;
    body->setSpacing(0);
    body->addLayout(placesColumn());
    body->addWidget(new KSeparatorLine(this, Qt::Vertical));
    body->addLayout(contents, 1);

    // Passing the window installs this layout in it. The widgets created without a parent become
    // the window's children through the layouts.
    auto* const whole = new QVBoxLayout(this);
    whole->setSpacing(0);
    whole->addLayout(titleRow());
    whole->addLayout(body, 1);

    // Dialogs for folders have no use for a name or type. The fields are hidden but still created,
    // because other methods use them without testing for null.
    const bool isOfFolders = options.isOpenDirDialog || options.isOpenSaveFileDialog;
    for (QWidget* const widget : QWidgetList{d->nameLabel, d->name, d->typeLabel, d->type})
        widget->setVisible(!isOfFolders);
    d->files->setFoldersOnly(isOfFolders);
    d->files->setMultiSelect(options.allowMultiSelect);
    d->files->setSaving(!dialog.isOpenDialog());
    // These calls need what was built above: the pages for their panes, d->places for the bar of
    // other clouds, and the tool row for the search box.
    addRecentFiles();
    addCloud();
    addOtherClouds();
    addSearch();
    // Call after all buttons are created, so that no other one becomes the default.
    d->confirm->setDefault(true);
}

// Adds the cloud's page, which gets the dialog's values as its inputs.
void FileDialogWindow::addCloud()
{
    KCloudCtrl* const cloud = d->dialog.cloudCtrl();
    // Without this page, switchPage ignores a request for the cloud.
    if (!cloud)
        return;
    const KFileDialogEx& dialog = d->dialog;
    // These are the values at the start. When a save dialog switches to the cloud later,
    // handOnChoice replaces the name and the filter index with the current ones.
    cloud->setInputs(
        {{"saveFileName", dialog.initialName()},
         {"Filters", dialog.allFilters()},
         {"FilterIndex", dialog.requestedFilterIndex()},
         {"DefaultExt", dialog.request().defaultExtension},
         {"AppName", dialog.appName()},
         {"AllowMultiSel", dialog.options().allowMultiSelect},
         {"IsReturnCloudMetaData", dialog.options().returnCloudMetaData},
         {"IsOpenDirDialog", dialog.options().isOpenDirDialog || dialog.options().isOpenSaveFileDialog}});
    addPage(DialogPage::Cloud, cloud);
    connect(cloud, &KCloudCtrl::fileChosen, this,
            [this](const QString& id, const QString& path) { d->dialog.acceptCloudFile(id, path); });
    connect(cloud, &KCloudCtrl::encryptionWanted, this, [this] { d->dialog.letHostEncrypt(); });
}

void FileDialogWindow::addOtherClouds()
{
    const KFileDialogEx& dialog = d->dialog;
    // The pane and its bar are built only if there is a cloud service and the navigation list has
    // an entry to hold the bar. A negative index means that the entry is absent.
    if (!corvane::cloudService() || indexOfId(dialog.buildNavigationList(), NavigationId::OtherClouds) < 0)
        return;
    auto* const pane = new KThirdCloudCtrl(&d->dialog);
    pane->setFilter(dialog.allFilters(), dialog.requestedFilterIndex(), dialog.request().defaultExtension);
    pane->setFileName(dialog.initialName());
    addPage(DialogPage::OtherCloud, pane);
    // Once this is set, updateNavigation keeps the entry that embeds the bar.
    d->otherClouds = new KThirdCloudLeftbar(this);
    d->places->setEmbeddedWidget(d->otherClouds);
    // The pane gets its source before it is shown. If another source is chosen while this page is
    // open, switchPage returns at once, so its uncheckAll does not clear the new choice. The
    // selection in the list of places is removed last, because the source is now what is chosen.
    connect(d->otherClouds, &KThirdCloudLeftbar::sig_showThirdCloudPage, this, [=](const QString& source) {
        pane->onShowThirdCloudPage(source);
        switchPage(DialogPage::OtherCloud);
        selectNavigationItem(NavigationId::None);
    });
    // The reverse case: choosing an ordinary place clears the mark at the source.
    connect(d->places, &KNameSpaceList::placeChosen, d->otherClouds, &KThirdCloudLeftbar::uncheckAll);
    connect(pane, &KThirdCloudCtrl::chosen, this,
            [this](const ThirdCloudChoice& choice) { d->dialog.acceptOtherCloudFile(choice); });
}

void FileDialogWindow::addRecentFiles()
{
    KCoreApplication* const application = corvane::application();
    // The list is only for dialogs that open files, and it needs the application's record of
    // recent files. Without d->recent, updateNavigation also drops the entry for recent files.
    if (!d->dialog.isOpenDialog() || !d->dialog.options().showRecentTab ||
        d->dialog.options().isOpenDirDialog || !application || !application->recentFileProxy())
        return;
    d->recent = new KRecentvisitContainter(&d->dialog);
    // Looks for the pattern in all filters, not just in the one that is selected at the moment.
    d->recent->setOfdShown(d->dialog.allFilters().contains("*.ofd"));
    d->files->setRecentFiles(d->recent, d->recent->list());
    d->dialog.setRecentChoices(d->recent);
}

// Adds the search, which only dialogs that open files have.
void FileDialogWindow::addSearch()
{
    const FileDialogOptions& options = d->dialog.options();
    if (!d->dialog.isOpenDialog() || options.isOpenDirDialog || options.isOpenSaveFileDialog ||
        options.hideLocalTab)
        return;
    // The pointer owns the engine until it is known to be usable, so the early return below
    // destroys it.
    auto search = std::make_unique<KSearchEngine>(&d->dialog);
    if (!search->isAvailable()) {
        // The window would have taken ownership of them.
        delete search->searchBox();
        delete search->resultList();
        return;
    }
    d->search = search.release();
    // From here on the window owns the engine as its parent, which is why the pointer has released
    // it.
    d->search->setParent(this);
    d->search->resultList()->addOpenableExtensions(offeredSuffixes(d->dialog.allFilters()));
    if (options.allowMultiSelect)
        d->search->resultList()->setSelectionMode(QAbstractItemView::ExtendedSelection);
    // Makes the results a page of the stack, so that switchPage can find them.
    addPage(DialogPage::Search, d->search->resultList());
    // If there is little room, the folder's name gets it.
    d->search->searchBox()->setMinimumWidth(scaled(SearchWidth) / 2);
    d->search->searchBox()->setMaximumWidth(scaledForText(SearchWidth));
    // The cast relies on toolRow, which creates a QHBoxLayout. The box comes after the stretch
    // there, at the end of the row, and shares spare width with the location, which has the same
    // stretch factor.
    static_cast<QHBoxLayout*>(d->tools->layout())->addWidget(d->search->searchBox(), 1);
}

QLayout* FileDialogWindow::titleRow()
{
    auto* const icon = new QLabel;
    icon->setPixmap(KDrawHelper::loadIcon(programIcon(d->dialog.appName())).pixmap(scaled(16), scaled(16)));
    auto* const title = new NuvoLabel(windowTitle());
    title->setTextAutoElide(true);
    d->maximize = KDrawButton::createImageButton(ControlId::Maximize, "frame_title_maximize",
                                                 KFileDialogEx::tr("Maximum"));
    d->maximize->setAlternateImage("frame_title_restore", KFileDialogEx::tr("Restore"));
    // A click on this button or the next leaves the focus where it is, for example in the name
    // field.
    d->maximize->setFocusPolicy(Qt::NoFocus);
    d->close =
        KDrawButton::createImageButton(ControlId::Close, "frame_title_close", KFileDialogEx::tr("Close"));
    d->close->setFocusPolicy(Qt::NoFocus);

    auto* const row = new QHBoxLayout;
    row->setContentsMargins(scaled(16), scaled(8), scaled(8), 0);
    row->setSpacing(scaled(4));
    row->addWidget(icon);
    row->addWidget(title, 1);
    // Mouse events over the icon and the title go to the window beneath, as if the row were empty
    // there.
    for (QWidget* const part : QWidgetList{icon, title})
        part->setAttribute(Qt::WA_TransparentForMouseEvents);
    row->addWidget(d->maximize);
    row->addWidget(d->close);
    return row;
}

QLayout* FileDialogWindow::placesColumn()
{
    d->places = new KNameSpaceList(ControlId::Places);
    d->places->setAccessibleName(KFileDialogEx::tr("Places"));

    d->heading = new NuvoLabel(d->dialog.titleText());
    d->heading->setBold(true);
    d->heading->setPixelSize(scaled(16));
    d->heading->setTextAutoElide(true);
    // The heading is cut short if it is wider than the column, so the tool tip gives the full
    // text.
    d->heading->setToolTip(d->heading->text());
    d->heading->setContentsMargins(scaled(8), 0, 0, 0);

    auto* const column = new QVBoxLayout;
    // Kept for fitPlaces, which gives all widgets in the column the same width.
    d->placesColumn = column;
    column->setContentsMargins(scaled(8), scaled(8), scaled(8), scaled(16));
    column->setSpacing(scaled(6));
    column->addWidget(d->heading);
    column->addWidget(d->places, 1);
    const FileDialogOptions& options = d->dialog.options();
    if (options.showPhonePicButton) {
        // Only marks the texts for translation. The translation itself happens in wishButton.
        const char* const text = options.showPhonePicPhotoText
                                     ? QT_TRANSLATE_NOOP("KFileDialogEx", "cell phone pictures photographs")
                                     : QT_TRANSLATE_NOOP("KFileDialogEx", "Mobile Picture");
        column->addWidget(wishButton(ControlId::PhonePictures, "filedialog_phonepicture", text,
                                     &FileDialogResults::phonePicTriggered));
    }
    if (options.showResourceClipButton) {
        const char* const text = QT_TRANSLATE_NOOP("KFileDialogEx", "Insert resource folder image");
        column->addWidget(wishButton(ControlId::ResourceClip, "filedialog_resourceclip", text,
                                     &FileDialogResults::resourceClipTriggered));
    }
    const QString pathText = d->dialog.pathButtonText();
    // Without a text there is no button for the caller's folder.
    if (!pathText.isEmpty()) {
        d->path = KDrawButton::createPlaceButton(ControlId::CallersFolder, "filedialog_place_folder",
                                                 pathText, scaled(PlacesWidth));
        connect(d->path, &NuvoButton::clicked, this, [this] { d->dialog.openCallersFolder(); });
        column->addWidget(d->path);
    }
    return column;
}

void FileDialogWindow::fitPlaces()
{
    // Takes the wider of heading and list, within the limits. At a scale of 1, a heading of 180
    // and a list of 210 give 210, while 90 becomes 166 and 300 becomes 232.
    const int wanted = qMax(d->heading->sizeHint().width(), d->places->sizeHintForColumn(0));
    const int width = qBound(scaled(PlacesWidth), wanted, scaledForText(WidestPlaces));
    // Every item in the column has to be a widget. For a stretch or a nested layout, widget()
    // returns null and this line would crash.
    for (int part = 0; part < d->placesColumn->count(); ++part)
        d->placesColumn->itemAt(part)->widget()->setFixedWidth(width);
}

QLayout* FileDialogWindow::toolRow()
{
    auto* const label = new NuvoLabel(d->dialog.isOpenDialog() ? KFileDialogEx::tr("Folder Select")
                                                               : KFileDialogEx::tr("Save At"));
    label->setPixelSize(scaled(12));
    d->location = new KFolderSelCombo(ControlId::Location);
    // The combo box has no text of its own that says what it is for, so screen readers get that of
    // the label. The fields of the form are named the same way.
    d->location->setAccessibleName(label->text());
    d->back = KDrawButton::createImageButton(ControlId::Back, "filedialog_back",
                                             KFileDialogEx::tr("Forward Folder"));
    if (isRightToLeft())
        d->back->setFlip(1); // the arrow points to the beginning of the line
    d->up = KDrawButton::createImageButton(ControlId::Up, "filedialog_up", KFileDialogEx::tr("Forward"));
    d->newFolder = KDrawButton::createImageButton(ControlId::NewFolder, "filedialog_newfolder",
                                                  KFileDialogEx::tr("New Folder"));
    d->viewMode = KDrawButton::createImageButton(ControlId::ViewMode, "filedialog_viewmode",
                                                 KFileDialogEx::tr("View Menu"));

    auto* const row = new QHBoxLayout;
    row->setContentsMargins(scaled(16), scaled(8), scaled(16), scaled(8));
    row->setSpacing(scaled(6));
    row->addWidget(label);
    row->addWidget(d->location, 1);
    for (KDrawButton* const button : {d->back, d->up, d->newFolder, d->viewMode})
        row->addWidget(button);
    row->addStretch();
    return row;
}

QGridLayout* FileDialogWindow::fields()
{
    const FileDialogOptions& options = d->dialog.options();
    const bool isOpen = d->dialog.isOpenDialog();
    d->nameLabel = new NuvoLabel(KFileDialogEx::tr("File Name"));
    d->name = new KFileNameCombo(ControlId::FileName);
    d->name->setAccessibleName(d->nameLabel->text());
    d->typeLabel = new NuvoLabel(KFileDialogEx::tr("File Type"));
    d->type = new KFileExtendCombo(ControlId::FileType);
    // When saving, letters typed after a choice with the mouse belong to the name.
    d->type->setFocusPolicy(Qt::TabFocus);
    d->type->setAccessibleName(d->typeLabel->text());

    // A text from the caller comes first. Otherwise the button says what the dialog does, open or
    // save.
    const QString confirmText = options.confirmButtonText;
    d->confirm = KDrawButton::createFormButton(ControlId::Confirm, !confirmText.isEmpty() ? confirmText
                                                                   : isOpen ? KFileDialogEx::tr("Open")
                                                                            : KFileDialogEx::tr("Save"));
    d->cancel = KDrawButton::createFormButton(ControlId::Cancel, KFileDialogEx::tr("Cancel"));
    if (options.showEncryptButton) {
        d->encrypt = KDrawButton::createFormButton(ControlId::Encrypt, KFileDialogEx::tr("Encrypt"));
        // The document is encrypted already.
        d->encrypt->setEnabled(!options.encryptEnabled);
    }
    if (options.showSetPicEffectButton && isOpen)
        d->pictureEffect = KDrawButton::createFormButton(ControlId::PictureEffect,
                                                         KFileDialogEx::tr("Set insertion effect"));
    // At most one of these two boxes exists, and a text for opening the saved file takes
    // precedence. The box for encryption also needs a filter for the secure format, whose index is
    // negative if there is none. Its state is not stored among the results but read through
    // isAccountEncryptionChecked.
    if (!options.openSavedText.isEmpty())
        d->openSaved = resultCheckBox(ControlId::OpenSaved, options.openSavedText, options.defaultOpenSaved,
                                      &FileDialogResults::openSavedFileChecked);
    else if (options.showAccountEncryptCheck && d->dialog.secureFormatFilterIndex() >= 0)
        d->accountEncrypt = new KDrawCheckBox(ControlId::AccountEncryption,
                                              KFileDialogEx::tr("Save encrypted document"), false);
    if (options.hasMaintainCompat)
        d->maintainCompat =
            resultCheckBox(ControlId::MaintainCompatibility, options.maintainCompatText,
                           options.maintainCompatInit, &FileDialogResults::maintainCompatibilityChecked);
    // The box starts hidden, but it is already part of the layout and counts when the row's width
    // is estimated, so there is room when it is shown.
    if (d->dialog.cloud().hasSync()) {
        d->cloudSync = new KDrawCheckBox(ControlId::CloudSync, KFileDialogEx::tr("Cloud Sync"),
                                         DialogCloud::isSyncInitiallyOn());
        d->cloudSync->setToolTip(KFileDialogEx::tr("Syn doc to cloud then everywhere to continue accessing"));
        d->cloudSync->hide();
    }

    // The order here is the order on the screen. Boxes that were not created are removed, so
    // arrangeCompactly can add the rest without testing them.
    d->boxes = {d->openSaved, d->accountEncrypt, d->maintainCompat, d->cloudSync};
    d->boxes.removeAll(nullptr);

    auto* const grid = new QGridLayout;
    grid->setContentsMargins(scaled(FieldsMargin), scaled(16), scaled(FieldsMargin), scaled(20));
    grid->setHorizontalSpacing(scaled(12));
    grid->setVerticalSpacing(scaled(8));
    grid->addWidget(d->nameLabel, 0, 0);
    grid->addWidget(d->name, 0, 1);
    grid->addWidget(d->typeLabel, 1, 0);
    grid->addWidget(d->type, 1, 1);
    // The fields take all the spare width, and the labels keep theirs.
    grid->setColumnStretch(1, 1);
    if (krt::kcmc::support("FileDialogLayout"))
        arrangeCompactly(grid);
    else
        arrangeInRows(grid);
    return grid;
}

// Puts the fields above the options and buttons, which share a row if there is room.
void FileDialogWindow::arrangeInRows(QGridLayout* grid)
{
    // The encryption and picture buttons can be null here. The estimate of the width allows for
    // that.
    const QWidgetList buttons{d->encrypt, d->pictureEffect, d->confirm, d->cancel};
    auto* row = new QHBoxLayout;
    row->setSpacing(scaled(12));
    const bool isDivided = krt::kcmc::boolValue("FileDialogLayout", "bottomRight");
    // Captures row by reference, so after row is replaced below, the same function fills the new
    // one. A dividing line is put only before an option that follows another item: three boxes get
    // two lines, and the first item of a new row gets none.
    const auto add = [&](QWidget* option) {
        if (isDivided && option && row->count() > 0)
            row->addWidget(new KSeparatorLine(this, Qt::Vertical));
        if (option)
            row->addWidget(option);
    };
    std::for_each(d->boxes.begin(), d->boxes.end(), add);
    // If the space is too small, the boxes get grid row 2 for themselves and the buttons start a
    // new row below. Otherwise grid row 2 stays empty and everything goes into row 3.
    if (!fitInOneRow(d->boxes + buttons)) {
        row->addStretch();
        grid->addLayout(row, 2, 0, 1, 2);
        row = new QHBoxLayout;
        row->setSpacing(scaled(12));
    }
    add(d->encrypt);
    // Keeps the encryption button with the options at the beginning of the line and pushes the
    // other buttons to its end.
    row->addStretch();
    if (d->pictureEffect)
        row->addWidget(d->pictureEffect);
    row->addWidget(d->confirm);
    row->addWidget(d->cancel);
    grid->addLayout(row, 3, 0, 1, 2);
}

// Puts the buttons beside the fields, and the options below them.
void FileDialogWindow::arrangeCompactly(QGridLayout* grid)
{
    // With three buttons, confirm and cancel stand side by side next to the name, and encrypt
    // spans both columns below them. With two, each stands beside one of the fields.
    if (d->encrypt) {
        grid->addWidget(d->confirm, 0, 2);
        grid->addWidget(d->cancel, 0, 3);
        grid->addWidget(d->encrypt, 1, 2, 1, 2);
    } else {
        grid->addWidget(d->confirm, 0, 2);
        grid->addWidget(d->cancel, 1, 2);
    }
    if (d->pictureEffect)
        grid->addWidget(d->pictureEffect, 2, 2, 1, 2);
    // Each box gets a line of its own under the fields, starting with row 2: three boxes fill rows
    // 2, 3 and 4. The picture button can share row 2, since it is in column 2 and the boxes are in
    // column 1.
    int line = 2;
    for (QWidget* const box : qAsConst(d->boxes))
        grid->addWidget(box, line++, 1);
}
