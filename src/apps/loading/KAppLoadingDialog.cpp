#include "apps/loading/KAppLoadingDialog.h"

#include "plugins/instance/KPlugin.h"

#include <QEventLoop>

KAppLoadingDialog::KAppLoadingDialog(QWidget* parent, KPlugin* plugin, QString title, QString cancelText)
    : KAppLoadingWindow(parent)
    , m_plugin(plugin)
{
    setAttribute(Qt::WA_DeleteOnClose);
    setTitleText(title);
    setCancelText(cancelText);
    initUI();
    pluginConnectSignals();
}

KAppLoadingDialog::~KAppLoadingDialog()
{
    if (m_loop)
        m_loop->quit();
}

void KAppLoadingDialog::pluginConnectSignals()
{
    if (m_plugin)
        connect(m_plugin, &KPlugin::loadProgress, this, &KAppLoadingDialog::onProgressUpdate);
    connectSignals(m_plugin);
}

void KAppLoadingDialog::onProgressUpdate(qint64 total, qint64 done)
{
    KAppLoadingWindow::onProgressUpdate(total > 0 ? double(done) / total : 0);
}

void KAppLoadingDialog::loadingExec()
{
    if (m_loop)
        return;
    const bool wasModal = testAttribute(Qt::WA_ShowModal);
    setAttribute(Qt::WA_ShowModal);
    show();
    const QPointer<KAppLoadingDialog> guard(this);
    QEventLoop loop;
    m_loop = &loop;
    loop.exec(QEventLoop::DialogExec);
    if (guard)
        setAttribute(Qt::WA_ShowModal, wasModal);
}

void KAppLoadingDialog::setVisible(bool isVisible)
{
    KAppLoadingWindow::setVisible(isVisible);
    if (!isVisible && m_loop)
        m_loop->exit();
}

#include "moc_KAppLoadingDialog.cpp"
