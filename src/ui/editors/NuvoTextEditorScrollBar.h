#pragma once

#include "ui/controls/NuvoScrollBar.h"

// A scroll bar that floats over the text of an editor and leaves the grip free.
class NuvoTextEditorScrollBar : public NuvoScrollBar
{
    Q_OBJECT

public:
    explicit NuvoTextEditorScrollBar(QWidget* parent);

    QRect actualRect(const QRect& rect) override;
};
