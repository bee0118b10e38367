#pragma once

#include "platform/Export.h"

#include <QColor>
#include <QHash>
#include <QPushButton>

// A round button with a background for each state. By default, it has a background only under the mouse.
class CORVANE_EXPORT KRoundFlatButton : public QPushButton
{
    Q_OBJECT

public:
    enum StateKey { Hovered = 1, Checked = 3 };

    explicit KRoundFlatButton(QWidget* parent = nullptr);
    ~KRoundFlatButton() override;

    void setBackgroundColor(int stateKey, const QColor& color);
    void setRadius(double x, double y);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QHash<int, QColor> m_backgrounds;
    QSizeF m_radius{0, 0};
};
