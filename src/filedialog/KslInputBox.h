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

// The suite's dialog for opening and saving. A program sets what the dialog shows in one map, runs the
// dialog, and finds more about the choice than its paths in a second map. Recent files and the search field
// are there if the program's application object overrides recentFileProxy() and createSearchEngine().
//
//     KslInputBox::Parameters input{{"Title", "Open"}, {"Filters", "Texts|*.txt|All files|*.*"}};
//     KslInputBox::Parameters output;
//     KslInputBox dialog;
//     dialog.init(nullptr, nullptr, &input, &output, false);
//     const QStringList paths = dialog.showModal(window, 1);
class CORVANE_EXPORT KslInputBox
{
public:
    // Keys with their values, all strings. A flag is "1" or "0"; a missing number or flag is 0.
    //
    // "IsConfirmOverwrite": saving asks before it replaces a file. Without this flag, the program has to ask.
    // "Title": the caption. Reports and the heading recognise "Open" in it.
    // "Filters": descriptions and patterns by turns, as in "Texts|*.txt;*.md|All files|*.*". "Filter" and
    //     "allFilter" are read if it is missing.
    // "Index" when opening, "DefaultFilterIndex" when saving: the first type that is shown, from 1 on.
    // "FileName" when opening, "InitialName" when saving: the name that is in the field at first.
    // "DefaultExt": the suffix of a saved name where the chosen type takes every file.
    // "InitialDir": the first folder that is shown. Without it, the dialog starts where the last one ended.
    // "AppName": "vek", "plix", "vorn", "pdf" or another program.
    // "AllowMultiSel": several files can be opened.
    // "IsOpenDirDialog" when opening, "IsOpenSaveFileDialog" when saving: a folder is chosen, not a file.
    // "IsShowCloudTab", "IsShowRecentTab": the dialog offers the cloud and the recent files.
    //
    // Afterwards, "GetFileExtendSel" is the type of the choice, from 1 on, and "LastFolder" its folder.
    using Parameters = QMap<QString, QString>;
    using NotFoundFileCallback =
        std::function<int(const QObject* dialog, QWidget* window, const QString& path)>;
    using NseClickCallback = std::function<void(const QObject* dialog, QWidget* window)>;
    // Gives the dialog's cloud pane a page of the program's own. One that has saved a new document by itself,
    // under the name that the dialog began with, sets "NewCloudFileSaveAsSameName" of its window before it
    // closes the dialog: the path is the choice then.
    using PageFactory = std::function<void(QWidget* cloudPane, QWidget*& page,
                                           IPluginExControlBase*& pluginControl, bool& pluginFlag)>;

    KslInputBox();
    KslInputBox(const KslInputBox&) = default;
    KslInputBox& operator=(const KslInputBox&) = default;
    ~KslInputBox();

    // Nothing is copied: all have to live until the dialog is closed. isEncrypted says of a document that is
    // being saved that it is encrypted already.
    void init(IFileDialogHostEx* host, IPluginExControlBase* pluginControl, Parameters* input,
              Parameters* output, bool isEncrypted);
    Parameters* getInputParam() const { return m_inputParam; }
    Parameters* getOutputParam() const { return m_outputParam; }
    QString getOutputValue(const QString& key) const;

    // Type 0 saves, any other opens. Returns the chosen paths when the dialog is closed.
    QStringList showModal(QWidget* parent, int dialogType, PageFactory pageFactory = {});

    // Text and Shadow take the place of the theme's colours for texts and outlines.
    void setThemePalette(const QPalette& palette) { m_themePalette = palette; }
    void setQuillMode(bool on) { m_quillMode = on; }
    void setQuillShelllessMode(bool on) { m_quillShelllessMode = on; }
    void setLiteVersonNSEClickCallback(NseClickCallback callback);
    // For a recent file that is gone: -1 has the dialog say so, 2 closes it.
    void setOpenDlgNotFoundFileCallBack(NotFoundFileCallback callback);

    // As "InitialDir": the mounted volumes.
    static QString localComputerRootDirIdentifier();

protected:
    QString getInputValue(const QString& key) const;
    QStringList showOpenDlg(QWidget* parent, const PageFactory& pageFactory);
    QStringList showSaveDlg(QWidget* parent, const PageFactory& pageFactory);
    // The filter with that number, from 1 on; empty where there is none.
    QString getSelectedFilter(const QStringList& filters, const QString& index) const;
    // Only the descriptions of descriptions and patterns by turns.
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
