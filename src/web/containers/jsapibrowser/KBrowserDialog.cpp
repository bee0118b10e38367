/*
 * Shows a browser widget in a dialog that ends together with the browser. Init() inserts the
 * browser and connects its signals. When the browser's ID arrives, OnBrowserCreate() records the
 * dialog in KBrowserWindowShadowMgr and, if there is no caption, creates the shadow, the outline
 * and the resize edges, so the caption must be set before that. The ways to close the dialog meet
 * in OnBrowserClose(), which does its work once.
 */
#include "web/containers/jsapibrowser/KBrowserDialog.h"

#include "core/KCoreApplication.h"
#include "ui/windows/NuvoOuterShadow.h"
#include "ui/windows/ShadowWindow.h"
#include "ui/windows/WindowResizing.h"
#include "web/containers/PageOutline.h"
#include "web/containers/jsapibrowser/BrowserShadow.h"
#include "web/containers/jsapibrowser/KBrowserWindowShadowMgr.h"

#include <QKeyEvent>
#include <QVBoxLayout>

namespace {

constexpr int EscapeCode = 27;

// Covers the edges of the page, where the user can resize the dialog.
class ResizeEdges : public QWidget
{
public:
    ResizeEdges(QWidget* dialog, int width)
        : QWidget(dialog)
        , m_width(width)
    {
        // Moves must arrive without a pressed button too, so that m_resizing can follow the mouse
        // before a press.
        setMouseTracking(true);
        setAttribute(Qt::WA_NoSystemBackground);
        fit();
    }

    void fit()
    {
        setGeometry(parentWidget()->rect());
        // The mask leaves a rim, and clicks inside it reach the page. With width 2, a 100 x 80
        // dialog keeps a free area of 96 x 76. The widget has to be raised to lie above the
        // browser.
        setMask(QRegion(rect()) - inner());
        raise();
    }

protected:
    bool event(QEvent* event) override
    {
        switch (event->type()) {
        case QEvent::MouseMove:
        case QEvent::MouseButtonPress:
        case QEvent::MouseButtonRelease:
            m_resizing.handleMouse(*static_cast<QMouseEvent*>(event), this, parentWidget(), inner());
            return true;
        default:
            return QWidget::event(event);
        }
    }

private:
    QRect inner() const { return rect().adjusted(m_width, m_width, -m_width, -m_width); }

    const int m_width;
    WindowResizing m_resizing;
};

} // namespace

struct KBrowserDialog::Private
{
    // Stays -1 until the browser exists. If Escape is checked before that, a default record for -1
    // is created, which release() removes.
    int browserId = -1;
    bool hasCaption = true;
    int resizeEdge = 2;
    bool isChildWindow = false;
    // The dialog lives on until its deferred deletion, so late signals from the browser must be
    // ignored.
    bool isClosed = false;
    KxJsapiBrowserWidget* browser = nullptr;
    BrowserShadow* shadow = nullptr;
    NuvoOuterShadow* shadowWindow = nullptr;
    ResizeEdges* edges = nullptr;
    PageOutline* outline = nullptr;
};

KBrowserDialog::KBrowserDialog(QWidget* parent)
    : QDialog(parent)
    , d(std::make_unique<Private>())
{
    setAttribute(Qt::WA_DontCreateNativeAncestors);
    if (const KCoreApplication* const application = corvane::application())
        connect(application, &KCoreApplication::queryQuit, this, &KBrowserDialog::OnBrowserClose);
}

KBrowserDialog::~KBrowserDialog()
{
    // This must happen while d still exists, since child widgets are deleted later, by the base
    // class. After OnBrowserClose() it finds nothing left to do.
    release();
}

void KBrowserDialog::Init(KxJsapiBrowserWidget* browser, int resizeEdge, bool isChildWindow)
{
    d->browser = browser;
    d->resizeEdge = resizeEdge;
    d->isChildWindow = isChildWindow;
    browser->registerBrowserKey({0, 0, EscapeCode});
    auto* const layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(browser);
    // These connections must exist before the browser reports its creation, because without the ID
    // the dialog would get neither a record nor a shadow.
    connect(browser, &KxJsapiBrowserWidget::browserCreated, this, &KBrowserDialog::OnBrowserCreate);
    connect(browser, &KxJsapiBrowserWidget::browserClosed, this, &KBrowserDialog::OnBrowserClose);
    connect(browser, &KxJsapiBrowserWidget::browserKeyEvent, this, &KBrowserDialog::OnBrowserKeyEvent);
    connect(browser, &KxJsapiBrowserWidget::browserPopup, this, &KBrowserDialog::OnPopUpBrowser);
    connect(this, &KBrowserDialog::moveOrResizeStarted, browser,
            &KxJsapiBrowserWidget::NotifyMoveOrResizeStarted);
}

KxJsapiBrowserWidget* KBrowserDialog::browser() const
{
    return d->browser;
}

void KBrowserDialog::SetCaption(bool on)
{
    d->hasCaption = on;
    setWindowFlag(Qt::WindowContextHelpButtonHint, false);
    setWindowFlag(Qt::FramelessWindowHint, !on);
}

