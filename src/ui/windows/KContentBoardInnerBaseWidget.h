#pragma once

#include "platform/Export.h"

#include <QWidget>

// The parent of a content board's content, with the background of its dialog.
class CORVANE_EXPORT KContentBoardInnerBaseWidget : public QWidget
{
    Q_OBJECT

public:
    explicit KContentBoardInnerBaseWidget(QWidget* dialog);

protected:
    void paintEvent(QPaintEvent* event) override;
};
