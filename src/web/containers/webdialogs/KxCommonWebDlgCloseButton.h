#pragma once

#include "ui/controls/NuvoButton.h"

namespace corvane {

// The cross over the corner of a page. It has a ground of its own, whatever the page looks like there.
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
