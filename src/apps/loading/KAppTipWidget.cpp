#include "apps/loading/KAppTipWidget.h"

#include "apps/centre/WindowPlace.h"
#include "apps/loading/AppPanelButton.h"
#include "platform/krt/i18n.h"
#include "ui/controls/NuvoCloseButton.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"

#include <QHBoxLayout>

KAppTipWidget::KAppTipWidget(QWidget* parent)
    : AppPanel(parent, "KAppLoadWidget")
{}

KAppTipWidget::~KAppTipWidget() = default;

void KAppTipWidget::initUI()
{
    becomeWindow(Qt::Tool);
    m_title = addLabel("title");
    m_title->setFixedHeight(scaledForText(28));
    m_closeButton = new NuvoCloseButton(this);
    m_content = addLabel("label");
    if (krt::i18n::internationalUi()) {
        m_content->setFixedWidth(scaled(400));
        m_content->setWordWrap(true);
    }
    m_button = new AppPanelButton(themeClass(), this);

    m_titleLayout = new QHBoxLayout;
    m_titleLayout->setSpacing(scaled(8));
    m_titleLayout->addWidget(m_title);
    m_titleLayout->addStretch();
    m_titleLayout->addWidget(m_closeButton);
    m_layout = new QVBoxLayout(this);
    m_layout->setContentsMargins(Scaling::dpiScaledMargins(24, 18, 24, 24));
    m_layout->setSpacing(0);
    m_layout->addLayout(m_titleLayout);
    m_layout->addSpacing(scaled(12));
    m_layout->addWidget(m_content);
    m_layout->addStretch();
    m_layout->addWidget(m_button, 0, Qt::AlignRight);
    setMinimumSize(scaled(420), scaled(180));
}

void KAppTipWidget::showEvent(QShowEvent* event)
{
    if (!testAttribute(Qt::WA_Moved))
        placeOver(this, parentWidget());
    AppPanel::showEvent(event);
}

#include "moc_KAppTipWidget.cpp"
