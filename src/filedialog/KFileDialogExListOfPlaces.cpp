/*
 * Builds the entries at the side of the dialog and renews them when their sources report changes.
 * NavigationList makes a fresh list each time from the options, the account and what is known of
 * the cloud. Most entries are appended in order, while companies and company folders are inserted
 * beside entries that must already be there. Separators are added generously and cleaned up at the
 * end. Changes arrive through followServices and end in updatePlaces, which redraws the list and
 * then restores the selection.
 */
#include "filedialog/KFileDialogEx.h"

#include "apps/services/KRecentFileProxy.h"
#include "core/Capabilities.h"
#include "core/CloudUser.h"
#include "core/KCoreApplication.h"
#include "filedialog/CloudDriveRoots.h"
#include "filedialog/DialogCloud.h"
#include "filedialog/DriveAnswer.h"
#include "filedialog/IFileDialogHostEx.h"
#include "filedialog/IPluginExControlBase.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/onlineparams.h"
#include "platform/krt/product.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCachePathMaker.h"
#include "services/cloud/KCloudSvrProxy.h"

#include <QFileInfo>
#include <QStandardPaths>

#include <algorithm>

// The list of places. It is rebuilt when the cloud or the recent folders change.

namespace {

DialogPlace standardFolder(QStandardPaths::StandardLocation location)
{
    return DialogPlace(QStandardPaths::writableLocation(location));
}

bool isThirdCloudOn()
{
    QVariant value;
    // The feature counts as on unless the parameter exists and says "off", so a missing parameter
    // doesn't hide it.
    return !krt::onlineparams::getParam_extra("pc_3rdcloud", "feature_valid", value) ||
           value.toString() != "off";
}

NavigationEntry separator()
{
    NavigationEntry entry;
    entry.kind = NavigationEntry::Separator;
    return entry;
}

bool isSeparator(const NavigationEntry& entry)
{
    return entry.kind == NavigationEntry::Separator;
}

} // namespace

// Drops separators at the start, at the end and after another separator. With S for a separator, S
// A S S B S becomes A S B. The builders can therefore add one without knowing whether anything
// will follow.
NavigationEntries withoutEmptyGroups(const NavigationEntries& entries)
{
    NavigationEntries result;
    for (const NavigationEntry& entry : entries) {
        if (!isSeparator(entry) || (!result.isEmpty() && !isSeparator(result.last())))
            result.append(entry);
    }
    if (!result.isEmpty() && isSeparator(result.last()))
        result.removeLast();
    return result;
}

// Returns the position of the first entry with this ID, or -1. Separators are passed over, because
// they are created without an ID of their own.
int indexOfId(const NavigationEntries& entries, int id)
{
    const auto found = std::find_if(entries.begin(), entries.end(), [id](const NavigationEntry& entry) {
        return entry.id == id && !isSeparator(entry);
    });
    return found == entries.end() ? -1 : int(found - entries.begin());
}

// Builds the list of places in the order in which users see it.
class KFileDialogEx::NavigationList
{
public:
    // Reads the account and the modes once, so that one list is built from the same answers
    // throughout. The dialog, its options and the cloud data are held by reference, so the dialog
    // must outlive this object.
    explicit NavigationList(const KFileDialogEx& dialog)
        : m_dialog(dialog)
        , m_options(dialog.m_options)
        , m_cloud(dialog.m_cloud->known())
        , m_isAdjusted(dialog.isLayoutAdjusted())
        , m_isDriveOn(krt::product::isWin10VekDriveModeOn())
        , m_isCompanyAccount(DialogCloud::isCompanyAccount())
    {}

