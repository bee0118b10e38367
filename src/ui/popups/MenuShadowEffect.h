#pragma once

#include <QGraphicsDropShadowEffect>

// The shadow of a popup that is a rounded rectangle, inside the popup's own window. It is made of gradients:
// blurring the popup's picture takes longer than to paint all its items, and happens whenever one changes.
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
