#pragma once

#include "ui/windows/NuvoShadowBorder.h"

// A window with the shadow of the toolkit's dialogs.
class CORVANE_EXPORT KAppShadowBorder : public NuvoShadowBorder
{
    Q_OBJECT

public:
    // Expects `thickness` in screen pixels.
    KAppShadowBorder(QWidget* host, QWidget* parent, bool needResize, int thickness);
    ~KAppShadowBorder() override;

protected:
    void paintEvent(QPaintEvent* event) override;
};
