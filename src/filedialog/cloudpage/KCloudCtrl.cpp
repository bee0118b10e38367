#include "filedialog/cloudpage/KCloudCtrl.h"

#include "filedialog/PaneDialog.h"
#include "filedialog/cloudpage/kWebviewDialog.h"

#include <QMetaMethod>
#include <QVBoxLayout>

namespace {

// Pages of programs needn't have everything.
void connectByName(QObject* sender, const char* signal, QObject* receiver, const char* slot)
{
    const int from = sender->metaObject()->indexOfSignal(QMetaObject::normalizedSignature(signal));
    const int to = receiver->metaObject()->indexOfMethod(QMetaObject::normalizedSignature(slot));
    if (from >= 0 && to >= 0)
        QObject::connect(sender, sender->metaObject()->method(from), receiver,
                         receiver->metaObject()->method(to));
}

} // namespace

KCloudCtrl::KCloudCtrl(PaneDialog* dialog, QWidget* parent)
    : QWidget(parent)
    , m_dialog(dialog)
{
    setProperty("EmbedFileDialog", true);
    auto* const layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
}

bool KCloudCtrl::connectWebView(QWidget* page)
{
    if (!page)
        return false;
    m_page = page;
    m_page->setProperty("inputs", m_inputs);
    layout()->addWidget(page);
    setFocusProxy(page);
    connectByName(page, "WebViewClose(int,bool)", this, "WebViewClose(int,bool)");
    connectByName(page, "getOpenCloudInfo(QString,QString)", this, "OnGetOpenCloudInfo(QString,QString)");
    connectByName(page, "EncryptFile()", this, "encryptionWanted()");
    for (const char* const signal :
         {"SetViewIndex(int)", "SetCloudDiskViewIndex(int)", "CloseWebView()", "ShowHelpTip(bool,QRect)"})
        connectByName(this, signal, page, signal);
    return true;
}

void KCloudCtrl::setInputs(const QVariantMap& inputs)
{
    m_inputs = inputs;
    if (m_page)
        m_page->setProperty("inputs", inputs);
}

void KCloudCtrl::setViewIndex(int index, bool isCloudDisk)
{
    if (isCloudDisk)
        Q_EMIT SetCloudDiskViewIndex(index);
    else
        Q_EMIT SetViewIndex(index < 0 ? index : index + 1);
}

void KCloudCtrl::showEvent(QShowEvent* event)
{
    if (!m_page)
        connectWebView(new kWebviewDialog(this, m_dialog->isOpenDialog()));
    QWidget::showEvent(event);
}

void KCloudCtrl::resizeEvent(QResizeEvent* event)
{
    QWidget::resizeEvent(event);
    Q_EMIT ResizeWebView(width(), height());
}

void KCloudCtrl::OnGetOpenCloudInfo(const QString& fileId, const QString& path)
{
    m_fileId = fileId;
    m_path = path;
}

void KCloudCtrl::WebViewClose(int code, bool)
{
    const bool isChosen = code == 1;
    if (isChosen)
        Q_EMIT fileChosen(m_fileId, m_path);
    m_dialog->finishDialog(isChosen);
}

#include "moc_KCloudCtrl.cpp"
