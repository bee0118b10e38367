#include "apps/loading/KAppLoadWidget.h"

#include "apps/loading/AppPanelButton.h"
#include "apps/loading/KAppLoadingProgressBar.h"
#include "platform/krt/i18n.h"
#include "platform/krt/kcmc.h"
#include "ui/controls/NuvoCloseButton.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QHBoxLayout>

namespace {

const QString UsualClass = QStringLiteral("KAppLoadWidget");
constexpr int BarHeight = 10;
constexpr int BarRadius = 4;

// Returns whether the layout leaves room for longer texts than the Chinese ones that it was designed for.
bool hasRoomForEveryLanguage()
{
    return krt::kcmc::boolValue("AppLoadWidget", "adjustLayout");
}

QPixmap iconPixmap(const QString& name, int size, const QWidget* widget)
{
    return KDrawHelper::loadIcon(name, widget).pixmap(scaled(size), scaled(size));
}

} // namespace

struct KAppLoadWidget::Private
{
    QVBoxLayout* layout = nullptr;
    QVBoxLayout* titles = nullptr;
    QLabel* errorIcon = nullptr;
    NuvoLabel* title = nullptr;
    NuvoLabel* subTitle = nullptr;
    NuvoLabel* content = nullptr;
    QWidget* progressArea = nullptr;
    KAppLoadingProgressBar* progress = nullptr;
    NuvoButton* minimise = nullptr;
    NuvoButton* close = nullptr;
    AppPanelButton* button = nullptr;
    QLabel* extraIcon = nullptr;
    NuvoLabel* extraText = nullptr;
    bool hidesSubTitleWhenFailed = true;
    bool hasFailed = false;
};

KAppLoadWidget::KAppLoadWidget(QWidget* parent)
    : AppPanel(parent, UsualClass)
    , d(std::make_unique<Private>())
{}

KAppLoadWidget::~KAppLoadWidget() = default;

void KAppLoadWidget::initUI()
{
    becomeWindow(Qt::Dialog | Qt::WindowMinimizeButtonHint);
    d->titles = new QVBoxLayout;
    d->titles->setSpacing(0);
    d->titles->addLayout(titleRow());
    d->content = addLabel("label");
    d->layout = new QVBoxLayout(this);
    d->layout->setContentsMargins(Scaling::dpiScaledMargins(24, 18, 24, 24));
    d->layout->setSpacing(0);
    d->layout->addLayout(d->titles);
    d->layout->addSpacing(scaled(12));
    d->layout->addWidget(progressArea());
    d->layout->addWidget(d->content);
    d->layout->addStretch();
    d->layout->addLayout(bottomRow());
    setMinimumSize(scaled(420), scaled(180));
}

QLayout* KAppLoadWidget::titleRow()
{
    d->errorIcon = new QLabel(this);
    d->errorIcon->setPixmap(iconPixmap("reminder_surface_error_l", 24, this));
    d->errorIcon->hide();
    d->title = addLabel("title");
    d->title->setMinimumHeight(scaledForText(28));
    d->minimise = new NuvoButton(this, NuvoThemeSupports::ST_Small);
    d->minimise->applyThemeClass("NuvoCloseButton");
    d->minimise->setIcon(KDrawHelper::loadIcon("frame_title_minimize", d->minimise));
    d->minimise->setAccessibleName(tr("Minimize"));
    d->close = new NuvoCloseButton(this);
    for (NuvoButton* const button : {d->minimise, d->close}) {
        button->setFixedSize(scaled(24), scaled(24));
        button->setFocusPolicy(Qt::NoFocus);
    }

    auto* const row = new QHBoxLayout;
    row->setSpacing(scaled(12));
    row->addWidget(d->errorIcon);
    row->addWidget(d->title, 1);
    row->addWidget(d->minimise);
    row->addWidget(d->close);
    return row;
}

QWidget* KAppLoadWidget::progressArea()
{
    d->progressArea = new QWidget(this);
    d->progress = new KAppLoadingProgressBar(d->progressArea);
    d->progress->setFixedHeight(scaled(BarHeight));
    d->progress->setRadius(scaled(BarRadius), scaled(BarRadius));
    auto* const layout = new QVBoxLayout(d->progressArea);
    layout->setContentsMargins(0, scaled(18), 0, scaled(8));
    layout->addWidget(d->progress);
    return d->progressArea;
}

