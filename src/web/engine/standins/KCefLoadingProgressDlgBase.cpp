#include "web/engine/standins/KCefLoadingProgressDlgBase.h"

#include "core/UsageEvents.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/ksafe.h"
#include "ui/controls/CloseButton.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/theme/NuvoSkin.h"
#include "ui/theme/VuviZiRes.h"
#include "web/engine/standins/CefLoadingRoundProgressBar.h"

#include <QDesktopServices>
#include <QLabel>
#include <QPainter>
#include <QPushButton>
#include <QStackedWidget>
#include <QUrl>
#include <QVBoxLayout>
#include <QVector>

namespace {

void setTextColor(QWidget* widget, const QColor& color)
{
    QPalette palette = widget->palette();
    palette.setColor(QPalette::WindowText, color);
    widget->setPalette(palette);
}

QVBoxLayout* columnOf(QWidget* widget)
{
    auto* const layout = new QVBoxLayout(widget);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(0);
    return layout;
}

// Returns the skin's colour, or usual if there is none.
QColor skinColor(const char* name, const QColor& usual)
{
    return KDrawHelper::getColorFromTheme("CommonThemePalette", name, usual);
}

QString buttonStyle(bool isAdjusted)
{
    const QString padding = isAdjusted ? QString("padding: %1px;").arg(scaled(5)) : QString();
    const QString style("QPushButton {border-radius:%1px;color:%2;background-color:%3;%4}"
                        "QPushButton:hover {background-color:%5;}"
                        "QPushButton:pressed {background-color:%6;}"
                        "QPushButton:disabled {background-color:%7;}"
                        "QPushButton:focus {border:%8px solid %9;}");
    return style.arg(QString::number(scaled(4)), skinColor("on-accent", Qt::white).name(),
                     skinColor("accent", {65, 127, 249}).name(), padding,
                     skinColor("accent-hover", {103, 152, 250}).name(),
                     skinColor("accent-down", {52, 101, 199}).name(),
                     skinColor("line", {214, 214, 214}).name(), QString::number(scaled(2)),
                     skinColor("zq-color-public-hover", Qt::black).name());
}

} // namespace

struct KCefLoadingProgressDlgBase::Private
{
    QFont font(double points) const
    {
        QFont sized = baseFont;
        sized.setPointSizeF(Scaling::uiFontScaled(points));
        return sized;
    }
    QLabel* addSoftLabel(const QString& text)
    {
        auto* const label = new QLabel(text);
        label->setFont(font(10));
        softLabels.append(label);
        return label;
    }
    void applyColors() const
    {
        const QColor text = KDrawHelper::getColorFromTheme("common", "text", "#333333");
        const bool isFailed = pages->currentIndex() == 1;
        setTextColor(gauge, text);
        setTextColor(title, isFailed ? skinColor("danger", "#EB5E5E") : text);
        const QColor arc =
            isFailed ? skinColor("danger", {229, 80, 89}) : skinColor("accent-mark", {65, 127, 249});
        gauge->setColors({arc.red(), arc.green(), arc.blue(), 51}, arc);
        reloadButton->setStyleSheet(buttonStyle(isAdjusted));
        for (QLabel* const label : softLabels)
            setTextColor(label, KDrawHelper::getColorFromTheme("common", "text-soft", "#666666"));
    }

    const bool isAdjusted = krt::kcmc::boolValue("CefLoadingProgressDlg", "adjustLayout");
    QFont baseFont;
    QWidget* topBar = nullptr;
    QLabel* title = nullptr;
    CefLoadingRoundProgressBar* gauge = nullptr;
    CloseButton* closeButton = nullptr;
    QStackedWidget* pages = nullptr;
    QPushButton* reloadButton = nullptr;
    QVector<QLabel*> softLabels;
};

KCefLoadingProgressDlgBase::KCefLoadingProgressDlgBase(QWidget* parent)
    : QWidget(parent)
    , d(std::make_unique<Private>())
{
    VuviZiRes::ensureRes();
    if (!d->isAdjusted)
        d->baseFont.setFamily("SimHei");
    initLoadingUi();
    setFailed(false);
    connect(d->reloadButton, &QPushButton::clicked, this, &KCefLoadingProgressDlgBase::reloadBtnClicked);
    connect(d->closeButton, &CloseButton::clicked, this, &KCefLoadingProgressDlgBase::closeBtnClicked);
    if (const NuvoSkin* const skin = KDrawHelper::currentSkin())
        connect(skin, &NuvoSkin::skinChanged, this, [this] { d->applyColors(); });
}

KCefLoadingProgressDlgBase::~KCefLoadingProgressDlgBase() = default;

