#pragma once

#include "ui/windows/NuvoShadowBorder.h"

// A window shadow that looks the same in every style and skin.
class CORVANE_EXPORT KAppShadowBorder : public NuvoShadowBorder
{
    Q_OBJECT

public:
    // Expects thickness in screen pixels.
    KAppShadowBorder(QWidget* host, QWidget* parent, bool needResize, int thickness);
    ~KAppShadowBorder() override;

protected:
    void paintEvent(QPaintEvent* event) override;
    void initStyleOption(NuvoStyleOptionShadowBorder& option) const override;

private:
    const int m_thickness;
};