    // The order of the calls decides the result. add ignores an ID that is already present, so a
    // place that was added early keeps its position and the later call for it does nothing.
    NavigationEntries make()
    {
        if (krt::kcmc::support("IsRecentFileOption")) {
            // Only the classic interface puts the recent files above the local places here.
            // Otherwise the call further down adds them after those places.
            if (isRecentShown() && krt::product::isClassicUI())
                addRecent();
            addLocalPlaces(false);
        }
        if (isRecentShown() || m_options.showCloudTab)
            separateGroups();
        if (isRecentShown())
            addRecent();
        if (m_options.showCloudTab)
            addClouds();
        addShareFolder();
        if (!krt::kcmc::support("IsOpenFileDialogTabList")) {
            separateGroups();
            if (!m_options.hideLocalTab)
                addLocalPlaces(m_isAdjusted);
        }
        // Must follow the places above, since folders that these already show are left out.
        addRecentFolders();
        appendStoreItems();
        // These two insert into the finished part of the list and need Recent, Documents or the
        // cloud entries as anchors.
        if (m_isCompanyAccount)
            addCompanyFolders();
        else
            addCompanies();
        addOtherClouds();
        return withoutEmptyGroups(m_entries);
    }

private:
    bool isRecentShown() const { return m_dialog.isOpenDialog() && m_options.showRecentTab; }

    NavigationEntry entry(int id, const QString& text, const char* icon,
                          const DialogPlace& location = {}) const
    {
        NavigationEntry entry;
        entry.id = id;
        entry.text = text;
        entry.icon = icon;
        entry.location = location;
        return entry;
    }

    // Returns a place of the cloud. With the cloud drive, it is a folder, else the cloud's page opens it by
    // its ID.
    NavigationEntry cloudEntry(int id, const QString& text, const char* icon, const DialogPlace& inDrive,
                               const QString& recordId = {}, const QString& recordName = {}) const
    {
        NavigationEntry place = entry(id, text, icon);
        // With the drive, the entry also stands for the folders below it. Without it, the entry
        // has no location and is known by its record ID.
        place.matchDescendants = m_isDriveOn;
        if (m_isDriveOn) {
            place.location = inDrive;
        } else {
            place.recordId = recordId;
            place.recordName = recordName;
        }
        return place;
    }

    // Marks the place if the company's ID is among the forbidden ones. The personal cloud and the
    // shared folder are looked up as "0". For an ID that isn't found, value() gives an empty
    // reason.
    void forbid(NavigationEntry& place, const QString& companyId) const
    {
        const auto reason = m_cloud.forbiddenCompanies.find(companyId);
        place.isForbidden = reason != m_cloud.forbiddenCompanies.end();
        place.forbiddenReason = m_cloud.forbiddenCompanies.value(companyId);
    }

    // Adds the place unless it is in the list already.
    void add(const NavigationEntry& place)
    {
        if (indexOfId(m_entries, place.id) < 0)
            m_entries.append(place);
    }

    void separateGroups()
    {
        // A separator needs at least two real entries before it, counted over the whole list. With
        // Recent alone, what follows joins the same group.
        if (std::count_if(m_entries.begin(), m_entries.end(), std::not_fn(isSeparator)) >= 2)
            m_entries.append(separator());
    }

    void addRecent()
    {
        add(entry(NavigationId::Recent, m_isAdjusted ? tr("Recent") : tr("Recent Visit"),
                  "filedialog_place_recent", DialogPlace::recent()));
    }

    void addLocalPlaces(bool isShort)
    {
        add(entry(NavigationId::Computer, tr("Computer"), "filedialog_place_computer",
                  DialogPlace::computer()));
        add(entry(NavigationId::Desktop, tr("Desktop"), "filedialog_place_desktop",
                  standardFolder(QStandardPaths::DesktopLocation)));
        add(entry(NavigationId::Documents, isShort ? tr("Documents") : tr("My Documents"),
                  "filedialog_place_documents", standardFolder(QStandardPaths::DocumentsLocation)));
    }

    void addPersonalCloud(const QString& text)
    {
        NavigationEntry place = cloudEntry(NavigationId::PersonalCloud, text, "filedialog_place_cloud",
                                           cloudDrivePersonalPlace());
        if (!m_isAdjusted)
            forbid(place, "0");
        add(place);
    }

