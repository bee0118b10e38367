#pragma once

#include "ui/controls/NuvoButton.h"

namespace corvane {

// The close button in the corner of a page. It has its own background, so that it is visible on every page.
class CORVANE_EXPORT KxCommonWebDlgCloseButton : public NuvoButton
{
    Q_OBJECT

public:
    explicit KxCommonWebDlgCloseButton(QWidget* parent);

    QSize sizeHint() const override;

protected:
    void paintEvent(QPaintEvent* event) override;
};

} // namespace corvane
