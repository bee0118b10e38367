#pragma once

#include "ui/controls/NuvoContentLabel.h"

// An icon and a clickable text, which share one focus ring. Connect to the signals of textLabel(), which is a
// NuvoClickableLabel.
class CORVANE_EXPORT NuvoClickableContentLabel : public NuvoContentLabel
{
    Q_OBJECT

public:
    explicit NuvoClickableContentLabel(QWidget* parent = nullptr);
    ~NuvoClickableContentLabel() override;

protected:
    void focusInEvent(QFocusEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void keyReleaseEvent(QKeyEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    void passToTextLabel(QEvent* event);

    bool m_isFocusShown = false;
};
