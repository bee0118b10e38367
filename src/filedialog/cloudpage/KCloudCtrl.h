#pragma once

#include "platform/Export.h"

#include <QPointer>
#include <QVariantMap>
#include <QWidget>

class PaneDialog;

// Shows the cloud's page in the file dialog, either the program's own or the suite's, and reports what the
// user chooses there. The suite's page is loaded when the control is first shown.
class CORVANE_EXPORT KCloudCtrl : public QWidget
{
    Q_OBJECT

public:
    explicit KCloudCtrl(PaneDialog* dialog, QWidget* parent = nullptr);

    // Shows a page of the program's own. Takes ownership of `page`. Returns false for null.
    bool connectWebView(QWidget* page);
    // Sets what the page can read about the dialog, such as "saveFileName", "Filters" and "AppName". Inputs
    // that aren't in the map are left unchanged.
    void setInputs(const QVariantMap& inputs);
    // Shows one of the page's views. An index of -2 gives the page the focus.
    void setViewIndex(int index, bool isCloudDisk);
    // Returns whether the program has set the page.
    bool hasOwnPage() const;
    // Returns whether the page has the slot OpenLocation(QString,QString), to which openLocation() passes the
    // ID and the name of a place.
    bool opensLocations() const;
    void openLocation(const QString& id, const QString& name);
    // Returns the number of the type that the user has chosen on the page, counting from 1, or 0 if the page
    // doesn't have the property "filterIndex".
    int filterIndex() const;
    // Lets the page show a tip in its upper left corner, with the size of `place`.
    void showHelpTip(bool isShown, const QRect& place);
    // Call when the dialog is closed. Closes the page and ignores its later signals.
    void closeWebPage();

Q_SIGNALS:
    // Emitted when the user chooses a file, or a path under which to save. fileId is then empty. If the input
    // "IsReturnCloudMetaData" is true, fileId is the IDs of the file and of its group, separated by "|".
    void fileChosen(const QString& fileId, const QString& path);
    // Emitted when the user clicks the page's button for encryption.
    void encryptionWanted();
    // Connected, like the signals below it, to the page's slot of the same name.
    void SetViewIndex(int index);
    void SetCloudDiskViewIndex(int index);
    void OpenLocation(const QString& id, const QString& name);
    void CloseWebView();
    void ResizeWebView(int width, int height);
    void ShowHelpTip(bool isShown, const QRect& place);

protected:
    void showEvent(QShowEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

private Q_SLOTS:
    // Called, like the slots below it, by the page's signal of the same name.
    void WebViewClose(int code, bool flag);
    void OnGetOpenCloudInfo(const QString& fileId, const QString& path);
    // Called when the user drags the page's own heading, which moves the dialog.
    void OnMoveWindow(int x, int y);
    void OnLButtonDbClicked();

private:
    PaneDialog* const m_dialog;
    QPointer<QWidget> m_page;
    QVariantMap m_inputs;
    QString m_fileId;
    QString m_path;
};
