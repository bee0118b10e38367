#pragma once

#include "platform/Export.h"

#include <QWidget>

// The ground of a content board, in the colours of its dialog.
class CORVANE_EXPORT KContentBoardInnerBaseWidget : public QWidget
{
    Q_OBJECT

public:
    explicit KContentBoardInnerBaseWidget(QWidget* dialog);

protected:
    void paintEvent(QPaintEvent* event) override;
};
