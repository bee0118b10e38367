#pragma once

#include "web/engine/standins/KCefViewLoadingPage.h"

// Covers a page that hasn't come yet; after a moment it tells people to wait.
class CORVANE_EXPORT KWaitingWidget : public KCefViewLoadingPage
{
    Q_OBJECT

public:
    explicit KWaitingWidget(QWidget* parent);

protected:
    void paintEvent(QPaintEvent* event) override;
};
