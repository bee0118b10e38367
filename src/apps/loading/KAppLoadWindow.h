#pragma once

#include "apps/loading/KAppLoadWidget.h"

#include <vector>

class KAppObj;

// A window that shows how an app is being downloaded and started. The user can hide the window or cancel the
// load; the host must handle the signals for both. There is one window for each app: a new one replaces the
// previous one. Closes when the load ends, and deletes itself when closed.
//
//     auto* const window = new KAppLoadWindow(nullptr, app, "menu", button);
//     connect(window, &KAppLoadWindow::cancelBtnClicked, app, &KAppObj::cancelLoad);
//     window->init();
//     window->showWnd();
class CORVANE_EXPORT KAppLoadWindow : public KAppLoadWidget
{
    Q_OBJECT

public:
    // `source` says where the load was started, for reports. The window is shown over the window that
    // contains `reference`.
    KAppLoadWindow(QWidget* parent, KAppObj* app, const QString& source, QWidget* reference);
    ~KAppLoadWindow() override;

    // Sets the texts and connects the window to the app. Call before showWnd().
    virtual void init();
    void showWnd();
    // Shows that the load has failed: in this window if it is visible, or else in a small separate one.
    void showLoadFailed();
    // Sets whether the window stays open and shows a message if the load fails. By default it closes.
    void setAutoShowFailedMode(bool isOn);
    // Returns whether the user has cancelled the load.
    bool isCloseBtnClicked() const;

    // Element i is whether the window with the number i is open. The number determines the window's position.
    static std::vector<bool> s_vecWindowPosMgr;

Q_SIGNALS:
    // Emitted when the user has confirmed that the load should be cancelled.
    void cancelBtnClicked();
    // Emitted when the user continues the load in the background. The window is hidden then.
    void backwardBtnClicked();

protected:
    virtual void connectSignals();
    virtual void initFailedInfo();
    virtual void showPopupFailedWindow();

    void showEvent(QShowEvent* event) override;

protected Q_SLOTS:
    void onProgressUpdate(double part);
    void onLoadSuccess();
    void onLoadFailed();
    void onLoadCanceled();
    void onCloseBtnClicked();
    void onBottomBtnClicked();
    void onMinBtnClicked();
    void onDownlaoded();

private:
    QString appName() const;
    QString getLoadMode() const;
    void postActionInfo(const QString& action);
    void postResultInfo(const QString& result);
    void postInfo(const QString& event, QHash<QString, QString> values);
    void closeLater();

    struct Private;
    const std::unique_ptr<Private> d;
};
