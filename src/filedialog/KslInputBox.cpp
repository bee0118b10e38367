#include "filedialog/KslInputBox.h"

#include "core/Capabilities.h"
#include "core/CloudUser.h"
#include "filedialog/DialogReports.h"
#include "filedialog/KFileDialogEx.h"
#include "filedialog/cloudpage/KCloudCtrl.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/settings.h"
#include "runtime/JsonHelper.h"
#include "services/telemetry/KDcInfoCDetail.h"
#include "ui/theme/VuviZiRes.h"

#include <QCoreApplication>
#include <QPointer>

namespace {

// Whether a missing key means 0, or leaves the dialog's default unchanged.
enum class Presence { Always, WhenGiven };

struct FlagKey
{
    const char* key;
    bool FileDialogOptions::*option;
    Presence presence = Presence::Always;
};

struct TextKey
{
    const char* key;
    QString FileDialogOptions::*option;
};

constexpr FlagKey FlagsOfBoth[] = {
    {"IgnoreCloudItemLogic", &FileDialogOptions::ignoreCloudItemLogic},
    {"IsShowRecentTab", &FileDialogOptions::showRecentTab, Presence::WhenGiven},
    {"IsShowCloudTab", &FileDialogOptions::showCloudTab, Presence::WhenGiven},
    {"IsShowThirdCloud", &FileDialogOptions::showThirdCloud, Presence::WhenGiven},
};

constexpr FlagKey FlagsOfOpening[] = {
    {"AllowMultiSel", &FileDialogOptions::allowMultiSelect},
    {"IsHideLocalTab", &FileDialogOptions::hideLocalTab, Presence::WhenGiven},
    {"IsShowPhonePicBtn", &FileDialogOptions::showPhonePicButton, Presence::WhenGiven},
    {"IsShowPhonePicPhotoText", &FileDialogOptions::showPhonePicPhotoText, Presence::WhenGiven},
    {"IsShowResourceClipBtn", &FileDialogOptions::showResourceClipButton, Presence::WhenGiven},
    {"IsShowSetPicEffectBtn", &FileDialogOptions::showSetPicEffectButton, Presence::WhenGiven},
    {"IsUpLoadFileDialog", &FileDialogOptions::isUploadDialog, Presence::WhenGiven},
    {"IsOpenDirDialog", &FileDialogOptions::isOpenDirDialog},
    {"AllowSelRoot", &FileDialogOptions::allowSelectRoot},
    {"WndStyleTopMost", &FileDialogOptions::topMost, Presence::WhenGiven},
    {"DereferenceLinks", &FileDialogOptions::dereferenceLinks, Presence::WhenGiven},
    {"returnFilePath", &FileDialogOptions::returnFilePath},
    {"IsReturnCloudMetaData", &FileDialogOptions::returnCloudMetaData},
    {"CloudAsInitialDir", &FileDialogOptions::cloudAsInitialDir},
    {"SupportLastRecord", &FileDialogOptions::supportLastRecord},
    {"FromStartPage", &FileDialogOptions::fromStartPage},
};

constexpr FlagKey FlagsOfSaving[] = {
    {"IsDefaultOpenSaved", &FileDialogOptions::defaultOpenSaved},
    {"ShowEncryptBtn", &FileDialogOptions::showEncryptButton},
    {"MaintainCmptInit", &FileDialogOptions::maintainCompatInit},
    {"isSaveAs", &FileDialogOptions::isSaveAs},
    {"IsUofThatSupportsExtData", &FileDialogOptions::uofSupportsExtData},
    {"IsShowLumioEducationTab", &FileDialogOptions::showLumioEducationTab},
    {"IsOpenSaveFileDialog", &FileDialogOptions::isOpenSaveFileDialog},
    {"IsCacheFullPath", &FileDialogOptions::cacheFullPath},
};

constexpr TextKey TextsOfBoth[] = {
    {"AppName", &FileDialogOptions::appName},
    {"InfoColFrom", &FileDialogOptions::infoColFrom},
};

constexpr TextKey TextsOfOpening[] = {
    {"ConfirmButton", &FileDialogOptions::confirmButtonText},
    {"recordPathId", &FileDialogOptions::recordPathId},
    {"recordFolderName", &FileDialogOptions::recordFolderName},
};

constexpr TextKey TextsOfSaving[] = {
    {"OpenSavedFileText", &FileDialogOptions::openSavedText},
    {"SecurityFilters", &FileDialogOptions::securityFilters},
    {"MaintainCmptOptionText", &FileDialogOptions::maintainCompatText},
    {"templates", &FileDialogOptions::templates},
    {"AppDefExt", &FileDialogOptions::appDefExt},
};

struct FlagResult
{
    const char* key;
    bool FileDialogResults::*value;
};

constexpr FlagResult FlagResultsOfOpening[] = {
    {"IsNeedOpenByCloudLoading", &FileDialogResults::needOpenByCloudLoading},
    {"IsOpenRecentFormFile", &FileDialogResults::openRecentForm},
    {"IsOpenRecentTarnelFile", &FileDialogResults::openRecentTarnel},
    {"IsOpenRecentQuiborFile", &FileDialogResults::openRecentQuibor},
    {"IsOpenRecentFennicFile", &FileDialogResults::openRecentFennic},
    {"PhonePicTriggered", &FileDialogResults::phonePicTriggered},
    {"ResourceClipTriggered", &FileDialogResults::resourceClipTriggered},
    {"LumioPictureTriggered", &FileDialogResults::lumioPictureTriggered},
    {"IgnoreWriteLastRecord", &FileDialogResults::ignoreWriteLastRecord},
};

constexpr FlagResult FlagResultsOfSaving[] = {
    {"IsOpenSavedFile", &FileDialogResults::openSavedFileChecked},
    {"IsMaintainCompatibility", &FileDialogResults::maintainCompatibilityChecked},
    {"IsNeedCacheStateInfo", &FileDialogResults::needCacheStateInfo},
    {"IsFileNameHasQuotes", &FileDialogResults::fileNameHasQuotes},
    {"CheckSaveExtensionWidthExtObjects", &FileDialogResults::keepsExtensionData},
};

QString flagText(bool flag)
{
    return QString::number(int(flag));
}

// Stores where in the cloud an open dialog starts. A program's own page finds it in these settings.
void storeCloudLocation(const FileDialogOptions& options)
{
    if (!options.cloudAsInitialDir || options.recordPathId.isEmpty())
        return;
    krt::KVEKCloudSettings settings;
    settings.beginGroup("Nse");
    settings.setValues({{"VekLastRecordId", options.recordPathId},
                        {"VekLastRecordName", options.recordFolderName},
                        {"VekLastRecordUserId", corvane::cloudUserId()}});
}

// Sets up the cloud's page if the dialog offers one, either the program's own or the suite's.
class CloudPlace
{
public:
    CloudPlace(KFileDialogEx& dialog, const KslInputBox::PageFactory& pageFactory)
    {
        if (!dialog.options().showCloudTab)
            return;
        m_pane = new KCloudCtrl(&dialog);
        dialog.setCloudCtrl(m_pane);
        if (!pageFactory)
            return;
        QWidget* page = nullptr;
        IPluginExControlBase* control = nullptr;
        bool flag = false;
        pageFactory(m_pane, page, control, flag);
        dialog.setCloudPage(page);
        dialog.options().pluginControl = control;
    }
    // The control is still here only if the dialog has never had a window.
    ~CloudPlace() { delete m_pane; }
    Q_DISABLE_COPY(CloudPlace)

private:
    QPointer<KCloudCtrl> m_pane;
};

} // namespace

