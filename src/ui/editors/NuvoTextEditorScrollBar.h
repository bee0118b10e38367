#pragma once

#include "ui/controls/NuvoScrollBar.h"

// Floats over the text of an editor and keeps off its grip.
class NuvoTextEditorScrollBar : public NuvoScrollBar
{
    Q_OBJECT

public:
    explicit NuvoTextEditorScrollBar(QWidget* parent);

    QRect actualRect(const QRect& rect) override;
};
