/*
 * Keeps in the settings where file dialogs ended and derives from that where later ones start.
 * After a choice, saveRecordSettings() appends the place to a history, a start time followed by
 * place ids, joined by colons. Before an open dialog is shown, lastRecordItem() can take the
 * favourite place from it while the history is recent enough. The last folders have keys of their
 * own, some per program and some common. Two flags aren't stored and are shared by the dialogs of
 * one process.
 */
#include "filedialog/DialogRecords.h"

#include "core/CloudUser.h"
#include "filedialog/DialogCloud.h"
#include "filedialog/IPluginExControlBase.h"
#include "filedialog/KFileDialogEx.h"
#include "filedialog/KslInputBox.h"
#include "filedialog/RecordLastSavePathManager.h"
#include "filedialog/SaveFormats.h"
#include "filedialog/cloudpage/KCloudCtrl.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/product.h"
#include "platform/krt/settings.h"

#include <QCoreApplication>
#include <QDateTime>
#include <QFileInfo>

namespace {

constexpr char SettingsGroup[] = "FileDialog";

// Limits both what saveRecordSettings() appends and what favouriteOf() counts, so a stored id that
// isn't listed here is ignored.
constexpr int ChoosablePlaces[] = {
    NavigationId::PersonalCloud,
    NavigationId::TeamCircle,
    NavigationId::Recent,
    NavigationId::Desktop,
    NavigationId::Documents,
    NavigationId::Computer,
    8007,
};

// Whether a dialog may start at the place that was chosen most. False after this process has closed a dialog
// with a cloud page.
bool s_isHistoryUsed = true;
bool s_hasSaved = false;

QVariant setting(const QString& key, const QVariant& otherwise = {})
{
    return krt::KCommonSettings().value(QString(SettingsGroup) + '/' + key, otherwise);
}

void store(const QString& key, const QVariant& value)
{
    krt::KCommonSettings().setValue(QString(SettingsGroup) + '/' + key, value);
}

// Returns the program's own key.
QString ofProgram(const char* key)
{
    // The application's name comes first, so programs that share the settings keep separate
    // entries.
    return QCoreApplication::applicationName() + key;
}

QString today()
{
    return QDate::currentDate().toString(Qt::TextDate);
}

bool isChoosable(int id)
{
    return std::find(std::begin(ChoosablePlaces), std::end(ChoosablePlaces), id) != std::end(ChoosablePlaces);
}

// Returns the setting, or otherwise if it is below 1.
int positive(const krt::KCommonSettings& settings, const char* key, int otherwise)
{
    const int number = settings.value(key).toInt();
    return number < 1 ? otherwise : number;
}

// Returns the time at which the history begins and the places that were chosen since, the latest one last.
QStringList historyIn(const krt::KCommonSettings& settings)
{
    return settings.value("RecordLastSelect").toString().split(':', Qt::SkipEmptyParts);
}

// The age counts from the start of the history, not from its last place, so even a history in
// daily use expires. With 7 days, one begun 7 days ago still counts and one begun 8 days ago
// doesn't. A start that isn't a number or lies on a future day makes it outdated, as does a
// history without places.
bool isOutdated(const QStringList& history, int days)
{
    bool isNumber = false;
    const qint64 start = history.value(0).toLongLong(&isNumber);
    const qint64 age =
        isNumber ? QDateTime::fromSecsSinceEpoch(start).daysTo(QDateTime::currentDateTime()) : -1;
    return history.size() < 2 || age < 0 || age > days;
}

QString encoded(const QString& text)
{
    return QString::fromLatin1(text.toUtf8().toBase64());
}

// Returns the place that was chosen most often, or the latest one of several.
int favouriteOf(const QStringList& chosen)
{
    int favourite = 0;
    int mostUses = 0;
    int latestUse = -1;
    for (const int id : ChoosablePlaces) {
        const QString name = QString::number(id);
        const int uses = chosen.count(name);
        const int lastUse = chosen.lastIndexOf(name);
        // In a tie, the later last use wins. For the choices Desktop, Recent, Recent, Desktop,
        // Recent is found first with two uses and last index 2, then Desktop replaces it with two
        // uses and last index 3.
        if (uses > mostUses || (uses == mostUses && uses > 0 && lastUse > latestUse)) {
            favourite = id;
            mostUses = uses;
            latestUse = lastUse;
        }
    }
    return favourite;
}

bool isRecordSavePathEnabled()
{
    return krt::KVEKCloudSettings().value("saveRecord/enableRecordSavePath").toBool();
}

// Outside the drive mode the record is on; in that mode both switches must be on. The result is
// found once per process.
bool isLastRecordReadWriteOn()
{
    static const bool isOn = [] {
        const auto isSwitchOn = [](const char* name) {
            return krt::product::getFuncSwitchState(name, false, krt::product::KRTRegInfo());
        };
        return !krt::product::isWin10VekDriveModeOn() || (isSwitchOn("isSupportVekDriveLastRecordRead") &&
                                                          isSwitchOn("isSupportVekDriveLastRecordWrite"));
    }();
    return isOn;
}

} // namespace

