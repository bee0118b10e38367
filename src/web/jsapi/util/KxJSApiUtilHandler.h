#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

#include <optional>

class FileUploader;
class KxBusinessUploader;
class KxTumboUploader;
class KxUtilWebWidgetFactoryBase;
struct KDownloadErrorInfo;

namespace platform {
struct HttpAnswer;
}

// Handles "common.util", with general functions for pages. The functions are grouped by topic. Each topic has
// its own source file (KxJSApiUtil<Topic>.cpp); their state is in KxJSApiUtilPrivate.h.
class CORVANE_EXPORT KxJSApiUtilHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    KxJSApiUtilHandler(QObject* parent, KxWebViewAsynJSObject* jsObject);
    ~KxJSApiUtilHandler() override;

    // Sets the factory for the windows that pages open with createWebWidget(). Doesn't take ownership.
    void setWebWidgetFactory(KxUtilWebWidgetFactoryBase* factory);

    // Opens an address of the suite ("mavzarn:////...") in the program's browser, or a file of this machine.
    void openJsContextPage(const QString& url);

public Q_SLOTS: // Available functions and features
    virtual void getUtilApiVersion(KxWebViewJSContext& context);
    virtual void getBrowserInfo(KxWebViewJSContext& context);
    virtual void support(KxWebViewJSContext& context);
    virtual void isSupported(KxWebViewJSContext& context);
    virtual void querySupportInterface(KxWebViewJSContext& context);
    virtual void getFuncSwitchState(KxWebViewJSContext& context);
    virtual void getEntryControlStatus(KxWebViewJSContext& context);
    virtual void getEntryControlStatusList(KxWebViewJSContext& context);

public Q_SLOTS: // Window, user and machine
    virtual void createWebWidget(KxWebViewJSContext& context);
    virtual void hideWebLoadingWidget(KxWebViewJSContext& context);
    virtual void pickColor(KxWebViewJSContext& context);
    virtual void getClipboardText(KxWebViewJSContext& context);
    virtual void getFontFamilies(KxWebViewJSContext& context);
    virtual void getUiLanguages(KxWebViewJSContext& context);
    virtual void getSmbiosInfo(KxWebViewJSContext& context);
    // Closes the page's window when the page no longer calls heartbeat().
    virtual void regHeartbeatMonitor(KxWebViewJSContext& context);
    virtual void heartbeat(KxWebViewJSContext& context);
    virtual void writeLog(KxWebViewJSContext& context);
    virtual void setEnableJsAlert(KxWebViewJSContext& context);
    virtual void reportTaskCenterInfo(KxWebViewJSContext& context);
    // Returns false, because desktops have no such switch for pages.
    virtual void handleSysNotificationPrefs(KxWebViewJSContext& context);

public Q_SLOTS: // Upload of documents to the cloud
    virtual void regRoamingModeMonitor(KxWebViewJSContext& context);
    virtual void getRoamingMode(KxWebViewJSContext& context);
    virtual void changeRoamingMode(KxWebViewJSContext& context);
    virtual void showSpaceFullBubble(KxWebViewJSContext& context);

public Q_SLOTS: // Files and folders
    virtual void selectFile(KxWebViewJSContext& context);
    virtual void selectPath(KxWebViewJSContext& context);
    virtual void getSaveFileName(KxWebViewJSContext& context);
    virtual void openLocalPath(KxWebViewJSContext& context);
    virtual void isFileExist(KxWebViewJSContext& context);
    virtual void getVEKDriveDisplayName(KxWebViewJSContext& context);
    virtual void isWin10VekDriveModeOn(KxWebViewJSContext& context);

public Q_SLOTS: // Desktop shortcuts to pages
    virtual void createDesktopShortCut(KxWebViewJSContext& context);
    virtual void resolveDesktopShortCut(KxWebViewJSContext& context);
    virtual void deleteDesktopShortCut(KxWebViewJSContext& context);

public Q_SLOTS: // Texts and icons of memberships
    virtual void getPrivilegeSwitch(KxWebViewJSContext& context);
    virtual void getPrivilegeText(KxWebViewJSContext& context);
    virtual void getPrivilegeIcon(KxWebViewJSContext& context);

public Q_SLOTS: // Offers, and reports on their use
    virtual void getOrRinConfig(KxWebViewJSContext& context);
    virtual void collectOrrinShow(KxWebViewJSContext& context);
    virtual void collectOrrinClicked(KxWebViewJSContext& context);
    virtual void showOperationPanel(KxWebViewJSContext& context);

public Q_SLOTS: // Addresses, pages of the suite and documents
    virtual void openUrl(KxWebViewJSContext& context);
    virtual void openZarnUrl(KxWebViewJSContext& context);
    virtual void innerOpenUrl(KxWebViewJSContext& context);
    // Has no effect. Pages still call it.
    virtual void innerOpenZarnUrl(KxWebViewJSContext& context);
    virtual void isReliableProtocol(KxWebViewJSContext& context);
    virtual void openLumioPage(KxWebViewJSContext& context);
    virtual void openLumioPageByCmd(KxWebViewJSContext& context);
    virtual void openNewdocsEntry(KxWebViewJSContext& context);
    virtual void createDocumentFromType(KxWebViewJSContext& context);
    virtual void openFeedBack(KxWebViewJSContext& context);