    void addTeamCircle()
    {
        NavigationEntry place = entry(NavigationId::TeamCircle, tr("My Circle"), "filedialog_place_team");
        place.recordName = "团队文档";
        add(place);
    }

    bool canOpenCompanyFolders() const
    {
        // Without the drive, the dialog is asked about a sample entry that has neither a company
        // nor a folder.
        return m_isDriveOn || m_dialog.canOpenInCloud(teamDocuments({}, {}));
    }

    void addClouds()
    {
        if (!krt::kcmc::support("ThirdCloudDisk")) {
            // Such an account gets its own entries from addCompanyFolders instead of the personal
            // cloud.
            if (m_isCompanyAccount && canOpenCompanyFolders())
                return;
            if (m_isAdjusted)
                addPersonalCloud(tr("VEK Cloud"));
            else if (corvane::isSupported(corvane::CloudDocuments))
                addPersonalCloud(tr("Private Space"));
            if (krt::kcmc::support("IntranetVersion"))
                addTeamCircle();
            return;
        }
        // This check also ensures that pluginControl and its disk exist, so both are used below
        // without a test of their own. It must stay ahead of them.
        if (!m_dialog.isCloudDiskEntryEnabled())
            return;
        addPersonalCloud(tr("Private Space"));
        IFileDialogCloudDisk* const disk = m_options.pluginControl->cloudDisk();
        if (disk->hasGroupSpace())
            add(entry(NavigationId::GroupSpace, tr("Group Space of cloud disk"), "filedialog_place_team"));
        if (disk->hasReceivedShares())
            add(entry(NavigationId::ReceivedShares, tr("Shares received of cloud disk"),
                      "filedialog_place_share"));
    }

    void addShareFolder()
    {
        if (!m_options.showShareFolderTab || m_isCompanyAccount || !DialogCloud::isSignedIn() ||
            corvane::isSupported(corvane::Intranet) || !corvane::isSupported(corvane::CloudDocuments))
            return;
        NavigationEntry place =
            cloudEntry(NavigationId::ShareFolder, tr("ShareFolder"), "filedialog_place_share",
                       cloudDriveShareFolderPlace(), "-1@SHAREFOLDER@-1", "共享文件夹");
        forbid(place, "0");
        add(place);
    }

    // Adds recent folders that aren't in the list already. The personal cloud shows the folder with the
    // user's cloud files, whose name is the user's ID.
    void addRecentFolders()
    {
        if (m_options.hideLocalTab)
            return;
        QVector<DialogPlace> known;
        for (const NavigationEntry& entry : qAsConst(m_entries))
            known.append(entry.location);
        // The folder with synced files counts as known only while the personal cloud is listed.
        // Otherwise it may appear as an ordinary recent folder.
        if (indexOfId(m_entries, NavigationId::PersonalCloud) >= 0)
            known.append(
                DialogPlace(KCachePathMaker::getInstance().getUserSyncFileRootPath(corvane::cloudUserId())));
        const int first = m_entries.size();
        int id = NavigationId::FirstRecentFolder;
        for (const QString& folder : m_dialog.m_recentFolders) {
            const DialogPlace place(folder);
            // Duplicates use up no ID. Once the range of IDs is exhausted, the remaining folders
            // are left out.
            if (known.contains(place) || id > NavigationId::LastRecentFolder)
                continue;
            // "/home/docs" is shown as "docs". The root "/" has nothing after its last slash, so
            // the whole path is shown.
            const QString name = folder.section('/', -1);
            add(entry(id++, name.isEmpty() ? folder : name, "filedialog_place_folder", place));
            known.append(place);
        }
        // The separator is inserted afterwards, at the old end of the list, because only now is it
        // certain that a folder was added.
        if (first < m_entries.size() && krt::kcmc::support("FileDlgRecentSeparator"))
            m_entries.insert(first, separator());
    }

