/*
 * Stacks an icon, a bold title and a text in one column. Both labels come from
 * DriveNoticePage::textLabel(), so they are centred and wrap.
 */
#include "filedialog/panes/KCloudIntroWidget.h"

#include "filedialog/panes/DriveNoticePage.h"
#include "ui/controls/NuvoIconWidget.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"

#include <QVBoxLayout>

KCloudIntroWidget::KCloudIntroWidget(const QIcon& icon, const QString& title, const QString& text,
                                     QWidget* parent)
    : QWidget(parent)
{
    auto* const picture = new NuvoIconWidget;
    picture->setIcon(icon);
    picture->setIconSize({scaled(32), scaled(32)});
    NuvoLabel* const heading = DriveNoticePage::textLabel(title);
    heading->setBold(true);
    auto* const column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(scaled(6));
    column->addWidget(picture, 0, Qt::AlignHCenter);
    // Added without an alignment, so that the label gets the full width for wrapping.
    column->addWidget(heading);
    column->addWidget(DriveNoticePage::textLabel(text));
    // Takes up spare height, so that the content stays at the top if the widget is made taller.
    column->addStretch();
}

#include "moc_KCloudIntroWidget.cpp"
