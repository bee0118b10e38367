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

// One open or save dialog: its options, its rules and its results. It acts through a FileDialogFace and needs
// no widget for that; runDialog() makes the window. KslInputBox makes one for every call.
class CORVANE_EXPORT KFileDialogEx : public QObject, public PaneDialog
{
    Q_OBJECT

public:
    KFileDialogEx();
    ~KFileDialogEx() override;

    // Returns the dialog that was opened last and still lives, or null.
    static KFileDialogEx* current();

    // Change the options before runDialog() or prepare().
    FileDialogOptions& options() { return m_options; }
    const FileDialogOptions& options() const { return m_options; }
    const FileDialogRequest& request() const { return m_request; }
    const FileDialogResults& results() const { return m_results; }

    // Shows the dialog until it is closed, and returns whether the user has confirmed it. Appends the chosen
    // paths, also those that a pane chose before the dialog was cancelled.
    bool runDialog(QWidget* owner, const FileDialogRequest& request, QStringList& paths);
    // Does what runDialog() does before it makes the window.
    void prepare(const FileDialogRequest& request);

    // Returns the dialog's window, or null before it is made and after it is deleted.
    FileDialogFace* face() const { return m_face; }
    void setFace(FileDialogFace* face) { m_face = face; }
    DialogCloud& cloud() const { return *m_cloud; }

public: // Types. Filters are descriptions and patterns by turns, separated by "|"
    // Returns all filters that are offered, with those of security formats last.
    const QString& allFilters() const { return m_allFilters; }
    // Returns the number of the filter that the caller requests, from 1 on.
    int requestedFilterIndex() const { return m_requestedFilterIndex; }
    // Returns the chosen one of all filters, from 1 on.
    int chosenFilterIndex() const;
    // Returns the filter to report, from 1 on.
    int fileExtendSelection() const;
    // Offers only count filters from first on, both of all filters from 0 on, and shows the chosen one.
    void offerFilters(int first, int count, int chosen);
    void offerAllFilters(int chosen);
    // Gives the name in the field the extension of the chosen type.
    void applyFilterExtension();
    // Opens the folder of templates if their type is chosen.
    void browseToTemplatesFolder();
    // Returns what the document would lose in the chosen type, or an empty string.
    QString extensionDataTip() const;
    // Returns the filter of encrypted documents, from 0 on, or -1.
    int secureFormatFilterIndex() const;
    // Returns whether the team whose folder is shown takes no other type.
    bool isSecureFormatForced() const;
    // Returns whether older programs read the chosen type only if it was saved for them.
    bool hasOlderForm() const;

public: // Places
    const DialogPlace& initialPlace() const { return m_initialPlace; }
    const QString& initialName() const { return m_initialName; }
    // Returns the places on the left, in their order.
    NavigationEntries buildNavigationList() const;
    // Returns whether the cloud's page has a place in the dialog.
    bool isWebPageMode() const { return isLayoutAdjusted() && m_options.showCloudTab; }
    static bool isLayoutAdjusted();
    // Returns an empty string for places that are no folder.
    QString currentFolderPath() const;
    // Call when the window shows another folder. The first call chooses where the dialog starts; later ones
    // mark the place to which the folder belongs.
    void onFolderChange();
    void onFirstFolderChange();
    void syncNavigationToFolder(bool storeLastPath);
    bool openFusionSaveLocation();
    bool isFusionSaveLogic() const;
    bool isPdfSaveDialog() const;
    // Returns the text of the button that leads back to the caller's folder, or an empty string if there is
    // no such button.
    QString pathButtonText() const;
    void openCallersFolder();
    // Goes to the place of the list, as a click on it does.
    void onNavItemActivated(int id);
    // Returns whether something opens the place, which has no folder on this machine.
    bool canOpenInCloud(const NavigationEntry& entry) const;
    // Goes to the place and marks it.
    void openPlace(int id);

public: // The cloud's page
    // The page lives as long as the window.
    void setCloudCtrl(KCloudCtrl* pane) { m_cloudCtrl = pane; }
    // Returns the control that shows the cloud's page, or null if the dialog has no cloud.
    KCloudCtrl* cloudCtrl() const { return m_cloudCtrl; }
    // Shows a page of the program's own. Returns false for null and if the dialog has no cloud.
    bool setCloudPage(QWidget* page);
    void acceptCloudFile(const QString& fileId, const QString& path);
    void acceptOtherCloudFile(const ThirdCloudChoice& choice);

public: // Confirming
    // Takes what is chosen and closes the dialog, enters a folder, or says what is wrong. What it means
    // depends on the page that is shown.
    void acceptChoice();
    // Applies the rules that come before names are looked at. Returns whether nothing is left to do.
    bool onOkCommand();
    const QStringList& chosenPaths() const { return m_chosenPaths; }
    // Sets the list of recent files, whose choices count when it is shown. Doesn't take ownership of choices,
    // which is null if the dialog has no such list.
    void setRecentChoices(IRecentChoices* choices) { m_recentChoices = choices; }
    // Opens the chosen files.
    void acceptPlainly();
    // Opens the chosen pictures with an effect.
    void acceptWithPictureEffect();
    // Sets the result and closes the dialog: the user wants something else than a file.
    void closeFor(bool FileDialogResults::*wish);
    void onEncryptCommand();
    // Lets the program save the encrypted document itself, and closes the dialog if it does. Returns false if
    // nothing can be saved here.
    bool letHostEncrypt();
    // Takes a path that a component of the program has chosen on the cloud's page. Components find the dialog
    // by current(). Returns 3 if the program takes no paths, 1 if this dialog doesn't take the path, else 2.
    int onReturnFilePath(const QString& path);

public: // Reports
    // Follows the cloud service and the recent folders while the dialog lives.
    void followServices();
    // Reports what the user does in the upper row, such as "click" = "back".
    void reportTopAction(const char* kind, const char* action) const;
    // Recognises the title's words as the suite's programs write them.
    bool isOpenTitle() const;
    bool isSaveTitle() const;
    QString titleText() const;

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
    void showSearchPage() override;
    void relayoutWithSavedPage() override;

private Q_SLOTS:
    void onSigRecentFoldersListChanged();

private:
    class NavigationList;