    void appendStoreItems()
    {
        m_entries.append(separator());
        if (m_options.pictureButtonVisible) {
            const QString& name = m_options.pictureButtonName;
            NavigationEntry pictures =
                entry(NavigationId::Pictures, name.isEmpty() ? tr("Lumio Picture") : name,
                      "filedialog_place_picture");
            // The entry keeps its built-in icon if the given path isn't an existing file.
            if (QFileInfo(m_options.pictureButtonIconPath).isFile())
                pictures.icon = m_options.pictureButtonIconPath;
            add(pictures);
        }
        if (m_options.showLumioEducationTab && m_options.host && m_options.host->queryPage("Education"))
            add(entry(NavigationId::Education, tr("Lumio Education"), "filedialog_place_education"));
    }

    // Adds the companies after the user's own cloud, or where that would be.
    void addCompanies()
    {
        // The anchor is an index, and a negative one means that companies have no place in this
        // list.
        int place = m_dialog.companiesAnchor(m_entries);
        if (place < 0 || m_cloud.companies.isEmpty())
            return;
        // Each insertion moves on by one. With the anchor at 2 and two companies, the separators
        // land at 3 and 6 and the companies at 4 and 5, in their given order.
        m_entries.insert(++place, separator());
        int id = NavigationId::FirstCompany;
        for (const FileDialogCompany& company : m_cloud.companies) {
            NavigationEntry shown = cloudEntry(id++, company.name, "filedialog_place_company",
                                               cloudDriveCompanyPlace(company.id, company.name),
                                               "company@" + company.id, company.name);
            forbid(shown, company.id);
            m_entries.insert(++place, shown);
        }
        m_entries.insert(++place, separator());
    }

    NavigationEntry teamDocuments(const QString& companyId, const DialogPlace& inDrive) const
    {
        return cloudEntry(NavigationId::TeamDocuments, tr("Team Doc"), "filedialog_place_team", inDrive,
                          "companyteams@" + companyId, "团队文档");
    }

    // Adds the folders of the company as whose member the user is signed in.
    void addCompanyFolders()
    {
        KCloudSvrProxy* const cloud = corvane::cloudService();
        KCompanyInfoCache company;
        if (cloud && corvane::isSupported(corvane::CloudDocuments))
            cloud->getUserCompanyInfo(&company);
        // Without a service or a company the ID stays empty, and no entry is added.
        if (company.companyId.isEmpty())
            return;
        // The drive's folders may have names in another language than this program.
        const auto folder = [&](const char* name) {
            // The translated name is used if that folder exists, else the untranslated one,
            // whether or not it exists.
            const DialogPlace translated =
                cloudDriveCompanySubfolderPlace(company.companyId, company.companyFolderName, tr(name));
            return QFileInfo(translated.path()).isDir()
                       ? translated
                       : cloudDriveCompanySubfolderPlace(company.companyId, company.companyFolderName, name);
        };
        NavigationEntries places;
        if (!m_cloud.companyDocumentsGroup.isEmpty())
            places.append(cloudEntry(NavigationId::MyCompanyDocuments, tr("My Company Doc"),
                                     "filedialog_place_company", folder("My Company Doc"),
                                     "0@" + m_cloud.companyDocumentsGroup, "我的企业文档"));
        places.append(teamDocuments(company.companyId, folder("Team Doc")));

        // Adding 1 turns "not found" into 0, the top of the list. With Recent at 0, the company's
        // folders start at 1.
        int position = indexOfId(m_entries, NavigationId::Recent) + 1;
        const int documents = indexOfId(m_entries, NavigationId::Documents);
        if (position == 0 && documents >= 0 && krt::kcmc::support("FileDlgModifyInsertTabPos")) {
            position = documents + 1;
            // After Documents, the separator has to stand before the new group. In the other case
            // the group comes first, so the separator follows it.
            places.prepend(separator());
        } else {
            places.append(separator());
        }
        for (const NavigationEntry& place : qAsConst(places))
            m_entries.insert(position++, place);
    }

