#pragma once

#include "apps/loading/KAppLoadingWindow.h"

class KPlugin;
class QEventLoop;

// Shows how a plug-in is being loaded. The dialog appears when the load first reports its progress, or
// modally with loadingExec(). It closes when the load ends. The host must handle the button that cancels the
// load; the dialog doesn't stop it.
class CORVANE_EXPORT KAppLoadingDialog : public KAppLoadingWindow
{
    Q_OBJECT

public:
    KAppLoadingDialog(QWidget* parent, KPlugin* plugin, QString title, QString cancelText);
    ~KAppLoadingDialog() override;

    // Shows the dialog modally and returns when it is hidden. Returns immediately if it is already shown
    // modally.
    void loadingExec();

public Q_SLOTS:
    void setVisible(bool isVisible) override;
    void onProgressUpdate(qint64 total, qint64 done);

protected:
    void pluginConnectSignals();

private:
    const QPointer<KPlugin> m_plugin;
    QPointer<QEventLoop> m_loop;
};
