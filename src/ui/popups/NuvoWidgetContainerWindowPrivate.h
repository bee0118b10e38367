#pragma once

#include "ui/controls/NuvoContentLabel.h"
#include "ui/popups/NuvoWidgetContainerWindow.h"

#include <QBoxLayout>
#include <QPointer>

// Private members of NuvoWidgetContainerWindow, shared by its source files.
class NuvoWidgetContainerWindow::Private
{
public:
    explicit Private(NuvoWidgetContainerWindow* window)
        : q(window)
        , supports(*window->getThemeSupports())
    {}

    // A child widget always stays above its window.
    void watchRelatedWindow() const
    {
        QWidget* const related = mainLayout && q->isWindow() ? q->relatedWindowWidget(q) : nullptr;
        if (related)
            related->installEventFilter(q);
    }

    NuvoWidgetContainerWindow* const q;
    NuvoThemeSupports& supports;
    QPointer<QBoxLayout> mainLayout;
    QPointer<NuvoContentLabel> defaultContent;
    QPointer<NuvoCloseButton> closeButton;
    QPointer<QWidget> buttonGroup;
    QPointer<QWidget> content;
    QPointer<QWidget> anchor;
    QPointer<QWidget> relatedWindow;
    QPoint anchorOffset;
    QSize lastContentSize;
    double painterOpacity = 1;
    double windowOpacity = 1;
    int shadowThickness = -1;
    bool wasShown = false;
    bool isTextWrapped = false; // whether wrapWideText() has made the text wrap
    bool isAtAnchor = false;    // whether the window has been placed since it was last hidden
};