    // Where to start.
    void chooseInitialPlace();
    void fitNameToExtensionData();
    bool offersOriginalPath() const;
    void startInCloud();
    void startForNewDocument();
    void openLastRecord();
    // Returns whether the folder is in the cloud drive of another account, and the product minds that.
    static bool isForeignDrive(const QString& folder, const char* switchName);
    void openPersonalCloudOrSync();

    // Places.
    void showPlace(const NavigationEntry& entry);
    bool showFiles(const DialogPlace& place);
    void showCloudPage(const NavigationEntry& entry);
    int companiesAnchor(const NavigationEntries& entries) const;
    bool isCloudDiskEntryEnabled() const;
    static QStringList recentFolders();

    // Confirming.
    bool enterSelectedFolder();
    void acceptTypedNames();
    void acceptFiles(const QStringList& paths);
    void acceptFolderResult();
    void acceptSaving(const QString& path, bool isQuoted);
    bool refusesSaving(const QString& name);
    bool refusesSavingIn(const QString& folder);
    // Returns whether the document must stay in its company and the path, chosen on a page, is elsewhere.
    // Tells the user then.
    bool refusesLeavingCompany(const QString& path);
    bool acceptRecentChoice(const QString& name);
    void openFromCloud(const RecentChoice& choice, const QString& name);
    void acceptLocalChoice(const QString& path);
    void refuse(const QString& message);
    void finish(const QStringList& paths);
    void endWith(const QString& result);

    // After the dialog.
    void readNeedSendInfoProperty();
    void acceptSavedCloudFile();
    void noteResults(const QStringList& paths);

    KFileDialogEx* const m_previous; // the dialog from which this one was opened
    FileDialogOptions m_options;
    FileDialogRequest m_request;
    FileDialogResults m_results;
    QString m_allFilters;
    int m_firstSecurityFilterIndex = -1; // from 1 on
    int m_requestedFilterIndex = -1;
    int m_selectedFilterIndex = 1;
    int m_firstOfferedFilter = 0;
    DialogPlace m_initialPlace;
    QString m_initialName;
    QStringList m_chosenPaths;
    FileDialogFace* m_face = nullptr;
    DialogPage m_savedPage = DialogPage::Files; // as it was before a search

    const bool m_isIntranetDeployment;
    const bool m_wasLastInCloud; // the dialog before this one
    int m_startId = 0;
    bool m_isStarting = false; // while the dialog chooses its first place
    const std::unique_ptr<DialogCloud> m_cloud;
    QStringList m_recentFolders;
    IRecentChoices* m_recentChoices = nullptr;
    KCloudCtrl* m_cloudCtrl = nullptr;
    bool m_isPageChoiceRefused = false;
    int m_cloudPlaceId = NavigationId::None; // which the cloud's page was told to show
    bool m_isRoamingPending = false;
    bool m_isRoamingChecked = false;
    int m_locationReportPending = 0; // 1: from the cloud's page, 3: from the recent files
};
