#include "ui/composite/NuvoCustomerServiceDlg.h"

#include "ui/composite/KAfterSalesArrowWidget.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoCloseButton.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"
#include "ui/skin/KSkinUIControlMgr.h"
#include "ui/theme/VuviZiRes.h"

#include <QKeyEvent>
#include <QVBoxLayout>

using namespace KDrawHelper;

class NuvoCustomerServiceDlg::Private
{
public:
    NuvoLabel* title = nullptr;
    NuvoLabel* content = nullptr;
    QString prefix;
    QString linkText;
    QString suffix;
    NuvoCloseButton* close = nullptr;
    KAfterSalesArrowWidget* tip = nullptr;
    NuvoButton* ok = nullptr;
    NuvoButton* cancel = nullptr;
    bool isOkDefault = true;
    bool isMovable = true;
};

NuvoCustomerServiceDlg::NuvoCustomerServiceDlg(QWidget* parent, bool okIsDefault)
    : NuvoDialog(parent, Qt::Dialog | Qt::FramelessWindowHint)
    , d(std::make_unique<Private>())
{
    VuviZiRes::ensureTranslator();
    d->isOkDefault = okIsDefault;
    applyThemeClass(QStringLiteral("NuvoCustomerServiceDlg"));
    setModal(true);

    d->title = new NuvoLabel(this);
    d->title->applyThemeClass(componentThemeClassOfObject(this, QStringLiteral("Title")));
    d->title->setWordWrap(true);
    d->title->hide();
    addChildToDragArea(d->title);
    d->content = new NuvoLabel(this);
    d->content->applyThemeClass(componentThemeClassOfObject(this, QStringLiteral("Content")));
    d->content->setWordWrap(true);
    d->content->setAlignment(Qt::AlignLeft | Qt::AlignTop);
    d->content->installEventFilter(this);
    d->content->getThemeSupports()->setFocusFrameEnabled(true);
    getThemeSupports()->setRefreshOnSkinChange(true);
    connect(getThemeSupports(), &NuvoThemeSupports::themePropertiesRefresh, this,
            &NuvoCustomerServiceDlg::showContent);
    connect(d->content, &NuvoLabel::linkHovered, this, &NuvoCustomerServiceDlg::onLinkShowTip);

    const auto createButton = [this](const QString& text, bool isDefault) {
        auto* const button = new NuvoButton(text, this, NuvoThemeSupports::ST_Custom);
        button->applyThemeClass(getThemeClassName() + (isDefault ? "Button_Default" : "Button_Normal"));
        button->setMinimumSize(scaled(96), scaled(32));
        return button;
    };
    d->ok = createButton(tr("Ok"), okIsDefault);
    d->ok->setProperty("qtspyName", "customer_sercive_dlg_btn_ok");
    d->cancel = createButton(tr("Cancel"), !okIsDefault);
    d->cancel->setProperty("qtspyName", "customer_sercive_dlg_btn_cancle");
    connect(d->ok, &NuvoButton::clicked, this, &NuvoCustomerServiceDlg::onOkButtonClicked);
    connect(d->cancel, &NuvoButton::clicked, this, &NuvoCustomerServiceDlg::onCancelButtonClicked);

    auto* const buttons = new QHBoxLayout;
    buttons->setSpacing(scaled(16));
    buttons->addStretch();
    buttons->addWidget(d->ok);
    buttons->addWidget(d->cancel);
    auto* const layout = new QVBoxLayout(this);
    layout->setContentsMargins(shadowMargins() + Scaling::dpiScaledMargins(32, 16, 32, 32));
    layout->setSpacing(0);
    layout->addWidget(d->title);
    layout->addSpacing(scaled(12));
    layout->addWidget(d->content, 1);
    layout->addLayout(buttons);
    setFrameSize(QSize(scaledForText(420), scaledForText(200)), true);
    ensureDisplayInit();
    d->close = findChild<NuvoCloseButton*>();
    d->close->setProperty("qtspyName", "customer_sercive_dlg_btn_close");
    d->close->installEventFilter(this);
    (okIsDefault ? d->ok : d->cancel)->setFocus();
}

NuvoCustomerServiceDlg::~NuvoCustomerServiceDlg() = default;

void NuvoCustomerServiceDlg::setTitle(const QString& title)
{
    setWindowTitle(title);
    d->title->setText(title);
    d->title->setVisible(!title.isEmpty());
}

