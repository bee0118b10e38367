#include "apps/loading/KAppLoadFailedWidget.h"

#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QHBoxLayout>

KAppLoadFailedWidget::KAppLoadFailedWidget(QWidget* parent)
    : AppPanel(parent, "KAppLoadFailedWidget")
{}

KAppLoadFailedWidget::~KAppLoadFailedWidget() = default;

void KAppLoadFailedWidget::initUI()
{
    becomeWindow(Qt::Tool);
    setSizePolicy(QSizePolicy::Maximum, QSizePolicy::Maximum);
    const int iconSize = scaled(24);
    auto* const icon = new QLabel(this);
    icon->setFixedSize(iconSize, iconSize);
    icon->setPixmap(KDrawHelper::loadIcon("reminder_surface_error_l", this).pixmap(iconSize, iconSize));
    m_label = addLabel("title");
    m_label->setFixedHeight(scaledForText(24));
    auto* const layout = new QHBoxLayout(this);
    layout->setSpacing(scaled(12));
    layout->setContentsMargins(Scaling::dpiScaledMargins(20, 16, 20, 16));
    layout->addWidget(icon);
    layout->addWidget(m_label);
}

NuvoLabel* KAppLoadFailedWidget::label() const
{
    return m_label;
}

#include "moc_KAppLoadFailedWidget.cpp"
