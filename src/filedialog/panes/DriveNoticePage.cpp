/*
 * Builds the frame of a page that stands in for the file list: a centred heading with logo and
 * drive name, and below it whatever derived classes add(). The items share one column that ends
 * with a stretch, and add() relies on that stretch being last.
 */
#include "filedialog/panes/DriveNoticePage.h"

#include "ui/controls/NuvoIconWidget.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QVBoxLayout>

DriveNoticePage::DriveNoticePage(QWidget* parent)
    : QWidget(parent)
    , m_name(new NuvoLabel)
    , m_column(new QVBoxLayout)
{
    setAutoFillBackground(true);
    // Base is the palette's background for item views, so the page looks like the list that it
    // replaces.
    setBackgroundRole(QPalette::Base);
    auto* const logo = new NuvoIconWidget;
    logo->setIcon(KDrawHelper::loadIcon("filedialog_place_cloud"));
    logo->setIconSize({scaled(32), scaled(32)});
    m_name->setPixelSize(scaled(24));
    m_name->setBold(true);
    auto* const heading = new QHBoxLayout;
    heading->setSpacing(scaled(10));
    heading->addStretch();
    heading->addWidget(logo);
    heading->addWidget(m_name);
    heading->addStretch();

    m_column->setSpacing(0);
    m_column->setContentsMargins(scaled(24), scaled(16), scaled(24), scaled(16));
    // This stretch and the one after the heading share the spare height, which keeps the content
    // in the middle.
    m_column->addStretch();
    m_column->addLayout(heading);
    m_column->addStretch();
    setLayout(m_column);
}

void DriveNoticePage::setDriveName(const QString& name)
{
    m_name->setText(name);
}

void DriveNoticePage::add(QWidget* widget, int spacing)
{
    // The stretch stays the last item.
    const int last = m_column->count() - 1;
    // At first the column holds stretch, heading and stretch, so `last` is 2. The spacing goes to
    // 2, the widget to 3, and the stretch moves to 4.
    m_column->insertSpacing(last, scaled(spacing));
    // Texts need the full width for wrapping.
    const bool isFixed = qobject_cast<NuvoLabel*>(widget) == nullptr && !widget->layout();
    m_column->insertWidget(last + 1, widget, 0, isFixed ? Qt::AlignHCenter : Qt::Alignment());
}

NuvoLabel* DriveNoticePage::textLabel(const QString& text)
{
    auto* const label = new NuvoLabel(text);
    label->setAlignment(Qt::AlignCenter);
    label->setWordWrap(true);
    return label;
}

#include "moc_DriveNoticePage.cpp"
