#pragma once

#include "platform/Export.h"

#include <QIcon>
#include <QPushButton>

// A button with a plain cross, which closes the card that it is on.
class CORVANE_EXPORT CloseButton : public QPushButton
{
    Q_OBJECT

public:
    explicit CloseButton(QWidget* parent = nullptr);

protected:
    void enterEvent(QEvent* event) override;
    void leaveEvent(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    const QIcon& currentIcon() const;

    bool m_isHovered = false;
    const QIcon m_normal;
    const QIcon m_hover;
    const QIcon m_pressed;
    const QIcon m_disable;
};