void NuvoCustomerServiceDlg::setContentDetails(const QString& prefix, const QString& linkText,
                                               const QString& suffix)
{
    d->prefix = prefix;
    d->linkText = linkText;
    d->suffix = suffix;
    d->content->setFocusPolicy(linkText.isEmpty() ? Qt::NoFocus : Qt::TabFocus);
    showContent();
    d->content->setVisible(!d->content->text().isEmpty());
}

// Updates the text, which contains the link's colour.
void NuvoCustomerServiceDlg::showContent()
{
    QString text = d->prefix;
    if (!d->linkText.isEmpty()) {
        const QColor color = getColorFromTheme(getThemeClassName(), QStringLiteral("text-link"),
                                               palette().color(QPalette::Link));
        text += QString("<a href='service' style='text-decoration:none; color:%1;'>%2</a>")
                    .arg(color.name(), d->linkText);
    }
    d->content->setText(text + d->suffix);
    setAccessibleDescription(d->prefix + d->linkText + d->suffix);
}

void NuvoCustomerServiceDlg::setOkButtonText(const QString& text)
{
    d->ok->setText(text);
    d->ok->setVisible(!text.isEmpty());
}

void NuvoCustomerServiceDlg::setCancelButtonText(const QString& text)
{
    d->cancel->setText(text);
    d->cancel->setVisible(!text.isEmpty());
}

void NuvoCustomerServiceDlg::setOnlyOkButton(bool onlyOk)
{
    d->cancel->setVisible(!onlyOk);
}

void NuvoCustomerServiceDlg::setTitleHitTest(bool enabled)
{
    d->isMovable = enabled;
}

bool NuvoCustomerServiceDlg::isDragPosition(const QPoint& position) const
{
    return d->isMovable && position.y() <= d->title->geometry().bottom() + scaled(10) &&
           NuvoDialog::isDragPosition(position);
}

void NuvoCustomerServiceDlg::onOkButtonClicked()
{
    accept();
}

void NuvoCustomerServiceDlg::onCancelButtonClicked()
{
    reject();
}

void NuvoCustomerServiceDlg::keyPressEvent(QKeyEvent* event)
{
    if (event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter)
        done(d->isOkDefault ? Accepted : Rejected);
    else
        NuvoDialog::keyPressEvent(event);
}

// Contact data.

void NuvoCustomerServiceDlg::onLinkShowTip(const QString& link)
{
    if (!link.isEmpty())
        showTip(QCursor::pos());
    else if (d->tip)
        d->tip->hide();
}

void NuvoCustomerServiceDlg::showTip(const QPoint& arrow)
{
    if (!d->tip) {
        d->tip = new KAfterSalesArrowWidget(this);
        // Otherwise, the bubble's transparent edge would take the mouse from the link, or the invisible frame
        // that some window managers add would.
        d->tip->setWindowFlag(Qt::WindowTransparentForInput);
        d->tip->setWindowFlag(Qt::BypassWindowManagerHint);
    }
    if (d->tip->isEmpty())
        return;
    d->content->setAccessibleDescription(d->tip->accessibleName());
    d->tip->move(arrow - QPoint(d->tip->getStartOffset() + d->tip->getBlurRadius(), 0));
    d->tip->show();
}

// Return belongs to the link or close button that has the focus, not to the default button.
bool NuvoCustomerServiceDlg::eventFilter(QObject* watched, QEvent* event)
{
    const int key = event->type() == QEvent::KeyPress ? static_cast<QKeyEvent*>(event)->key() : 0;
    const bool isReturn = key == Qt::Key_Return || key == Qt::Key_Enter;
    if (watched == d->close && isReturn) {
        d->close->click();
        return true;
    }
    if (watched == d->content) {
        if (event->type() == QEvent::Leave || event->type() == QEvent::FocusOut)
            onLinkShowTip(QString());
        else if (isReturn || (event->type() == QEvent::FocusIn &&
                              isFocusShownAfter(static_cast<QFocusEvent*>(event)->reason())))
            showTip(d->content->mapToGlobal(QPoint(0, d->content->heightForWidth(d->content->width()))));
        if (isReturn)
            return true;
    }
    return NuvoDialog::eventFilter(watched, event);
}

#include "moc_NuvoCustomerServiceDlg.cpp"
