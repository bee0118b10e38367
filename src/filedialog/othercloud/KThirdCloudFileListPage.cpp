/*
 * Lets the user walk through a drive's folders and ends with fileChosen when opening or
 * placeChosen when saving; m_isDownload tells the two modes apart. Entering or leaving a folder
 * changes m_folders and emits sig_openFolder. The owner requests the content and passes it to
 * setItems(), and until then the list is disabled and confirming does nothing. Double click,
 * Return and the confirm button all end in onOkBtnClicked().
 */
#include "filedialog/othercloud/KThirdCloudFileListPage.h"

#include "filedialog/KFileDialogEx.h"
#include "filedialog/TypedNames.h"
#include "filedialog/controls/ArrowKeys.h"
#include "filedialog/controls/EmptyNotice.h"
#include "filedialog/controls/SelectionReport.h"
#include "filedialog/controls/SpareColumns.h"
#include "filedialog/othercloud/KThirdCloudFileTableModel.h"
#include "platform/PathInside.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/PlainText.h"
#include "ui/editors/NuvoComboBox.h"
#include "ui/editors/NuvoLineEditor.h"
#include "ui/windows/NuvoContentDlg.h"

#include <QGridLayout>
#include <QHeaderView>
#include <QShortcut>
#include <QTreeView>

using K3rdCloud::KCloudFileItemInfo;

KThirdCloudFileListPage::KThirdCloudFileListPage(QWidget* parent)
    : QWidget(parent)
    , m_files(new KThirdCloudFileTableModel(this))
    , m_shown(new KThirdCloudFileTableProxyModel(this))
    , m_list(new QTreeView)
    , m_name(new NuvoLineEditor(nullptr, true, NuvoThemeSupports::ST_Large))
    , m_type(new NuvoComboBox)
    , m_confirm(new NuvoButton)
{
    // The list works on the filtered rows, so its indexes need mapToSource() before m_files can
    // use them.
    m_shown->setSourceModel(m_files);
    m_list->setModel(m_shown);
    m_list->setFrameShape(QFrame::NoFrame);
    m_list->setRootIsDecorated(false);
    m_list->setItemsExpandable(false);
    m_list->setUniformRowHeights(true);
    m_list->setAllColumnsShowFocus(true);
    selectFocusedRowByArrows(m_list);
    (new EmptyNotice(m_list, "filedialog_place_folder"))->followRows([this] {
        // The notice stands for an empty view. If the model still has rows, the filter has hidden
        // them all.
        return m_files->rowCount() > 0 ? KFileDialogEx::tr("There are no files of this type here.")
                                       : KFileDialogEx::tr("This folder is empty.");
    });
    m_list->setAccessibleName(tr("Files"));
    m_list->header()->setStretchLastSection(false);
    // The names take the room that the other columns leave, which is why the last column must not
    // stretch too.
    m_list->header()->setSectionResizeMode(0, QHeaderView::Stretch);
    // The 0 only fills the place of the name column, which stretches. The others are for Modified,
    // Type and Size.
    const int widths[] = {0, 150, 90, 90};
    for (int column = 1; column < int(std::size(widths)); ++column)
        m_list->header()->resizeSection(column, scaledForText(widths[column]));
    // The widths add up to 330. With the 200 reserved for names, Type and Size disappear when the
    // list is narrower than about 530 design pixels, and Modified stays.
    hideColumnsWhileNarrow(m_list, {KThirdCloudFileTableModel::Type, KThirdCloudFileTableModel::Size});

    auto* const nameLabel = new NuvoLabel(tr("File Name(N):"));
    auto* const typeLabel = new NuvoLabel(tr("File Type(T):"));
    m_name->setAccessibleName(nameLabel->text());
    m_type->setAccessibleName(typeLabel->text());
    m_type->setShrinkable(true);
    // After a choice with the mouse, letters belong to the name.
    m_type->setFocusPolicy(Qt::TabFocus);
    auto* const cancel = new NuvoButton(tr("Cancel"));
    for (NuvoButton* const button : {m_confirm, cancel}) {
        button->setMinimumWidth(scaled(100));
        button->getThemeSupports()->setFocusFrameEnabled(true);
    }
    auto* const fields = new QGridLayout;
    fields->setContentsMargins(scaled(24), scaled(12), scaled(24), scaled(20));
    fields->setHorizontalSpacing(scaled(12));
    fields->setVerticalSpacing(scaled(8));
    fields->addWidget(nameLabel, 0, 0);
    fields->addWidget(m_name, 0, 1);
    fields->addWidget(typeLabel, 1, 0);
    fields->addWidget(m_type, 1, 1);
    fields->addWidget(m_confirm, 0, 2);
    fields->addWidget(cancel, 1, 2);
    fields->setColumnStretch(1, 1);
    auto* const layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(0);
    layout->addWidget(m_list, 1);
    layout->addLayout(fields);
    // Brings the name field and the confirm button in line with the default mode. It reads the
    // selection, so the list must have its model by now.
    setDownloadMode(true);

    (new SelectionReport(m_list->selectionModel(), [this] { onSelected(); }))->watch(m_list);
    const auto openSelected = [this] {
        selectFocusedRow(m_list);
        const KCloudFileItemInfo* const item = selected();
        // When saving, a file goes no further from here. Its name is put into the field by
        // onSelected(), where the user can still change it before confirming.
        if (item && (item->isFolder() || m_isDownload))
            onOkBtnClicked();
    };
    connect(m_list, &QTreeView::doubleClicked, this, [this, openSelected] {
        openSelected();
        if (m_isDownload)
            return;
        // The user types a name next.
        takeFocus();
        // load() may have remembered the name field as the widget that got the list's focus.
        // Without this, setItems() would take the focus from the name back to the list.
        m_substitute.clear();
    });
    for (const int key : {Qt::Key_Return, Qt::Key_Enter}) {
        auto* const shortcut = new QShortcut(key, m_list);
        // Limits the shortcut to the list itself, so that Return in the name field is left to
        // returnPressed.
        shortcut->setContext(Qt::WidgetShortcut);
        // When saving, Return means the typed name unless a folder has the focus frame.
        connect(shortcut, &QShortcut::activated, this, [this, openSelected] {
            // The row with the focus frame is asked, not the selection, because typing a name
            // clears the selection but leaves the frame.
            const QModelIndex framed = m_list->currentIndex();
            if (m_isDownload || (framed.isValid() && m_files->item(m_shown->mapToSource(framed)).isFolder()))
                openSelected();
            else
                onOkBtnClicked();
        });
    }
    connect(m_name, &NuvoLineEditor::returnPressed, this, &KThirdCloudFileListPage::onOkBtnClicked);
    // If the user types a name after selecting a folder, the name is meant.
    connect(m_name, &NuvoLineEditor::textEdited, m_list, &QTreeView::clearSelection);
    connect(m_confirm, &NuvoButton::clicked, this, [this] {
        // Read beforehand, because entering a folder clears the selection.
        const bool isFolder = selected() && selected()->isFolder();
        onOkBtnClicked();
        if (isFolder && !m_isDownload)
            takeFocus();
    });
    connect(cancel, &NuvoButton::clicked, this, &KThirdCloudFileListPage::sig_cancelBtnClicked);
    connect(m_type, QOverload<int>::of(&NuvoComboBox::currentIndexChanged), this, [this](int index) {
        // The box counts from 0 and the filters from 1. When opening, an empty list of patterns
        // lets every file through.
        m_shown->setPatterns(m_isDownload ? QStringList() : patternsOf(m_filters, index + 1));
    });
}