void KCefLoadingProgressDlgBase::initLoadingUi()
{
    auto* const card = columnOf(this);
    if (d->isAdjusted)
        card->setContentsMargins(scaled(8), 0, scaled(8), 0);

    d->topBar = new QWidget;
    d->topBar->setMinimumHeight(scaled(36));
    auto* const top = new QHBoxLayout(d->topBar);
    top->setContentsMargins(0, scaled(8), scaled(8), 0);
    d->closeButton = new CloseButton;
    d->closeButton->setFixedSize(scaled(24), scaled(24));
    top->addWidget(d->closeButton, 1, Qt::AlignRight);
    card->addWidget(d->topBar);

    auto* const body = new QWidget;
    body->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    auto* const column = columnOf(body);
    card->addWidget(body);

    d->title = new QLabel;
    d->title->setFont(d->font(16.5));
    d->title->setMinimumHeight(qMax(scaled(28), d->title->fontMetrics().height()));
    d->title->setAlignment(Qt::AlignHCenter | Qt::AlignTop);
    if (d->isAdjusted) {
        d->title->setMinimumWidth(scaled(390));
        d->title->setWordWrap(true);
    }
    column->addWidget(d->title, 0, Qt::AlignTop);
    column->addSpacing(scaled(34));

    d->gauge = new CefLoadingRoundProgressBar;
    d->gauge->setFont(d->font(30));
    d->gauge->setMinimumSize(scaledForText(165), scaledForText(165));
    d->gauge->setLineWidth(scaled(4));
    d->gauge->setAngles(-140, -260);
    column->addWidget(d->gauge, 0, Qt::AlignTop);

    d->pages = new QStackedWidget;
    d->pages->addWidget(createLoadingPage());
    d->pages->addWidget(createFailurePage());
    column->addWidget(d->pages);
    column->addSpacing(scaled(36));
}

QWidget* KCefLoadingProgressDlgBase::createLoadingPage()
{
    auto* const page = new QWidget;
    auto* const column = columnOf(page);
    column->setContentsMargins(0, scaled(36), 0, scaled(20));
    for (const QString& line :
         {tr("This feature requires core support library,"),
          tr("Please wait a few minutes for us to complete the loading of the core support library.")}) {
        QLabel* const label = d->addSoftLabel(line);
        label->setAlignment(Qt::AlignCenter);
        label->setWordWrap(true); // the second line is wider than the dialog
        label->setMinimumHeight(scaled(20));
        column->addWidget(label);
    }
    return page;
}

QWidget* KCefLoadingProgressDlgBase::createFailurePage()
{
    auto* const page = new QWidget;
    auto* const column = columnOf(page);
    QLabel* message = nullptr;
    if (d->isAdjusted) {
        message = d->addSoftLabel(
            tr("Sorry, a fatal error has occurred. Try reloading the page. If this page still fails to load, "
               "please <a href=\"%1\">download</a> the latest version to help you quickly go back to work. "
               "We're working hard to fix VEK Divive for you as soon as possible.")
                .arg(krt::kcmc::value("VEKDiviveInst", "installUrl").toHtmlEscaped()));
        connect(message, &QLabel::linkActivated, this, &KCefLoadingProgressDlgBase::onLinkActivated);
    } else {
        message = d->addSoftLabel(tr("Error occurred on core support library download, it is recommended to "
                                     "detect the network after reloading"));
        message->setAlignment(Qt::AlignCenter);
    }
    message->setWordWrap(true);
    column->addWidget(message, 1);
    column->addSpacing(scaled(24));

    d->reloadButton = new QPushButton(tr("Reload"));
    d->reloadButton->setFont(d->font(10.5));
    if (d->isAdjusted)
        d->reloadButton->setMinimumSize(scaled(100), scaled(32));
    else
        d->reloadButton->setFixedSize(scaledForText(100), scaledForText(32));
    column->addWidget(d->reloadButton, 0, Qt::AlignHCenter);
    return page;
}

void KCefLoadingProgressDlgBase::setFailed(bool isFailed)
{
    d->title->setText(isFailed ? tr("Core support library failed to load")
                               : tr("Loading core support library......"));
    d->pages->setCurrentIndex(isFailed ? 1 : 0);
    d->applyColors();
    update();
}

void KCefLoadingProgressDlgBase::setCloseButtonVisible(bool isVisible)
{
    d->closeButton->setVisible(isVisible);
}

QString KCefLoadingProgressDlgBase::title() const
{
    return d->title->text();
}

void KCefLoadingProgressDlgBase::setMaximum(int maximum)
{
    d->gauge->setMaximum(maximum);
}

int KCefLoadingProgressDlgBase::loadProgress() const
{
    return d->gauge->value();
}

void KCefLoadingProgressDlgBase::setLoadProgress(int progress)
{
    d->gauge->setValue(progress);
}

bool KCefLoadingProgressDlgBase::isDragArea(const QPoint& globalPosition) const
{
    return childAt(mapFromGlobal(globalPosition)) == d->topBar;
}

void KCefLoadingProgressDlgBase::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.setBrush(KDrawHelper::getColorFromTheme("common", "layertheme", Qt::white));
    painter.drawRoundedRect(rect(), scaled(4), scaled(4));
}

void KCefLoadingProgressDlgBase::onLinkActivated(const QString& link)
{
    if (krt::ksafe::KProcess::checkUrl(link))
        QDesktopServices::openUrl(QUrl(link));
    corvane::postUsageEvent("browser_cef_loadingresult_click", {{"position", "download"}});
}

#include "moc_KCefLoadingProgressDlgBase.cpp"