KslInputBox::KslInputBox()
{
    // Invalid colours leave the theme's unchanged.
    for (const auto role : {QPalette::Text, QPalette::Shadow})
        m_themePalette.setColor(role, QColor());
}

KslInputBox::~KslInputBox()
{
    if (KDcInfoCDetail::isFirebasePlatform())
        fileDialogSendEvent("cloud_opensave_close", {{"name", m_isOpenDialog ? "open" : "save_as"}});
}

void KslInputBox::init(IFileDialogHostEx* host, IPluginExControlBase* pluginControl, Parameters* input,
                       Parameters* output, bool isEncrypted)
{
    m_host = host;
    m_pluginControl = pluginControl;
    m_inputParam = input;
    m_outputParam = output;
    m_encryptEnabled = isEncrypted;
}

QString KslInputBox::getInputValue(const QString& key) const
{
    return m_inputParam ? m_inputParam->value(key) : QString();
}

QString KslInputBox::getOutputValue(const QString& key) const
{
    return m_outputParam ? m_outputParam->value(key) : QString();
}

int KslInputBox::number(const char* key) const
{
    return getInputValue(key).toInt();
}

bool KslInputBox::isGiven(const char* key) const
{
    return !getInputValue(key).isEmpty();
}

void KslInputBox::write(const char* key, const QString& value) const
{
    m_outputParam->insert(key, value);
}

void KslInputBox::setLiteVersonNSEClickCallback(NseClickCallback callback)
{
    m_nseClickCallback = std::move(callback);
}

void KslInputBox::setOpenDlgNotFoundFileCallBack(NotFoundFileCallback callback)
{
    m_notFoundFileCallback = std::move(callback);
}