// Qt hides a visible window when its flags change, so this belongs before show(), too.
void KBrowserDialog::SetMinimizeButtonEnable(bool on)
{
    setWindowFlag(Qt::WindowMinimizeButtonHint, on);
}

bool KBrowserDialog::GetMinimizeButtonEnable() const
{
    return windowFlags() & Qt::WindowMinimizeButtonHint;
}

void KBrowserDialog::SetMaximizeButtonEnable(bool on)
{
    setWindowFlag(Qt::WindowMaximizeButtonHint, on);
}

bool KBrowserDialog::GetMaximizeButtonEnable() const
{
    return windowFlags() & Qt::WindowMaximizeButtonHint;
}

BrowserShadow* KBrowserDialog::shadow() const
{
    return d->shadow;
}

void KBrowserDialog::updateShadow()
{
    if (d->shadowWindow)
        d->shadowWindow->resetGeometry();
}

void KBrowserDialog::OnBrowserCreate(int browserId)
{
    // OnPopUpBrowser() calls this itself, so a later signal with the same ID must not do the work
    // again.
    if (d->isClosed || d->browserId == browserId)
        return;
    d->browserId = browserId;
    // The page may already have a record, whose Escape setting is kept. Only the dialog is filled
    // in.
    KBrowserWindowShadowMgr::instance().dialogRecord(browserId).dialog = this;
    if (!d->hasCaption && !d->shadow)
        createShadow();
}

void KBrowserDialog::createShadow()
{
    d->shadowWindow = new NuvoOuterShadow(this, this);
    d->shadow = new BrowserShadow(d->shadowWindow);
    d->shadowWindow->setShadow(d->shadow);
    d->shadowWindow->setResizeEnabled(d->resizeEdge > 0);
    d->outline = new PageOutline(this);
    fitOutline();
    if (d->resizeEdge > 0) {
        d->edges = new ResizeEdges(this, d->resizeEdge);
        d->edges->show();
    }
}

// Without a compositing manager, a resizable window has a plain frame.
void KBrowserDialog::fitOutline()
{
    d->outline->fit(!d->hasCaption && !(d->resizeEdge > 0 && isPlainFrame()));
}

void KBrowserDialog::release()
{
    // The pointer is cleared before the deletion, so updateShadow() can't use a half-deleted
    // window. The shadow is a child of that window and goes with it.
    delete std::exchange(d->shadowWindow, nullptr);
    d->shadow = nullptr;
    KBrowserWindowShadowMgr::instance().removeDialogRecord(d->browserId);
}

void KBrowserDialog::OnBrowserClose()
{
    // accept() emits signals whose receivers could lead back here, and the browser can close after
    // the dialog. The flag makes such calls return.
    if (std::exchange(d->isClosed, true))
        return;
    release();
    accept();
    // The browser, a child of the dialog, may be emitting the signal that led here, so the dialog
    // can't be deleted at once.
    deleteLater();
}

// QDialog calls this for Escape and for the close button. As OnBrowserClose() accepts the dialog,
// its result code doesn't tell these cases apart.
void KBrowserDialog::reject()
{
    OnBrowserClose();
}

bool KBrowserDialog::isEscapeDisabled() const
{
    return KBrowserWindowShadowMgr::instance().dialogRecord(d->browserId).isEscapeDisabled;
}

void KBrowserDialog::OnBrowserKeyEvent(const JSAPIKeyEvent& event)
{
    if (event.type == 0 && event.keyCode == EscapeCode && !isEscapeDisabled())
        OnBrowserClose();
}

// Keys that the page doesn't use arrive here as well.
void KBrowserDialog::keyPressEvent(QKeyEvent* event)
{
    // Escape is swallowed if the page has disabled it. Otherwise QDialog turns it into reject().
    if (event->key() != Qt::Key_Escape || !isEscapeDisabled())
        QDialog::keyPressEvent(event);
}

void KBrowserDialog::moveEvent(QMoveEvent* event)
{
    QDialog::moveEvent(event);
    // CEF has to learn that its window moves, so that it can dismiss popups such as an open
    // selection list.
    Q_EMIT moveOrResizeStarted();
}

void KBrowserDialog::resizeEvent(QResizeEvent* event)
{
    QDialog::resizeEvent(event);
    if (d->outline)
        fitOutline();
    updateShadow(); // follows the outline
    if (d->edges)
        d->edges->fit();
}

void KBrowserDialog::OnPopUpBrowser(QWidget* browser, int browserId)
{
    auto* const popup = qobject_cast<KxJsapiBrowserWidget*>(browser);
    if (!popup || d->isClosed)
        return;
    popup->setErrorUrl(d->browser->errorUrl());
    auto* const dialog = new KBrowserDialog(isModal() || d->isChildWindow ? this : nullptr);
    dialog->Init(popup, d->resizeEdge, d->isChildWindow);
    dialog->setWindowTitle(windowTitle());
    dialog->resize(size());
    dialog->SetCaption(d->hasCaption);
    dialog->setWindowModality(windowModality());
    // The popup's browser already exists, so its ID is passed on directly. SetCaption() has to
    // come first, because this call decides whether a shadow is created.
    dialog->OnBrowserCreate(browserId);
    dialog->show();
    dialog->activateWindow();
}

#include "moc_KBrowserDialog.cpp"
