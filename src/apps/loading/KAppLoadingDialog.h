#pragma once

#include "apps/loading/KAppLoadingWindow.h"

class KPlugin;
class QEventLoop;

// Follows the load of a plug-in, from its first progress on or modally, until that ends or the user closes
// it. Who cancels the load hears the button: the plug-in goes on by itself.
class CORVANE_EXPORT KAppLoadingDialog : public KAppLoadingWindow
{
    Q_OBJECT

public:
    KAppLoadingDialog(QWidget* parent, KPlugin* plugin, QString title, QString cancelText);
    ~KAppLoadingDialog() override;

    // Returns when the dialog is hidden; at once while it already runs.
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