QString KslInputBox::localComputerRootDirIdentifier()
{
    return ":\\LocalComputerRootDirIdentifier";
}

QString KslInputBox::getSelectedFilter(const QStringList& filters, const QString& index) const
{
    return filters.value(index.toInt() - 1);
}

QStringList KslInputBox::transeFilter(const QString& filters) const
{
    QStringList descriptions;
    const QStringList parts = filters.split('|');
    for (int part = 0; part < parts.size(); part += 2) {
        if (!parts[part].isEmpty())
            descriptions.append(parts[part]);
    }
    return descriptions;
}

QStringList KslInputBox::showModal(QWidget* parent, int dialogType, PageFactory pageFactory)
{
    if (!m_inputParam || !m_outputParam)
        return {};
    VuviZiRes::ensureRes();
    m_isOpenDialog = dialogType != 0;
    return m_isOpenDialog ? showOpenDlg(parent, pageFactory) : showSaveDlg(parent, pageFactory);
}

void KslInputBox::applyOptions(FileDialogOptions& options) const
{
    const auto applyFlags = [&](const auto& keys) {
        for (const FlagKey& key : keys) {
            if (key.presence == Presence::Always || isGiven(key.key))
                options.*key.option = number(key.key) != 0;
        }
    };
    const auto applyTexts = [&](const auto& keys) {
        for (const TextKey& key : keys)
            options.*key.option = getInputValue(key.key);
    };
    applyFlags(FlagsOfBoth);
    applyTexts(TextsOfBoth);
    options.quillMode = m_quillMode;
    options.nseClickCallback = m_nseClickCallback;
    _applyThemePalette(options);
    options.host = m_host;
    options.pluginControl = m_pluginControl;
    if (m_isOpenDialog) {
        applyFlags(FlagsOfOpening);
        applyTexts(TextsOfOpening);
        applyPictureButton(options);
        options.quillShelllessMode = m_quillShelllessMode;
        options.notFoundFileCallback = m_notFoundFileCallback;
    } else {
        applyFlags(FlagsOfSaving);
        applyTexts(TextsOfSaving);
        options.hasMaintainCompat = isGiven("MaintainCmptInit");
        options.extObjects = number("ExtObjects");
        options.showAccountEncryptCheck = getInputValue("ShowSaveAccountEncryptDocCheck") == "true";
        options.statusAfterCreateCompany = number("StatusAfterCreateCompany");
        options.encryptEnabled = m_encryptEnabled;
    }
    applyCloudTabRules(options);
}

void KslInputBox::_applyThemePalette(FileDialogOptions& options) const
{
    options.textColor = m_themePalette.color(QPalette::Text);
    options.borderColor = m_themePalette.color(QPalette::Shadow);
}

bool KslInputBox::_needHideCloudTab() const
{
    return !krt::kcmc::enable("CloudDocs");
}

// Lets the product's values override what the program has asked for.
void KslInputBox::applyCloudTabRules(FileDialogOptions& options) const
{
    const bool isIntranet = corvane::isSupported(corvane::IntranetOutsideItsVersion);
    if (_needHideCloudTab() || krt::kcmc::boolValue("KslInputBox", "ShowCloudTab") || isIntranet)
        options.showCloudTab = false;
    options.showCompanyTabWhenCloudHidden = krt::kcmc::boolValue("KslInputBox", "ShowCompTabWhenCloudHide");
    options.showShareFolderTab = krt::kcmc::boolValue("KslInputBox", "ShowShareFolderTab");
}

void KslInputBox::applyPictureButton(FileDialogOptions& options) const
{
    if (!isGiven("ShowLumioPictureBtnParam"))
        return;
    const QJsonObject button = JsonHelper::convertStringToQJson(getInputValue("ShowLumioPictureBtnParam"));
    options.pictureButtonVisible = button["BtnVisible"].toBool();
    options.pictureButtonName = button["BtnName"].toString();
    options.pictureButtonIconPath = button["BtnTopRightIconPath"].toString();
}

QString KslInputBox::firstGiven(std::initializer_list<const char*> keys) const
{
    for (const char* const key : keys) {
        if (isGiven(key))
            return getInputValue(key);
    }
    return {};
}

// Adds the format that only editions for companies' networks can open.
QString KslInputBox::withIntranetFormat(const QString& filters) const
{
    const auto isPdf = [](const QString& name) { return name.compare("pdf", Qt::CaseInsensitive) == 0; };
    if (filters.isEmpty() || krt::kcmc::intValue("CompanyVersionID", "value") != 1 ||
        !krt::kcmc::support("IntranetVersion") || number("FiltersAppendZelp") == 0 ||
        isPdf(getInputValue("AppName")) || isPdf(QCoreApplication::applicationName()))
        return filters;
    return filters + (filters.endsWith('|') ? "" : "|") + "Zelp File(*.zelp)|*.zelp";
}

