/*
 * Shows a frameless bar with a text, a turning ring and a close button, which stays on top of
 * other windows. It switches between two looks: the default one with the ring, and the failure one
 * without it. A failure goes through a single-shot timer, and going back to the default look stops
 * that timer. Closing hides the bar, resets it and then emits closeTips.
 */
#include "ui/composite/loading/KLoadingTipsLiteUI.h"

#include "ui/composite/KRoundFlatButton.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/controls/NuvoProgressRing.h"
#include "ui/draw/DesignPixels.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/theme/VuviZiRes.h"

#include <QHBoxLayout>
#include <QTimer>

class KLoadingTipsLiteUI::Private
{
public:
    NuvoLabel* text = nullptr;
    NuvoProgressRing* ring = nullptr;
    QTimer failure;
};

KLoadingTipsLiteUI::KLoadingTipsLiteUI(QWidget* parent)
    : NuvoDialog(parent, Qt::Dialog | Qt::FramelessWindowHint | Qt::WindowStaysOnTopHint)
    , d(std::make_unique<Private>())
{
    // Comes before initUIWidget, which already calls tr for its texts.
    VuviZiRes::ensureTranslator();
    applyThemeClass(QStringLiteral("KLoadingTipsLiteUI"));
    setDefaultCloseBtnVisible(false);
    d->failure.setSingleShot(true);
    d->failure.setInterval(1000);
    connect(&d->failure, &QTimer::timeout, this, &KLoadingTipsLiteUI::onSetDefaultTextForFailed);
    initUIWidget();
}

KLoadingTipsLiteUI::~KLoadingTipsLiteUI() = default;

void KLoadingTipsLiteUI::initUIWidget()
{
    d->text = new NuvoLabel(this);
    d->text->applyThemeClass(componentThemeClassOfObject(this, QStringLiteral("Text")));
    d->ring = new NuvoProgressRing(this, true);
    d->ring->applyThemeClass(componentThemeClassOfObject(this, QStringLiteral("Ring")));
    d->ring->setRadius(scaled(8));
    d->ring->setBorderWidth(scaled(2));
    d->ring->setWaitingTailStyle(true);
    d->ring->setFixedSize(scaled(16), scaled(16));
    auto* const close = new KRoundFlatButton(this);
    close->setFixedSize(scaled(24), scaled(24));
    close->setIconSize(QSize(scaled(16), scaled(16)));
    close->setIcon(KDrawHelper::bindIconStyleColor(KDrawHelper::loadIcon("dialogbox_close_s_16"),
                                                   QStringLiteral("KLoadingTipsLiteUI_IconColor")));
    close->setRadius(scaled(4), scaled(4));
    close->setBackgroundColor(KRoundFlatButton::Hovered, QColor(128, 128, 128, 96));
    close->setAccessibleName(tr("Close"));
    connect(close, &KRoundFlatButton::clicked, this, &KLoadingTipsLiteUI::onCloseBtnClicked);

    auto* const layout = new QHBoxLayout(this);
    layout->setContentsMargins(shadowMargins() + Scaling::dpiScaledMargins(3, 3, 3, 3));
    layout->setSpacing(scaled(6));
    // The bar takes the size of its content, so it changes with the length of the text and shrinks
    // when the ring is hidden.
    layout->setSizeConstraint(QLayout::SetFixedSize);
    layout->addSpacing(scaled(9));
    layout->addWidget(d->text, 1);
    layout->addWidget(d->ring);
    layout->addWidget(close);
    setDefaultText();
}

void KLoadingTipsLiteUI::setTipsText(const QString& text)
{
    d->text->setText(text);
    // The frameless bar has no title bar, but the system can use the window title elsewhere, such
    // as in a task list.
    setWindowTitle(text);
}

void KLoadingTipsLiteUI::setDefaultText()
{
    // Otherwise a failure reported less than a second ago would still replace the loading text.
    d->failure.stop();
    d->ring->show();
    setTipsText(tr("Loading the Salvora.Please wait..."));
}

void KLoadingTipsLiteUI::onDownloadFailed()
{
    // Another report during the wait starts the second again. setDefaultText within that time
    // cancels the message.
    d->failure.start();
}

void KLoadingTipsLiteUI::onSetDefaultTextForFailed()
{
    d->ring->hide();
    setTipsText(tr("Network Error,Load Failed!"));
}

void KLoadingTipsLiteUI::onCloseBtnClicked()
{
    hide();
    // Resets the bar after hiding it, so the user doesn't see the change, and the next show starts
    // with the ring and without a pending failure.
    setDefaultText();
    Q_EMIT closeTips();
}

#include "moc_KLoadingTipsLiteUI.cpp"