void KThirdCloudFileListPage::setDownloadMode(bool isDownload)
{
    m_isDownload = isDownload;
    m_name->setReadOnly(isDownload);
    onSelected();
}

void KThirdCloudFileListPage::setFilter(const QString& filters, int index, const QString& defaultExtension)
{
    // Must be set before the box is filled, because a change of its index runs the handler that
    // reads m_filters.
    m_filters = filters;
    m_defaultExtension = defaultExtension;
    const QStringList parts = filters.split('|');
    m_type->clear();
    // "Documents|*.docx|All|*.*" has four parts and gives the entries "Documents" and "All". A
    // last description without a pattern is left out.
    for (int part = 0; part + 1 < parts.size(); part += 2)
        m_type->addItem(parts[part]);
    // Converts to counting from 0 and keeps the result in range: with two entries, 5 selects the
    // second and 0 the first.
    m_type->setCurrentIndex(qBound(0, index - 1, qMax(0, m_type->count() - 1)));
}

int KThirdCloudFileListPage::filterIndex() const
{
    return m_type->currentIndex() + 1;
}

void KThirdCloudFileListPage::setFileName(const QString& name)
{
    if (m_isDownload)
        return;
    // The extension is hidden if saving adds the same one.
    const QString bare = name.left(name.lastIndexOf('.'));
    // "Plan.docx" is shown as "Plan" if the chosen filter would add ".docx" again, otherwise in
    // full. A name without a dot stays whole, because left() with -1 returns the entire string.
    m_name->setText(withExtension(bare, m_filters, filterIndex(), m_defaultExtension) == name ? bare : name);
}

void KThirdCloudFileListPage::setItems(const QList<KCloudFileItemInfo>& items)
{
    m_files->setItems(items);
    m_list->setEnabled(true);
    // The focus returns only if it is still where disabling the list put it; if the user has moved
    // it, it stays there. The list must be enabled first, since a disabled widget can't take the
    // focus.
    if (m_substitute && m_substitute->hasFocus())
        m_list->setFocus();
    m_substitute.clear();
    onSelected();
}

void KThirdCloudFileListPage::resetNavigation()
{
    // Requests nothing. The caller has to load the drive afterwards if it wants files.
    m_folders.clear();
    m_files->setItems({});
}

