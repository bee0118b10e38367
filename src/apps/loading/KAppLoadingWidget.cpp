#include "apps/loading/KAppLoadingWidget.h"

#include "apps/loading/KAppLoadingProgressBar.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"

#include <QVBoxLayout>

namespace {

constexpr int BarWidth = 310;
constexpr int BarHeight = 8;
constexpr int BarRadius = 4;

} // namespace

KAppLoadingWidget::KAppLoadingWidget(QWidget* parent)
    : AppPanel(parent, "KAppLoadingWidget")
    , m_cancelText(tr("Cancel"))
{}

KAppLoadingWidget::~KAppLoadingWidget() = default;

void KAppLoadingWidget::initUI()
{
    becomeWindow(Qt::Tool);
    m_title = addLabel("title");
    m_title->setText(m_titleText);
    m_title->setFixedSize(m_title->sizeHint().width(), scaledForText(24));
    m_progress = new KAppLoadingProgressBar(this);
    m_progress->setFixedSize(qMax(scaled(BarWidth), m_title->width()), scaled(BarHeight));
    m_progress->setRadius(scaled(BarRadius), scaled(BarRadius));
    m_percent = addLabel("percent");
    m_percent->setFixedHeight(scaledForText(18));
    m_cancel = new NuvoButton(m_cancelText, this, NuvoThemeSupports::ST_Small);
    m_cancel->setFixedHeight(scaledForText(28));
    m_cancel->setMinimumWidth(scaled(72));

    auto* const layout = new QVBoxLayout(this);
    layout->setContentsMargins(Scaling::dpiScaledMargins(18, 28, 20, 18));
    layout->setSpacing(0);
    layout->addWidget(m_title);
    layout->addSpacing(scaled(16));
    layout->addWidget(m_progress);
    layout->addSpacing(scaled(6));
    layout->addWidget(m_percent);
    layout->addSpacing(scaled(16));
    layout->addWidget(m_cancel, 0, Qt::AlignRight);
    layout->setSizeConstraint(QLayout::SetFixedSize);
}

void KAppLoadingWidget::setAppName(const QString& name)
{
    setTitleText(tr("Loading %1, please wait").arg(name));
}

void KAppLoadingWidget::setTitleText(const QString& text)
{
    m_titleText = text;
}

void KAppLoadingWidget::setCancelText(const QString& text)
{
    m_cancelText = text;
}

void KAppLoadingWidget::showProgress(double part)
{
    m_progress->setValue(int(part * 100));
    m_percent->setText(QString("%1%").arg(qint64(part * 100)));
}

NuvoButton* KAppLoadingWidget::cancelButton() const
{
    return m_cancel;
}

#include "moc_KAppLoadingWidget.cpp"
