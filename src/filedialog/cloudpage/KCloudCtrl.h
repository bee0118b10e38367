#pragma once

#include "platform/Export.h"

#include <QPointer>
#include <QVariantMap>
#include <QWidget>

class PaneDialog;

// The place of the cloud in the file dialog: it shows a page, the program's own or the suite's, and tells
// what is chosen there. The suite's page starts when it is seen first.
class CORVANE_EXPORT KCloudCtrl : public QWidget
{
    Q_OBJECT

public:
    explicit KCloudCtrl(PaneDialog* dialog, QWidget* parent = nullptr);

    // Takes the page in. False for null.
    bool connectWebView(QWidget* page);
    // What pages want to know of the dialog: "saveFileName", "Filters", "FilterIndex", "AppName".
    void setInputs(const QVariantMap& inputs);
    // Which of its views the page shows; -2 gives it the keyboard.
    void setViewIndex(int index, bool isCloudDisk);
    // Returns whether the program has brought the page.
    bool hasOwnPage() const;
    // Returns whether the page has the slot OpenLocation(QString,QString), which takes the ID and the name of
    // a place of the cloud.
    bool opensLocations() const;
    void openLocation(const QString& id, const QString& name);
    // A tip of the page over its upper left corner, as large as the place.
    void showHelpTip(bool isShown, const QRect& place);
    // The dialog is closed: the page hears of it, and what it says counts no more.
    void closeWebPage();

Q_SIGNALS:
    // The id is empty for a place to save at.
    void fileChosen(const QString& fileId, const QString& path);
    // From a button of the page.
    void encryptionWanted();
    // For the page, by these names.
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
    // Pages have signals of these arguments.
    void WebViewClose(int code, bool flag);
    void OnGetOpenCloudInfo(const QString& fileId, const QString& path);
    // Those with a heading of their own have the dialog moved and maximised by it.
    void OnMoveWindow(int x, int y);
    void OnLButtonDbClicked();

private:
    PaneDialog* const m_dialog;
    QPointer<QWidget> m_page;
    QVariantMap m_inputs;
    QString m_fileId;
    QString m_path;
};
