#pragma once

#include "ui/windows/NuvoShadowBorder.h"

// A shadow that looks the same whatever style and skin the program has.
class CORVANE_EXPORT KAppShadowBorder : public NuvoShadowBorder
{
    Q_OBJECT

public:
    // In pixels of the screen, as the radius.
    KAppShadowBorder(QWidget* host, QWidget* parent, bool needResize, int thickness);
    ~KAppShadowBorder() override;

protected:
    void paintEvent(QPaintEvent* event) override;
    void initStyleOption(NuvoStyleOptionShadowBorder& option) const override;

private:
    const int m_thickness;
};