void KThirdCloudFileListPage::takeFocus()
{
    if (m_isDownload) {
        m_list->setFocus();
    } else {
        m_name->setFocus();
        m_name->selectAll();
    }
}

QString KThirdCloudFileListPage::currentPath() const
{
    QStringList names;
    for (const Folder& folder : m_folders)
        names.append(folder.name);
    return names.join('/');
}

const KCloudFileItemInfo* KThirdCloudFileListPage::selected() const
{
    const QModelIndexList rows = m_list->selectionModel()->selectedRows();
    // The pointer leads into the model's own list and is valid only until the next setItems().
    return rows.isEmpty() ? nullptr : &m_files->item(m_shown->mapToSource(rows.first()));
}

void KThirdCloudFileListPage::onSelected()
{
    const KCloudFileItemInfo* const item = selected();
    const bool isFolder = item && item->isFolder();
    // Selecting a folder leaves the typed name alone, so the user can enter it and still save
    // under that name.
    if (item && !isFolder)
        m_name->setText(item->name);
    m_confirm->setText(isFolder ? tr("Open") : m_isDownload ? tr("Download") : tr("Upload"));
    // When saving, the button works without a selection, because the typed name is enough.
    m_confirm->setEnabled(item || !m_isDownload);
}

// Requests the current folder. The list is disabled until then, because it still shows another folder.
void KThirdCloudFileListPage::load()
{
    m_list->clearSelection();
    // Has to be asked before the list is disabled, which moves the focus to another widget. That
    // widget is remembered so that setItems() can undo the move.
    const bool hadFocus = m_list->hasFocus();
    m_list->setEnabled(false);
    m_substitute = hadFocus ? window()->focusWidget() : nullptr;
    Q_EMIT sig_openFolder(m_folders.isEmpty() ? QString() : m_folders.last().id);
}

void KThirdCloudFileListPage::enter(const KCloudFileItemInfo& folder)
{
    m_folders.append({folder.fileId, folder.name});
    load();
}

void KThirdCloudFileListPage::onOpenParentFolder()
{
    if (m_folders.isEmpty())
        return;
    m_folders.removeLast();
    load();
}

void KThirdCloudFileListPage::onOkBtnClicked()
{
    // The name field and the button still work during loading, but the selection and the check for
    // existing names need the new folder's content.
    if (!m_list->isEnabled())
        return;
    const KCloudFileItemInfo* const item = selected();
    // The item is copied here and below, because receivers may replace the model's items while
    // they still use it. KThirdCloudCtrl, for example, empties the list when a file's path is
    // unusable.
    if (item && item->isFolder())
        enter(KCloudFileItemInfo(*item));
    else if (!m_isDownload)
        chooseName();
    else if (item)
        Q_EMIT fileChosen(KCloudFileItemInfo(*item));
}

void KThirdCloudFileListPage::chooseName()
{
    const QString typed = m_name->text().trimmed();
    if (typed.isEmpty())
        return;
    // The extension comes first, so that the checks below see the final name: "Plan" may be looked
    // up as "Plan.docx".
    const QString name = withExtension(typed, m_filters, filterIndex(), m_defaultExtension);
    const KCloudFileItemInfo* const existing = m_files->find(name);
    // The document reaches the cloud from a folder of this machine.
    if (!platform::isPlainFileName(name) || isNameTooLong(QDir::home().filePath(name)) ||
        (existing && existing->isFolder())) {
        // An existing folder rules the name out. An existing file doesn't, because mayWrite() asks
        // about it later.
        NuvoContentDlg message(window(), NuvoContentDlg::WarningIcon);
        message.setTitle(tr("Upload"));
        message.setContent(tr("A file can't have this name."));
        message.setOnlyButton(NuvoContentDlg::LeftButton);
        message.exec();
        return;
    }
    Q_EMIT placeChosen(m_folders.isEmpty() ? QString() : m_folders.last().id, name);
}

bool KThirdCloudFileListPage::mayWrite(const QString& path)
{
    const QString name = QFileInfo(path).fileName();
    // Another program may have saved the file since the folder was listed.
    if (!m_files->find(name) && !QFileInfo::exists(path))
        return true;
    NuvoContentDlg question(window(), NuvoContentDlg::QuestionIcon);
    question.setTitle(tr("Confirm upload"));
    question.setContent(
        plainToolTip(name + '\n' + tr("The file already exists. Do you want to overwrite it?")));
    question.setButtonVisible(NuvoContentDlg::MiddleButton, false);
    question.setButtonText(NuvoContentDlg::LeftButton, tr("Replace"));
    // Pressing Return twice must not replace a file.
    question.setDefaultButton(NuvoContentDlg::RightButton);
    // Any result other than 1 counts as a refusal, and KThirdCloudCtrl then leaves the dialog
    // open.
    return question.exec() == 1;
}

#include "moc_KThirdCloudFileListPage.cpp"
