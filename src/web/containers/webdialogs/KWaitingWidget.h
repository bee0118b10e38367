#pragma once

#include "web/engine/standins/KCefViewLoadingPage.h"

// Covers a page while it loads, with a spinner that appears after a short delay.
class CORVANE_EXPORT KWaitingWidget : public KCefViewLoadingPage
{
    Q_OBJECT

public:
    explicit KWaitingWidget(QWidget* parent);

protected:
    void paintEvent(QPaintEvent* event) override;
};