QLayout* KAppLoadWidget::bottomRow()
{
    d->extraIcon = new QLabel(this);
    d->extraText = addLabel("label");
    d->button = new AppPanelButton(themeClass(), this);
    auto* const row = new QHBoxLayout;
    row->setSpacing(scaled(6));
    row->addWidget(d->extraIcon);
    row->addWidget(d->extraText);
    row->addStretch();
    row->addWidget(d->button);
    return row;
}

void KAppLoadWidget::setTitleText(const QString& text)
{
    if (!d->title)
        return;
    d->title->setText(text);
    adjustSize();
}

void KAppLoadWidget::setSubTitleText(const QString& text)
{
    if (!d->subTitle && d->titles) {
        d->subTitle = addLabel("subTitle");
        d->titles->addWidget(d->subTitle);
        d->subTitle->show();
    }
    if (!d->subTitle)
        return;
    d->subTitle->setText(text);
    adjustSize();
}

void KAppLoadWidget::setContentText(const QString& text)
{
    if (!d->content)
        return;
    d->content->setText(text);
    if (hasRoomForEveryLanguage())
        wrapIfTooWide(d->content);
    d->content->show();
}

void KAppLoadWidget::wrapIfTooWide(NuvoLabel* label) const
{
    const QMargins margins = d->layout->contentsMargins();
    if (margins.left() + label->sizeHint().width() + margins.right() > width())
        label->setWordWrap(true);
}

QString KAppLoadWidget::contentText() const
{
    return d->content ? d->content->text() : QString();
}

void KAppLoadWidget::setContentVisible(bool isVisible)
{
    if (d->content)
        d->content->setVisible(isVisible);
}

void KAppLoadWidget::setBtnText(const QString& text)
{
    if (!d->button)
        return;
    d->button->setText(text);
    if (hasRoomForEveryLanguage() || !krt::i18n::language().startsWith("zh"))
        d->button->fitText();
}

void KAppLoadWidget::setExtendContent(const QIcon& icon, const QString& text)
{
    if (icon.isNull() || text.isEmpty() || !d->extraIcon)
        return;
    d->extraIcon->setPixmap(icon.pixmap(scaled(16), scaled(16)));
    d->extraText->setText(text);
}

void KAppLoadWidget::setHideSubTileWhenFail(bool isHidden)
{
    d->hidesSubTitleWhenFailed = isHidden;
}

void KAppLoadWidget::setProgressValue(double percent)
{
    if (d->progress)
        d->progress->setValue(int(percent));
}

void KAppLoadWidget::setCustomStyle(const QString& themeClass)
{
    if (themeClass.isEmpty())
        return;
    setThemeClass(themeClass);
    setMinimumSize(scaled(400), scaled(163));
    setFixedHeight(scaledForText(163));
    if (d->title)
        setRole(d->title, d->hasFailed ? "title-failed" : "title", themeClass);
    if (d->subTitle) {
        setRole(d->subTitle, "subTitle", themeClass);
        adjustSize();
        wrapIfTooWide(d->subTitle);
    }
    if (d->button)
        d->button->setThemeClass(themeClass);
    if (d->progress)
        d->progress->setProperty("themeClassName", themeClass);
}

bool KAppLoadWidget::event(QEvent* event)
{
    // Texts that are set or shown later can need more height, even if the host has fixed it.
    if (event->type() == QEvent::LayoutRequest && d->layout) {
        const int needed =
            qMax(d->layout->totalMinimumSize().height(), d->layout->totalHeightForWidth(width()));
        setMaximumHeight(qMax(maximumHeight(), needed));
        setMinimumHeight(qMax(minimumHeight(), needed));
    }
    return AppPanel::event(event);
}

void KAppLoadWidget::updateToFailedMode()
{
    d->hasFailed = true;
    d->progressArea->hide();
    d->errorIcon->show();
    setRole(d->title, "title-failed", themeClass());
    if (d->hidesSubTitleWhenFailed && d->subTitle)
        d->subTitle->hide();
    d->title->setWordWrap(true);
    wrapIfTooWide(d->content);
}

NuvoLabel* KAppLoadWidget::contentLabel() const
{
    return d->content;
}

QAbstractButton* KAppLoadWidget::minimiseButton() const
{
    return d->minimise;
}

QAbstractButton* KAppLoadWidget::closeButton() const
{
    return d->close;
}

QAbstractButton* KAppLoadWidget::bottomButton() const
{
    return d->button;
}

#include "moc_KAppLoadWidget.cpp"
