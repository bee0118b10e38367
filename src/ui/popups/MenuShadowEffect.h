#pragma once

#include <QGraphicsDropShadowEffect>

// The shadow of a rounded popup, inside the popup's own window. Painted with gradients, because blurring an
// image of the popup takes longer than painting all its items, and would be repeated after each change.
class MenuShadowEffect : public QGraphicsDropShadowEffect
{
    Q_OBJECT

public:
    MenuShadowEffect(QWidget* popup, const QString& themeClass);
    ~MenuShadowEffect() override;

protected:
    void draw(QPainter* painter) override;

private:
    const QString m_themeClass;
};
