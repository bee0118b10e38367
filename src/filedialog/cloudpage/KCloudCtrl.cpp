#include "filedialog/cloudpage/KCloudCtrl.h"

#include "filedialog/PaneDialog.h"
#include "filedialog/cloudpage/kWebviewDialog.h"
#include "ui/draw/DesignPixels.h"

#include <QMetaMethod>
#include <QVBoxLayout>

namespace {

constexpr char OpeningSlot[] = "OpenLocation(QString,QString)";
// In design pixels.
constexpr int HeadingHeight = 36;
constexpr int CornerMargin = 3;

// Connects signal and slot if both exist: pages needn't have all of them.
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
    // Without it, a dialog that starts here gives the focus to another widget before the page exists.
    setFocusPolicy(Qt::TabFocus);
    // Web pages are rectangular, and the dialog's corner is round.
    setContentsMargins(0, 0, scaled(CornerMargin), scaled(CornerMargin));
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
    for (const char* const signal :
         {"WebViewClose(int,bool)", "OnMoveWindow(int,int)", "OnLButtonDbClicked()"})
        connectByName(page, signal, this, signal);
    connectByName(page, "getOpenCloudInfo(QString,QString)", this, "OnGetOpenCloudInfo(QString,QString)");
    connectByName(page, "EncryptFile()", this, "encryptionWanted()");
    for (const char* const signal : {OpeningSlot, "SetViewIndex(int)", "SetCloudDiskViewIndex(int)",
                                     "CloseWebView()", "ResizeWebView(int,int)", "ShowHelpTip(bool,QRect)"})
        connectByName(this, signal, page, signal);
    return true;
}

void KCloudCtrl::setInputs(const QVariantMap& inputs)
{
    for (auto input = inputs.begin(); input != inputs.end(); ++input)
        m_inputs[input.key()] = input.value();
    if (m_page)
        m_page->setProperty("inputs", m_inputs);
}

void KCloudCtrl::setViewIndex(int index, bool isCloudDisk)
{
    if (isCloudDisk)
        Q_EMIT SetCloudDiskViewIndex(index);
    else
        Q_EMIT SetViewIndex(index < 0 ? index : index + 1);
}

bool KCloudCtrl::hasOwnPage() const
{
    return m_page && !qobject_cast<kWebviewDialog*>(m_page);
}

bool KCloudCtrl::opensLocations() const
{
    return m_page && m_page->metaObject()->indexOfSlot(OpeningSlot) >= 0;
}

void KCloudCtrl::openLocation(const QString& id, const QString& name)
{
    Q_EMIT OpenLocation(id, name);
}

int KCloudCtrl::filterIndex() const
{
    return m_page ? m_page->property("filterIndex").toInt() : 0;
}

void KCloudCtrl::showHelpTip(bool isShown, const QRect& place)
{
    Q_EMIT ShowHelpTip(isShown, {mapToGlobal(QPoint()), place.size()});
}

void KCloudCtrl::closeWebPage()
{
    if (m_page)
        m_page->disconnect(this);
    Q_EMIT CloseWebView();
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
    Q_EMIT ResizeWebView(contentsRect().width(), contentsRect().height());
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

void KCloudCtrl::OnMoveWindow(int x, int y)
{
    QWidget* const window = m_dialog->dialogWindow();
    if (window && !window->isMaximized())
        window->move(window->pos() + QPoint(x, y));
}

// Maximises the dialog by a double click on the page's heading. Pages report every double click.
void KCloudCtrl::OnLButtonDbClicked()
{
    QWidget* const window = m_dialog->dialogWindow();
    if (window && mapFromGlobal(QCursor::pos()).y() < scaled(HeadingHeight))
        window->setWindowState(window->windowState() ^ Qt::WindowMaximized);
}

#include "moc_KCloudCtrl.cpp"
