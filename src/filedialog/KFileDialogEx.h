#pragma once

#include "filedialog/FileDialogData.h"
#include "filedialog/FileDialogFace.h"
#include "filedialog/NavigationEntry.h"
#include "filedialog/PaneDialog.h"

#include <QObject>

#include <memory>

class DialogCloud;
class IRecentChoices;
class KCloudCtrl;
struct RecentChoice;
struct ThirdCloudChoice;

// An open or save dialog: its options, its rules and its results. Acts through a FileDialogFace, so that the
// rules work without a widget. KslInputBox creates one for each run; runDialog() creates the window.
class CORVANE_EXPORT KFileDialogEx : public QObject, public PaneDialog
{
    Q_OBJECT

public:
    KFileDialogEx();
    ~KFileDialogEx() override;

    // Returns the dialog that was created last and isn't deleted yet, or null.
    static KFileDialogEx* current();

    // Returns the options, to be changed before runDialog() or prepare().
    FileDialogOptions& options() { return m_options; }
    const FileDialogOptions& options() const { return m_options; }
    const FileDialogRequest& request() const { return m_request; }
    const FileDialogResults& results() const { return m_results; }
    void setResult(bool FileDialogResults::*result, bool value) { m_results.*result = value; }

    // Shows the dialog until it is closed, and returns whether the user has confirmed it. Appends the chosen
    // paths to `paths`. This can include a path from a pane even if the dialog was cancelled.
    bool runDialog(QWidget* owner, const FileDialogRequest& request, QStringList& paths);
    // Prepares the dialog as runDialog() does before it creates the window.
    void prepare(const FileDialogRequest& request);

    // Returns the dialog's window, or null while there is none.
    FileDialogFace* face() const { return m_face; }
    void setFace(FileDialogFace* face) { m_face = face; }
    DialogCloud& cloud() const { return *m_cloud; }

    // Returns whether the title contains "Open" or its Chinese translation.
    bool isOpenTitle() const;
    bool isSaveTitle() const;
    QString titleText() const;
    // Reports what the user does in the upper row, such as "click" = "back".
    void reportTopAction(const char* kind, const char* action) const;

public: // Types
    // Returns all filters, security formats last. Descriptions and patterns alternate, separated by "|".
    const QString& allFilters() const { return m_allFilters; }
    // Returns the number of the filter that the caller wants, counting from 1.
    int requestedFilterIndex() const { return m_requestedFilterIndex; }
    // Returns the number of the chosen filter among all filters, counting from 1.
    int chosenFilterIndex() const;
    // Returns the number of the filter that the caller gets as the chosen one, counting from 1.
    int fileExtendSelection() const;
    // Offers `count` filters, beginning with `first`. `first` and `chosen` are numbers among all filters,
    // counting from 0.
    void offerFilters(int first, int count, int chosen);
    void offerAllFilters(int chosen);
    // Gives the name in the field the extension of the chosen filter.
    void applyFilterExtension();
    // Shows the name with which the dialog started, or none if it opens files.
    void proposeName();
    // Opens the folder of templates if a template format is chosen.
    void browseToTemplatesFolder();
    // Returns what the document would lose in the chosen type, or an empty string if nothing.
    QString extensionDataTip() const;
    // Returns the number of the filter of encrypted documents, counting from 0, or -1 if there is none.
    int secureFormatFilterIndex() const;
    // Returns whether the folder belongs to a team that accepts only encrypted documents.
    bool isSecureFormatForced() const;
    // Returns whether the chosen format has a variant that older programs can read.
    bool hasOlderForm() const;

public: // Starting
    const DialogPlace& initialPlace() const { return m_initialPlace; }
    const QString& initialName() const { return m_initialName; }
    // Returns the folder in which the dialog starts if it can't start in another one.
    QString usualFolder() const;
    void onFirstFolderChange();
    bool openFusionSaveLocation();
    bool isFusionSaveLogic() const;
    bool isPdfSaveDialog() const;
    // Returns the text of the button that opens the caller's folder, or an empty string if the dialog has no
    // such button.
    QString pathButtonText() const;
    void openCallersFolder();

public: // Places
    // Returns whether the dialog offers the cloud's page.
    bool isWebPageMode() const { return isLayoutAdjusted() && m_options.showCloudTab; }
    static bool isLayoutAdjusted();
    // Returns the folder that is shown, or an empty string if it isn't a folder.
    QString currentFolderPath() const;
    // Call when the window shows another folder. The first call chooses where the dialog starts. Later calls
    // mark the place to which the folder belongs.
    void onFolderChange();
    void syncNavigationToFolder(bool storeLastPath);
    // Returns whether a page or the program can open the place, which has no folder on this machine.
    bool canOpenInCloud(const NavigationEntry& entry) const;
    // Opens the place like a click in the list.
    void onNavItemActivated(int id);
    // Opens the place and marks it.
    void openPlace(int id);

public: // The list of places
    // Returns the places on the left of the dialog, in their order.
    NavigationEntries buildNavigationList() const;
    // Follows the cloud service and the recent folders while the dialog is open.
    void followServices();

public: // The cloud's page
    // Sets the control that shows the cloud's page. The window owns it.
    void setCloudCtrl(KCloudCtrl* pane) { m_cloudCtrl = pane; }
    // Returns the control that shows the cloud's page, or null if the dialog has no cloud.
    KCloudCtrl* cloudCtrl() const { return m_cloudCtrl; }
    // Shows a page of the program's own. Returns false for null and if the dialog has no cloud.
    bool setCloudPage(QWidget* page);
    void acceptCloudFile(const QString& fileId, const QString& path);
    void acceptOtherCloudFile(const ThirdCloudChoice& choice);

public: // Confirming
    // Closes the dialog with the choice, opens the selected folder, or shows what is wrong. The page that is
    // shown decides what is chosen.
    void acceptChoice();
    // Applies the rules of the recent files, the clouds and the companies. Returns true if the choice needs
    // no further handling, for example because it was refused.
    bool onOkCommand();
    const QStringList& chosenPaths() const { return m_chosenPaths; }
    // Accepts the choice like acceptChoice(), and lets the program insert the chosen images with an effect.
    void acceptWithPictureEffect();
    // Sets the result and closes the dialog, because the user has chosen something other than a file.
    void closeFor(bool FileDialogResults::*wish);
    void onEncryptCommand();
    // Lets the program save the encrypted document itself, and closes the dialog if it does. Returns false if
    // the document can't be saved here.
    bool letHostEncrypt();
    // Adds a path that a component of the program has chosen on the cloud's page. Returns 2 if the path is
    // added, 1 if this dialog refuses it, and 3 if the program accepts no paths.
    int onReturnFilePath(const QString& path);

public: // Recent files
    // Sets the list of recent files, or null if the dialog has none. Doesn't take ownership of `choices`.
    void setRecentChoices(IRecentChoices* choices) { m_recentChoices = choices; }

public: // As the panes see the dialog
    QWidget* dialogWindow() const override;
    bool isOpenDialog() const override { return m_request.isOpenDialog; }
    QString appName() const override { return m_options.appName; }
    QString infoColFrom() const override { return m_options.infoColFrom; }
    int selectedNavigationId() const override;
    void setFileNameText(const QString& name) override;
    void confirm() override;
    void cancel() override;
    void finishDialog(bool saveMainPage) override;
    bool allowsSaving(const QString& path) override;
    void showSearchPage() override;
    void relayoutWithSavedPage() override;

private: // Starting
    void chooseInitialPlace();
    void fitNameToExtensionData();
    void startInCloud();
    void startForNewDocument();
    void openLastRecord();
    // Returns whether the folder is in another account's cloud drive and the product checks that.
    static bool isForeignDrive(const QString& folder, const char* switchName);
    void openPersonalCloudOrSync();
    bool offersOriginalPath() const;

private: // Places
    void showPlace(const NavigationEntry& entry);
    bool showFiles(const DialogPlace& place);
    void showCloudPage(const NavigationEntry& entry);

private: // The list of places
    class NavigationList;