DialogRecords::DialogRecords(const KFileDialogEx& dialog)
    : m_dialog(dialog)
{}

QString DialogRecords::lastFolder()
{
    return setting(ofProgram("_lastFolder")).toString();
}

void DialogRecords::saveLastFolder(const QString& folder)
{
    store(ofProgram("_lastFolder"), folder);
}

bool DialogRecords::wasLastInCloud()
{
    return setting(ofProgram("_lastItemIsCloud")).toBool();
}

QString DialogRecords::lastSaveFolder()
{
    return setting("FusionLastSaveFolder").toString();
}

bool DialogRecords::saveLastSaveFolder(const QString& folder, const QStringList& documents) const
{
    const FileDialogOptions& options = m_dialog.options();
    const bool isSaving = options.isSaveAs || (!m_dialog.isOpenDialog() && !options.isOpenSaveFileDialog &&
                                               !options.isOpenDirDialog);
    if (!isSaving || SaveFormats(m_dialog).isTemplateFileName(documents.value(0)) ||
        !m_dialog.isFusionSaveLogic())
        return false;
    store("FusionLastSaveFolder", folder);
    // A cloud's page returns the document's path in the cloud's folder on this machine.
    if (isRecordSavePathEnabled())
        (new RecordLastSavePathManager(qApp))
            ->requestCloudItemInfo(folder.isEmpty() ? QFileInfo(documents.value(0)).path() : folder,
                                   folder.isEmpty());
    return true;
}

bool DialogRecords::isCloudNewSaveDue()
{
    // Before the first saving there is no stored date, which differs from today's, so the answer
    // then depends on the two switches alone.
    return krt::kcmc::support("FileDlgCloudNewSave") &&
           setting("NewSaveLogicShowDate").toString() != today() && setting("NewSaveLogic2", "1").toBool();
}

bool DialogRecords::hasSaved()
{
    return s_hasSaved;
}

void DialogRecords::noteSaving()
{
    s_hasSaved = true;
    store("NewSaveLogicShowDate", today());
}

void DialogRecords::saveCompanyMembership(bool isMember)
{
    // The stored value is the opposite of isMember, so equal values mean that it is out of date. A
    // user without an entry reads as false, that is, as a member, so a first entry is needed just
    // for a user without a company.
    if (hadNoCompany() == isMember)
        store("hasNoCompany_" + corvane::cloudUserId(), !isMember);
}

bool DialogRecords::hadNoCompany()
{
    return setting("hasNoCompany_" + corvane::cloudUserId()).toBool();
}

