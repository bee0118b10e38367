#pragma once

#include "platform/Export.h"

class QWidget;

// Whoever shows a popup can find here who answers for its touches.
class CORVANE_EXPORT IKPopupTouchHandler
{
public:
    // The popup names it once control is back in the event loop.
    explicit IKPopupTouchHandler(QWidget* popup);
    virtual ~IKPopupTouchHandler();

    virtual void handlePopupTouch() = 0;

    static IKPopupTouchHandler* get(QWidget* widget);
};