    int companiesAnchor(const NavigationEntries& entries) const;
    bool isCloudDiskEntryEnabled() const;
    QStringList recentFolders();
    Q_SLOT void onSigRecentFoldersListChanged();
    void updatePlaces();

private: // Confirming
    bool enterSelectedFolder();
    void acceptTypedNames();
    void acceptFiles(const QStringList& paths);
    void acceptFolderResult();
    void acceptSaving(const QString& path, bool isQuoted);
    bool refusesOpeningIn(const QString& folder);
    bool refusesSaving(const QString& name);
    bool refusesSavingIn(const QString& folder);
    // Returns whether the dialog can't open files of the folder or save in it. If so, tells the user.
    bool refusesFolder(const QString& folder);
    // Returns whether the document must stay in its company and `path` is outside it, or whether that can't
    // be determined now. If so, tells the user. Set isOnPage if a page has chosen the path.
    bool refusesLeavingCompany(const QString& path, bool isOnPage = true);
    void refuse(const QString& message);
    void finish(const QStringList& paths);

private: // Recent files
    bool acceptRecentChoice(const QString& name);
    void openFromCloud(const RecentChoice& choice, const QString& name);
    void acceptLocalChoice(const RecentChoice& choice);
    void endWith(const QString& result);

private: // After the dialog is closed
    void readNeedSendInfoProperty();
    void acceptSavedCloudFile();
    void noteResults(const QStringList& paths);

private:
    KFileDialogEx* const m_previous; // current() before this dialog was created
    FileDialogOptions m_options;
    FileDialogRequest m_request;
    FileDialogResults m_results;
    QString m_allFilters;
    int m_firstSecurityFilterIndex = -1; // counting from 1
    int m_requestedFilterIndex = -1;
    int m_selectedFilterIndex = 1;
    int m_pageFilterIndex = 0; // chosen on a cloud's page, counting from 1, or 0 if it isn't known
    int m_firstOfferedFilter = 0;
    DialogPlace m_initialPlace;
    QString m_initialName;
    QStringList m_chosenPaths;
    FileDialogFace* m_face = nullptr;
    DialogPage m_savedPage = DialogPage::Files; // the page before a search

    const bool m_isIntranetDeployment;
    const bool m_wasLastInCloud; // whether the previous dialog ended on the cloud's page
    int m_startId = 0;
    bool m_isStarting = false; // while the dialog chooses its first place
    const std::unique_ptr<DialogCloud> m_cloud;
    QStringList m_recentFolders;
    IRecentChoices* m_recentChoices = nullptr;
    KCloudCtrl* m_cloudCtrl = nullptr;
    bool m_isPageChoiceRefused = false;
    bool m_isPictureEffectWanted = false;    // while the choice is accepted
    int m_cloudPlaceId = NavigationId::None; // the place that the cloud's page shows
    bool m_isRoamingPending = false;
    bool m_isRoamingChecked = false;
    int m_locationReportPending = 0; // 1: from the cloud's page, 3: from the recent files
};