void DialogRecords::saveCloudSync(const QString& document, bool isWanted)
{
    const QString userId = corvane::cloudUserId();
    if (document.isEmpty() || userId.isEmpty())
        return;
    krt::KVEKCloudSettings settings;
    settings.beginGroup("usercenter/" + userId);
    if (isWanted)
        settings.setValues({{"roamingFile", encoded(document)}, {"uncheckRoaming", false}});
    else
        settings.setValue("unCheckRoaming", true);
}

void DialogRecords::saveDefaultMainPageIndex() const
{
    store("DefaultMainPageIndex", QString::number(m_dialog.face()->currentPageKind() == DialogPage::Cloud));
}

void DialogRecords::saveRecordSettings() const
{
    if (!m_dialog.isWebPageMode())
        return;
    const FileDialogFace* const face = m_dialog.face();
    store(ofProgram("_lastItemIsCloud"),
          QString::number(face && face->currentPageKind() == DialogPage::Cloud));
    // Comes before the check of the place, so that closing on an unlisted place, too, ends the use
    // of the history in this process.
    s_isHistoryUsed = false;
    const int chosen = m_dialog.selectedNavigationId();
    if (!isChoosable(chosen))
        return;
    krt::KCommonSettings settings;
    settings.beginGroup(SettingsGroup);
    QStringList history = historyIn(settings);
    const int maximum = positive(settings, "RecordSelectMax", 10);
    // The first entry is the start time and must survive the trimming. With a maximum of 3,
    // t:a:b:c has four entries and becomes t:b:c, and the new place d makes it t:b:c:d, thus three
    // places.
    if (history.size() < 2)
        history = QStringList{QString::number(QDateTime::currentSecsSinceEpoch())};
    else if (history.size() > maximum)
        history = history.mid(0, 1) + history.mid(history.size() - maximum + 1);
    history.append(QString::number(chosen));
    settings.setValue("RecordLastSelect", history.join(':'));
}

int DialogRecords::lastRecordItem() const
{
    const FileDialogOptions& options = m_dialog.options();
    const FileDialogRequest& request = m_dialog.request();
    // The first rule that applies decides: the options come first, then the cloud control, then
    // the kind of dialog, and last the history.
    if (options.ignoreCloudItemLogic)
        return 0;
    if (options.cloudAsInitialDir)
        return DialogCloud::isCompanyAccount() ? NavigationId::MyCompanyDocuments
                                               : NavigationId::PersonalCloud;
    if (!krt::kcmc::boolValue("FileDialogEx", "cloudCtrl"))
        return 0;
    const KCloudCtrl* const cloud = m_dialog.cloudCtrl();
    if (!m_dialog.isWebPageMode() && !(cloud && cloud->hasOwnPage()))
        return request.initialDir.compare(KslInputBox::localComputerRootDirIdentifier(),
                                          Qt::CaseInsensitive) == 0
                   ? NavigationId::Computer
                   : 0;
    if (!options.pluginControl || options.pluginControl->keepsNoLastRecord())
        return 0;
    // A new document starts in the personal cloud, while Save As starts in a folder.
    if (!request.isOpenDialog)
        return options.isSaveAs ? 0 : NavigationId::PersonalCloud;
    if (!s_isHistoryUsed || request.isCloudCommand)
        return 0;

    krt::KCommonSettings settings;
    settings.beginGroup(SettingsGroup);
    const QStringList history = historyIn(settings);
    const int favourite =
        isOutdated(history, positive(settings, "RecordSelectCycle", 7)) ? 0 : favouriteOf(history.mid(1));
    // An outdated history must be emptied here: saveRecordSettings() keeps the start time of one
    // that has places, so it would stay outdated for good.
    if (favourite == 0 && !history.isEmpty())
        settings.setValue("RecordLastSelect", QString());
    return favourite == 0 ? NavigationId::PersonalCloud : favourite;
}

bool DialogRecords::isLastRecordEnabled() const
{
    return isLastRecordReadWriteOn() && m_dialog.options().supportLastRecord && m_dialog.isOpenDialog();
}