    // Adds other providers' clouds, in which only files can be chosen.
    void addOtherClouds()
    {
        const bool isOfFolders = m_options.isOpenDirDialog || m_options.isOpenSaveFileDialog;
        if (!m_isAdjusted || !m_options.showThirdCloud || isOfFolders || !isThirdCloudOn())
            return;
        // The entry is a widget with neither text nor location, so it never matches a shown
        // folder.
        m_entries.append(separator());
        NavigationEntry bar = entry(NavigationId::OtherClouds, {}, "");
        bar.kind = NavigationEntry::EmbeddedWidget;
        add(bar);
    }

    const KFileDialogEx& m_dialog;
    const FileDialogOptions& m_options;
    const FileDialogCloud& m_cloud;
    const bool m_isAdjusted;
    const bool m_isDriveOn;
    const bool m_isCompanyAccount;
    NavigationEntries m_entries;
};

NavigationEntries KFileDialogEx::buildNavigationList() const
{
    return NavigationList(*this).make();
}

int KFileDialogEx::companiesAnchor(const NavigationEntries& entries) const
{
    // The order is a preference. The shared folder is listed after the personal cloud, so
    // anchoring on it first keeps the companies below both.
    for (const int id : {NavigationId::ShareFolder, NavigationId::PersonalCloud, NavigationId::Recent,
                         NavigationId::Documents}) {
        const bool isCloud = id == NavigationId::ShareFolder || id == NavigationId::PersonalCloud;
        const int index = indexOfId(entries, id);
        // Recent and Documents are substitutes for a hidden cloud and count only if the options
        // allow it.
        if (index >= 0 && (isCloud || m_options.showCompanyTabWhenCloudHidden))
            return index;
    }
    return -1;
}

bool KFileDialogEx::isCloudDiskEntryEnabled() const
{
    if (!m_options.pluginControl || !m_options.showCloudTab ||
        !krt::kcmc::support("FileDlgCheckCloudDiskEntry"))
        return false;
    IFileDialogCloudDisk* const disk = m_options.pluginControl->cloudDisk();
    return disk && disk->isEntryEnabled();
}

// Returns the recent folders that probableFolders keeps, or an empty list if there is no
// application or recent-file service.
QStringList KFileDialogEx::recentFolders()
{
    KCoreApplication* const application = corvane::application();
    KRecentFileProxy* const recent = application ? application->recentFileProxy() : nullptr;
    QStringList folders;
    const RecordInfoList records = recent ? recent->recentRecords(FolderRecord, -1, false) : RecordInfoList();
    for (const RecordInfo& record : records) {
        if (record.recordType == FolderRecord)
            folders.append(record.path);
    }
    // The callback can report a missing folder later. It then removes that folder from the member
    // list and redraws the places, without reading the records again.
    return probableFolders(folders, this, [this](const QString& missing) {
        m_recentFolders.removeAll(missing);
        updatePlaces();
    });
}

void KFileDialogEx::followServices()
{
    KCoreApplication* const application = corvane::application();
    if (KRecentFileProxy* const recent = application ? application->recentFileProxy() : nullptr) {
        // Connected before loading starts, so that a change reported during the load isn't missed.
        connect(recent, &KRecentFileProxy::sigRecentFoldersListChanged, this,
                &KFileDialogEx::onSigRecentFoldersListChanged);
        if (!recent->isRecordLoaded(FolderRecord))
            recent->loadRecentRecords(FolderRecord);
    }
    m_cloud->follow();
}

void KFileDialogEx::onSigRecentFoldersListChanged()
{
    // The signal can arrive while there is no window. The folders aren't read then.
    if (!m_face)
        return;
    m_recentFolders = recentFolders();
    updatePlaces();
}

void KFileDialogEx::updatePlaces()
{
    if (!m_face)
        return;
    // The list is renewed first, so that the selection is made among the new entries. Passing
    // false keeps the request's initial folder as it is.
    m_face->updateNavigation();
    syncNavigationToFolder(false);
}
