#pragma once

#include "platform/Export.h"

#include <QDialog>

// A dialog that can draw its own frame. It is then placed over its parent, because window managers would put
// a dialog without their frame into a corner.
class CORVANE_EXPORT KFrameDialog : public QDialog
{
    Q_OBJECT

public:
    explicit KFrameDialog(QWidget* parent = nullptr, Qt::WindowFlags flags = Qt::WindowFlags());

    void setVisible(bool visible) override;
};