QStringList KslInputBox::showOpenDlg(QWidget* parent, const PageFactory& pageFactory)
{
    KFileDialogEx dialog;
    applyOptions(dialog.options());
    const CloudPlace cloud(dialog, pageFactory);
    storeCloudLocation(dialog.options());
    // The program may use the same output map for several dialogs.
    for (const char* const key : {"SetPicEffectTriggered", "FilesOfSetPicEffect"})
        m_outputParam->remove(key);
    _sendLastRecordFileDialogActiveInfo();

    FileDialogRequest request;
    request.isOpenDialog = true;
    request.title = getInputValue("Title");
    request.filters = withIntranetFormat(firstGiven({"Filters", "Filter", "allFilter"}));
    request.filterIndex = number("Index");
    request.fileName = getInputValue("FileName");
    request.initialDir = getInputValue("InitialDir");
    request.isCloudCommand = number("IsCloudCmdTag") != 0;
    QStringList paths;
    dialog.runDialog(parent, request, paths);

    const FileDialogResults& results = dialog.results();
    if (number("IsOpenDirDialog") != 0)
        return number("IsReturnCloudMetaData") != 0 ? results.openDirResults + results.cloudMetaData
                                                    : results.openDirResults;
    if (number("IsReturnCloudMetaData") != 0)
        return results.cloudMetaData;
    for (const FlagResult& result : FlagResultsOfOpening)
        write(result.key, flagText(results.*result.value));
    writeResults(dialog);
    write("OpenOnlineFileUrl", results.openOnlineFileUrl);
    write("CloudFileId", results.cloudFileId);
    write("LastFolder", results.lastFolder);
    write("IsOpenDialogType", flagText(true));
    write("VekDriveOnlineFileNames", results.onlineFileNames.join('|'));
    if (krt::kcmc::support("ThirdCloud")) {
        write("IsOpenFromCloudWebview", flagText(results.openFromCloudWebview));
        write("IsOpenFromThirdCloud", flagText(results.openFromThirdCloud));
        write("ThirdCloudFileSize", QString::number(results.thirdCloudFileSize));
        write("ThirdCloudSvrId", results.thirdCloudServerId);
        write("ThirdCloudCachePath", results.thirdCloudCachePath);
    }
    if (results.setPicEffectTriggered) {
        write("SetPicEffectTriggered", flagText(true));
        write("FilesOfSetPicEffect", paths.join('|'));
        paths.clear();
    }
    return paths;
}

QStringList KslInputBox::showSaveDlg(QWidget* parent, const PageFactory& pageFactory)
{
    KFileDialogEx dialog;
    applyOptions(dialog.options());
    const CloudPlace cloud(dialog, pageFactory);

    FileDialogRequest request;
    request.isOpenDialog = false;
    request.title = getInputValue("Title");
    request.filters = firstGiven({"Filters", "allFilter", "Filter"});
    request.filterIndex = number("DefaultFilterIndex");
    request.fileName = getInputValue("InitialName");
    request.initialDir = getInputValue("InitialDir");
    request.defaultExtension = getInputValue("DefaultExt");
    request.isCloudCommand = number("IsCloudCmdTag") != 0;
    request.confirmsOverwriting = number("IsConfirmOverwrite") != 0;
    request.originalFullName = getInputValue("OriginalFullName");
    QStringList paths;
    dialog.runDialog(parent, request, paths);

    const FileDialogResults& results = dialog.results();
    if (number("IsOpenSaveFileDialog") != 0)
        return results.openDirResults;
    for (const FlagResult& result : FlagResultsOfSaving)
        write(result.key, flagText(results.*result.value));
    writeResults(dialog);
    write("GetCachedFilePathName", results.cachedFilePathName);
    return paths;
}

void KslInputBox::writeResults(const KFileDialogEx& dialog) const
{
    write("GetFileExtendSel", QString::number(dialog.fileExtendSelection()));
    write("HelpLink", {}); // empty, but programs read the key
}

// Reports only dialogs that open documents, which the title tells.
void KslInputBox::_sendLastRecordFileDialogActiveInfo() const
{
    const QString title = getInputValue("Title");
    if (!title.contains("打开") && !title.contains("Open", Qt::CaseInsensitive))
        return;
    const char* const source = number("FromStartPage") != 0 ? "source_is_home_box"
                               : number("FromPlugin") != 0  ? "source_is_component_box"
                                                            : "source_is_other";
    fileDialogSendEventAlways(
        "cloud_openfile_show",
        {{"source", source}, {"location_show", getInputValue("LocationType")}, {"status", "all"}});
}
