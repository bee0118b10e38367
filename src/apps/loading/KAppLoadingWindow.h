#pragma once

#include "apps/loading/KAppLoadingWidget.h"

#include <QPointer>

class KAppObj;

// Follows the load of an app. It shows itself at once and deletes itself when the load has ended.
class CORVANE_EXPORT KAppLoadingWindow : public KAppLoadingWidget
{
    Q_OBJECT

public:
    // For those that follow something else.
    explicit KAppLoadingWindow(QWidget* parent = nullptr);
    KAppLoadingWindow(QWidget* parent, KAppObj* app);
    ~KAppLoadingWindow() override;

protected:
    void appConnectSignals();
    // The source has the signals loadSuccess(), loadFailed() and loadCanceled().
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
