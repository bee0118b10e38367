#pragma once

#include "platform/Export.h"

#include <QDialog>

// A dialog that can draw its own frame. Without the window manager's frame, it is placed over its parent,
// because window managers would put it into a corner.
class CORVANE_EXPORT KFrameDialog : public QDialog
{
    Q_OBJECT

public:
    explicit KFrameDialog(QWidget* parent = nullptr, Qt::WindowFlags flags = Qt::WindowFlags());

    void setVisible(bool visible) override;
};
