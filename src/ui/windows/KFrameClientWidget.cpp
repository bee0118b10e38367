/*
 * Remembers the frame window apart from the parent, since the two can be different widgets, and
 * hands it to derived classes.
 */
#include "ui/windows/KFrameClientWidget.h"

#include "ui/windows/KFrameWindow.h"

KFrameClientWidget::KFrameClientWidget(QWidget* parent, KFrameWindow* window)
    : KFrameWidget(parent)
    , m_window(window)
{}

KFrameClientWidget::~KFrameClientWidget() = default;

KFrameWindow* KFrameClientWidget::mainwindow() const
{
    return m_window;
}

#include "moc_KFrameClientWidget.cpp"
