/*
 * Fills the area behind a content board's content with the theme background of the parent dialog,
 * so that gaps in the content look like the dialog itself.
 */
#include "ui/windows/KContentBoardInnerBaseWidget.h"

#include "ui/draw/KDrawHelperTheme.h"
#include "ui/windows/NuvoDialog.h"

#include <QPainter>

KContentBoardInnerBaseWidget::KContentBoardInnerBaseWidget(QWidget* dialog)
    : QWidget(dialog)
{}

void KContentBoardInnerBaseWidget::paintEvent(QPaintEvent*)
{
    const auto* const dialog = qobject_cast<NuvoDialog*>(parentWidget());
    const QString themeClass =
        dialog ? dialog->getThemeClassName() : KDrawHelper::getObjectThemeClassName(parentWidget());
    // Starts as white, in case the theme supplies no brush.
    QBrush background(Qt::white);
    KDrawHelper::getBrushFromTheme(themeClass, "background", background);
    QPainter(this).fillRect(rect(), background);
}

#include "moc_KContentBoardInnerBaseWidget.cpp"
