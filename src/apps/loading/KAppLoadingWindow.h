#pragma once

#include "apps/loading/KAppLoadingWidget.h"

#include <QPointer>

class KAppObj;

// A window that shows how an app is being loaded. It becomes visible immediately and deletes itself when the
// load has ended.
class CORVANE_EXPORT KAppLoadingWindow : public KAppLoadingWidget
{
    Q_OBJECT

public:
    // For subclasses that show something other than an app's load. They must call connectSignals().
    explicit KAppLoadingWindow(QWidget* parent = nullptr);
    KAppLoadingWindow(QWidget* parent, KAppObj* app);
    ~KAppLoadingWindow() override;

protected:
    void appConnectSignals();
    // Connects the window to `source`, which must have the signals loadSuccess(), loadFailed() and
    // loadCanceled().
    void connectSignals(QObject* source);

    void showEvent(QShowEvent* event) override;

protected Q_SLOTS:
    void onProgressUpdate(double part);
    virtual void onCancelBtnClicked();
    void onLoadSuccess();
    void onLoadFailed();
    void onLoadCanceled();

private:
    QPointer<KAppObj> m_app;
};
