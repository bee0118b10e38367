#include "filedialog/panes/KRecentvisitContainter.h"

#include "apps/services/KRecentFileProxy.h"
#include "core/KCoreApplication.h"
#include "filedialog/DialogReports.h"
#include "filedialog/PaneDialog.h"
#include "filedialog/othercloud/KThirdCloudIpc.h"
#include "filedialog/panes/KDrawRecentListCtrl.h"
#include "filedialog/panes/KSwitchButton.h"
#include "platform/krt/kcmc.h"
#include "ui/draw/DesignPixels.h"

#include <QSignalBlocker>
#include <QVBoxLayout>

#include <algorithm>

namespace {

constexpr int MostRecords = 40;

KRecentFileProxy* recentFiles()
{
    KCoreApplication* const application = corvane::application();
    return application ? application->recentFileProxy() : nullptr;
}

} // namespace

KRecentvisitContainter::KRecentvisitContainter(PaneDialog* dialog, QWidget* parent)
    : QWidget(parent)
    , m_dialog(dialog)
    , m_types(new KSwitchButton)
    , m_list(new KDrawRecentListCtrl)
{
    setFocusPolicy(Qt::StrongFocus);
    setFocusProxy(m_list);
    m_list->setAccessibleName(tr("Recent files"));
    auto* const layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(0);
    auto* const row = new QHBoxLayout;
    row->setContentsMargins(scaled(16), scaled(6), scaled(16), scaled(6));
    row->addStretch();
    row->addWidget(m_types);
    layout->addLayout(row);
    layout->addWidget(m_list, 1);
    addTypes();

    connect(m_types, &KSwitchButton::switched, this, [this](int index) {
        applyTypeFilter();
        fileDialogSendEvent("openfiledialog_top",
                            {{"click", m_keys.value(index)}, {"dlgfrom", m_dialog->infoColFrom()}});
    });
    const auto showName = [this] {
        if (const RecentFilesModel::Row* const chosen = m_list->selectedRow())
            m_dialog->setFileNameText(chosen->record.fileName);
    };
    connect(m_list, &KDrawRecentListCtrl::rowSelected, this, showName);
    connect(m_list, &KDrawRecentListCtrl::confirmed, this, [this, showName] {
        // The user may have typed another name since the file was selected.
        showName();
        m_dialog->confirm();
    });
    follow();
    selectType(m_dialog->appName());
    applyTypeFilter();
}

void KRecentvisitContainter::addTypes()
{
    const bool isOnlyPdf = krt::kcmc::support("PdfRecentvisitcontainter");
    if (!isOnlyPdf)
        m_keys = QStringList{"all", "vek", "plix", "vorn"};
    m_keys.append("pdf");
    if (krt::kcmc::support("OfdComponent"))
        m_keys.append("ofd");
    for (const QString& key : qAsConst(m_keys))
        m_types->addItem(tr(key.toLatin1()));
    m_types->setCurrentIndex(0);
}

void KRecentvisitContainter::follow()
{
    KRecentFileProxy* const recent = recentFiles();
    if (!recent)
        return;
    connect(recent, &KRecentFileProxy::sigRecentRecordsAdded, this, &KRecentvisitContainter::add);
    connect(recent, &KRecentFileProxy::sigRecentRecordsRemoved, this, [this](const RecordInfoList& records) {
        for (const RecordInfo& record : records)
            removeRecord(record);
    });
    connect(recent, &KRecentFileProxy::sigRecentFileListChanged, this, &KRecentvisitContainter::reload);
    connect(KThirdCloudIpc::instance(), &KThirdCloudIpc::notifyAuthAccounts, this,
            &KRecentvisitContainter::reload);
    if (recent->isRecordLoaded(LocalRecord))
        reload();
    else
        recent->loadRecentRecords(LocalRecord);
}

void KRecentvisitContainter::reload()
{
    const RecentFilesModel::Row* const row = m_list->selectedRow();
    const RecordInfo selected = row ? row->record : RecordInfo();
    const bool wasSelected = row != nullptr;
    m_list->clear();
    add(recentFiles()->recentRecords(AllFileRecords, MostRecords, false));
    // Selecting the row again must not replace a name that the user has typed since.
    const QSignalBlocker blocker(m_list);
    if (wasSelected)
        m_list->selectRecord(selected);
}

void KRecentvisitContainter::add(const RecordInfoList& records)
{
    for (const RecordInfo& record : records)
        addRecord(record);
    // Files of other providers are added when their accounts are known.
    const bool hasOtherClouds = std::any_of(records.begin(), records.end(), [](const RecordInfo& record) {
        return KThirdCloudIpc::isOtherCloudPath(record.path);
    });
    if (hasOtherClouds && !KThirdCloudIpc::instance()->areAccountsKnown())
        KThirdCloudIpc::instance()->getOtherCloudService();
}

QAbstractItemView* KRecentvisitContainter::list() const
{
    return m_list;
}

void KRecentvisitContainter::addRecord(const RecordInfo& record)
{
    const bool isOfd = record.appType == "ofd" || record.fileName.endsWith(".ofd", Qt::CaseInsensitive);
    // Files of other providers are listed only if the suite may use the drive.
    const bool isLost = KThirdCloudIpc::isOtherCloudPath(record.path) &&
                        KThirdCloudIpc::instance()->sourceOfCachePath(record.folder).isEmpty();
    if (record.recordType != FolderRecord && (m_isOfdShown || !isOfd) && !isLost)
        m_list->addRecord(record);
}

void KRecentvisitContainter::removeRecord(const RecordInfo& record)
{
    m_list->removeRecord(record);
}

bool KRecentvisitContainter::selectType(const QString& program)
{
    const QString key = program.compare("vekoffice", Qt::CaseInsensitive) == 0 ? "all" : program.toLower();
    return m_keys.contains(key) && m_types->setCurrentIndex(m_keys.indexOf(key));
}

void KRecentvisitContainter::applyTypeFilter()
{
    m_list->setTypeFilter(m_keys.value(m_types->currentIndex()));
}

void KRecentvisitContainter::followTyping(const QString& name)
{
    // The name is in the dialog's field already.
    const QSignalBlocker blocker(m_list);
    m_list->selectName(name.trimmed());
}

void KRecentvisitContainter::setOfdShown(bool isShown)
{
    m_isOfdShown = isShown;
    if (recentFiles())
        reload();
}

bool KRecentvisitContainter::selectedRecord(RecentChoice& choice) const
{
    const RecentFilesModel::Row* const row = m_list->selectedRow();
    if (!row)
        return false;
    const RecordInfo& record = row->record;
    choice.name = record.fileName;
    choice.locationKind = row->state;
    choice.localPath = record.path;
    choice.cloudFileId = record.cloudFileId;
    choice.groupId = record.cloudGroupId;
    choice.type = record.appType;
    choice.flags = record.recordType;
    choice.hasOnlinePreview = row->opensWithoutCopy;
    choice.category = record.firstExtra;
    choice.subCategory = record.secondExtra;
    return true;
}

void KRecentvisitContainter::downloadSelected()
{
    m_list->downloadSelected();
}

void KRecentvisitContainter::openSelected()
{
    m_list->openSelected();
}

#include "moc_KRecentvisitContainter.cpp"
