#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QPalette>
#include <QStringList>

#include <functional>
#include <initializer_list>

class IFileDialogHostEx;
class IPluginExControlBase;
class KFileDialogEx;
struct FileDialogOptions;
class QObject;
class QWidget;

// The suite's dialog for opening and saving files. The program describes the dialog in one map, input, and
// reads more about the choice than its paths from a second one, output. The dialog offers recent files and a
// search field if the program's application object overrides recentFileProxy() and createSearchEngine().
//
//     KslInputBox::Parameters input{{"Title", "Open"}, {"Filters", "Texts|*.txt|All files|*.*"}};
//     KslInputBox::Parameters output;
//     KslInputBox dialog;
//     dialog.init(nullptr, nullptr, &input, &output, false);
//     const QStringList paths = dialog.showModal(window, 1);
//
// To save, pass 0 instead of 1 and add {"IsConfirmOverwrite", "1"} to the input. Otherwise, existing files
// are replaced without a question.
class CORVANE_EXPORT KslInputBox
{
public:
    // Keys and their values, which are all strings. Flags are "1" or "0". A missing flag or number is 0.
    //
    // "IsConfirmOverwrite": saving asks before it replaces a file. Without this flag, the program must ask.
    // "Title": the caption. Reports and the heading recognise "Open" in it.
    // "Filters": descriptions and patterns in turn, as in "Texts|*.txt;*.md|All files|*.*". If it is missing,
    //     "Filter" or "allFilter" is used.
    // "Index" when opening, "DefaultFilterIndex" when saving: the type that is chosen first, counting from 1.
    // "FileName" when opening, "InitialName" when saving: the name that is in the field at first.
    // "DefaultExt": the suffix of a saved name if the chosen type includes every file.
    // "InitialDir": the folder that is shown first. Without it, the dialog starts where the last one ended.
    // "AppName": "vek", "plix", "vorn", "pdf" or another program.
    // "AllowMultiSel": the user can open several files.
    // "IsOpenDirDialog" when opening, "IsOpenSaveFileDialog" when saving: the user chooses a folder.
    // "IsShowCloudTab", "IsShowRecentTab": the dialog offers the cloud, the recent files.
    //
    // Afterwards, the output contains the number of the chosen type, counting from 1, as "GetFileExtendSel",
    // and the folder of the opened file as "LastFolder".
    using Parameters = QMap<QString, QString>;
    using NotFoundFileCallback =
        std::function<int(const QObject* dialog, QWidget* window, const QString& path)>;
    using NseClickCallback = std::function<void(const QObject* dialog, QWidget* window)>;
    // Gives the dialog's cloud pane a page of the program's own. If the page has saved a new document itself,
    // under the name that the dialog began with, it sets the property "NewCloudFileSaveAsSameName" of its
    // window before it closes the dialog. The dialog then returns that path.
    using PageFactory = std::function<void(QWidget* cloudPane, QWidget*& page,
                                           IPluginExControlBase*& pluginControl, bool& pluginFlag)>;

    KslInputBox();
    KslInputBox(const KslInputBox&) = default;
    KslInputBox& operator=(const KslInputBox&) = default;
    ~KslInputBox();

    // Call before showModal(). Doesn't take ownership of any object: all must live until the dialog is
    // closed. Set isEncrypted if the document that is being saved is encrypted already.
    void init(IFileDialogHostEx* host, IPluginExControlBase* pluginControl, Parameters* input,
              Parameters* output, bool isEncrypted);
    Parameters* getInputParam() const { return m_inputParam; }
    Parameters* getOutputParam() const { return m_outputParam; }
    QString getOutputValue(const QString& key) const;

    // Shows the dialog until it is closed, and returns the chosen paths. Saves if dialogType is 0, otherwise
    // opens.
    QStringList showModal(QWidget* parent, int dialogType, PageFactory pageFactory = {});

    // Replaces the theme's colours of texts and outlines by the palette's Text and Shadow.
    void setThemePalette(const QPalette& palette) { m_themePalette = palette; }
    // Sets whether the program is the suite's shell. Its dialogs open above their parent.
    void setQuillMode(bool on) { m_quillMode = on; }
    // Sets whether components on the cloud's page can't add paths to the choice.
    void setQuillShelllessMode(bool on) { m_quillShelllessMode = on; }
    // Sets a function that opens the places of teams, the shared folder and the company's documents. The
    // dialog then doesn't open its cloud page for them.
    void setLiteVersonNSEClickCallback(NseClickCallback callback);
    // Sets a function that is called when the user opens a recent file that no longer exists. If it returns
    // -1, the dialog says so; if it returns 2, the dialog closes without a choice.
    void setOpenDlgNotFoundFileCallBack(NotFoundFileCallback callback);

    // Returns a value for "InitialDir" that shows the mounted volumes.
    static QString localComputerRootDirIdentifier();

protected:
    QString getInputValue(const QString& key) const;
    QStringList showOpenDlg(QWidget* parent, const PageFactory& pageFactory);
    QStringList showSaveDlg(QWidget* parent, const PageFactory& pageFactory);
    // Returns the filter with the number `index`, counting from 1, or an empty string.
    QString getSelectedFilter(const QStringList& filters, const QString& index) const;
    // Returns the descriptions in `filters`, which must have the form of the parameter "Filters".
    QStringList transeFilter(const QString& filters) const;

private:
    int number(const char* key) const;
    bool isGiven(const char* key) const;
    void _applyThemePalette(FileDialogOptions& options) const;
    void applyOptions(FileDialogOptions& options) const;
    void applyCloudTabRules(FileDialogOptions& options) const;
    void applyPictureButton(FileDialogOptions& options) const;
    QString firstGiven(std::initializer_list<const char*> keys) const;
    QString withIntranetFormat(const QString& filters) const;
    void _sendLastRecordFileDialogActiveInfo() const;
    void writeResults(const KFileDialogEx& dialog) const;
    void write(const char* key, const QString& value) const;
    bool _needHideCloudTab() const;

    Parameters* m_inputParam = nullptr;
    Parameters* m_outputParam = nullptr;
    QPalette m_themePalette;
    bool m_quillMode = false;
    bool m_quillShelllessMode = false;
    bool m_encryptEnabled = false;
    bool m_isOpenDialog = false;
    IFileDialogHostEx* m_host = nullptr;
    IPluginExControlBase* m_pluginControl = nullptr;
    NotFoundFileCallback m_notFoundFileCallback;
    NseClickCallback m_nseClickCallback;
};