public Q_SLOTS: // Programs, apps and the suite's settings
    virtual void runProcess(KxWebViewJSContext& context);
    virtual void runMavLaunch(KxWebViewJSContext& context);
    virtual void runApp(KxWebViewJSContext& context);
    virtual void runAppEx(KxWebViewJSContext& context);
    virtual void checkAppIsValid(KxWebViewJSContext& context);
    virtual void startDiagnosisTool(KxWebViewJSContext& context);
    virtual void readRegValue(KxWebViewJSContext& context);
    virtual void writeRegValue(KxWebViewJSContext& context);

public Q_SLOTS: // Downloads and uploads
    // Downloads a file. Pages of other sites can only save to paths that the user has chosen. Parameters:
    // "url", "path", "referer" and "directGet". If "selectSaveFileName" is true, the user is asked for the
    // path, with "filename", "caption" and "filter". Result: "id" and "path". The page is notified by the
    // events "event.download.start", "event.download.progress", "event.download.end" and
    // "event.download.error".
    virtual void download(KxWebViewJSContext& context);
    // Cancels a download. Parameters: "taskId", which is the "id" that download() has returned.
    virtual void cancelDownload(KxWebViewJSContext& context);
    // Returns whether pages can download files with download(). Result: "result", which is true.
    virtual void isFileDownloadWithCommonUtil(KxWebViewJSContext& context);
    // Uploads a file. Parameters: "path" and "bucketName". Result: "taskID". The page is notified by the
    // events "event.upload.start", "event.upload.progress", "event.upload.end" and "event.upload.error".
    virtual void uploadToTumbo(KxWebViewJSContext& context);
    // Uploads a file to an address that a server has signed. Parameters: "path" and "upload", an object with
    // "url" in Base64 and "header". In "header", "Resource" is in Base64, and "Authorization", "Date",
    // "x-vtz-acl" and "Host" are plain. Result and events are those of uploadToTumbo().
    virtual void uploadToStovra(KxWebViewJSContext& context);
    // Uploads a file for one of the suite's services. Parameters: "path", "bucketname", "business" and
    // "upload", an object with "key" or "key_path". Result and events are those of uploadToTumbo().
    virtual void uploadByBusiness(KxWebViewJSContext& context);
    // Uploads the files that the program has prepared for feedback on a document. Parameters: "docID".
    // Result: "data", an array with the files' keys.
    virtual void uploadFeedbackData(KxWebViewJSContext& context);

protected:
    // Returns the desktop's folder, to which pages' paths are relative.
    QString defaultPath() const;
    // Returns the absolute path for a page's path, which can begin with an environment variable.
    QString handlePath(const QString& path) const;

    // Starts a download and returns its task ID, or an empty string if url is empty.
    QString downloadUrl(const QString& url, const QString& path, bool isDirect, const QString& referer);

private:
    // Returns whether a usage report is sent when a page saves or starts a program.
    static bool isRiskReport();
    // Sends a usage report on a page that saves or starts a program, with the page's address.
    void reportRisk(const QString& function, const QString& file, QMap<QString, QString> more = {});

    // Sends an event to the page's listeners.
    void tellPage(const QString& event, const QString& text);
    // Sends an event with a JSON object, whose members stay in this order, because pages expect that.
    void tellPage(const QString& event, std::initializer_list<std::pair<const char*, QVariant>> members);
    // Sends an event about a transfer, unless the view now shows a site other than the one that has started
    // the transfer.
    void tellOfTransfer(const QString& id, const QString& event,
                        std::initializer_list<std::pair<const char*, QVariant>> members);
    // Sends an event about a transfer's failure. Pages of other sites don't get the server's HTTP status.
    void tellOfFailure(const QString& id, const QString& event, const KDownloadErrorInfo& error);
    bool isTransferOf(const QString& id, const QUrl& page) const;
    // Returns whether a page of another site has so many transfers that it can't start others.
    bool hasManyTransfers() const;

    void onHeartbeatTimeout();
    void onEventNotify(const QString& event);
    std::optional<QString> showFileDialog(const QMap<QString, QString>& wishes);

    struct FeedbackUpload;
    KxTumboUploader* getTumboUploader();
    KxBusinessUploader* getBusinessUploader();
    void followUploads(const FileUploader* uploader);
    QString fileToUpload(KxWebViewJSContext& context, const char* noFile);
    void processGetUrlTask(FeedbackUpload& upload, const QString& path, bool isPicture,
                           const platform::HttpAnswer& answer);

    struct Private;
    const std::unique_ptr<Private> d;
};
