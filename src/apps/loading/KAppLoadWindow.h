#pragma once

#include "apps/loading/KAppLoadWidget.h"

#include <vector>

class KAppObj;

// Shows how an app is fetched and started, and lets the user send that to the background or give it up; the
// host does it. There is one for each app: a later one takes the place of an earlier one. It deletes itself
// when it closes, which it does with the end of the load.
//
//     auto* const window = new KAppLoadWindow(nullptr, app, "menu", button);
//     connect(window, &KAppLoadWindow::cancelBtnClicked, app, &KAppObj::cancelLoad);
//     window->init();
//     window->showWnd();
class CORVANE_EXPORT KAppLoadWindow : public KAppLoadWidget
{
    Q_OBJECT

public:
    // The source says where the load was started from; the window comes up over that of the reference.
    KAppLoadWindow(QWidget* parent, KAppObj* app, const QString& source, QWidget* reference);
    ~KAppLoadWindow() override;

    virtual void init();
    void showWnd();
    void showLoadFailed();
    // Without it, the window closes when the load has failed.
    void setAutoShowFailedMode(bool isOn);
    // Whether the user gave the load up.
    bool isCloseBtnClicked() const;

    // Which of the windows that are open has which number.
    static std::vector<bool> s_vecWindowPosMgr;

Q_SIGNALS:
    void cancelBtnClicked();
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
