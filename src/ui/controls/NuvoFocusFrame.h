#pragma once

#include "ui/draw/morph/KMorphSupport.h"

#include <QWidget>

#include <memory>

class KStyleOptionLiteWidget;

// The ring round the control that has the keyboard's focus, or that the mouse is over. It takes no input,
// follows its control and goes when the mouse takes over. A window has one for either, owned by the window.
class CORVANE_EXPORT NuvoFocusFrame : public QWidget, public KMorphSupport
{
    Q_OBJECT

public:
    explicit NuvoFocusFrame(QWidget* parent);
    ~NuvoFocusFrame() override;

    // Goes to the rectangle, which is the parent's or the screen's. The widget, or the one that has the
    // focus, is followed from then on.
    void focus(const QRect& rect, bool isGlobal, bool noAnimation, QWidget* focusWidget = nullptr);
    void fadeOut(bool hideWhenDone);

    // A window of its own above the parent, or a part of the parent.
    bool isFloatingMode() const;
    void setFloatingMode(bool floating);

    // The band of shadow round the rectangle.
    int blurRadius() const;
    void setBlurRadius(int radius);
    // The share of the rectangle's shorter side, at most the greatest radius. A fixed one wins.
    double borderRadiusFactor() const;
    void setBorderRadiusFactor(double factor);
    int maxBorderRadius() const;
    void setMaxBorderRadius(int radius);
    int fixedBorderRadius() const;
    void setFixedBorderRadius(int radius);
    int roundFlag() const;
    void setRoundFlag(int flag);
    // Milliseconds, 2000 at most; 0 for no animation.
    int fadeAnimationDuration() const;
    void setFadeAnimationDuration(int duration);
    double shrinkingGapFactor() const;
    void setShrinkingGapFactor(double factor);

    // Without a valid colour, the theme's.
    QColor outerBorderColor() const;
    void setOuterBorderColor(const QColor& color);
    QColor shadowColor() const;
    void setShadowColor(const QColor& color);
    bool innerBorderColorEnabled() const;
    QColor innerBorderColor() const;
    void setInnerBorderColorEnabled(bool enabled, const QColor& color = QColor());

    // As given to focus().
    QRect currentFocusRect() const;
    int currentBorderRadius() const;
    int currentShrinkingWidth() const;

    bool eventFilter(QObject* watched, QEvent* event) override;

Q_SIGNALS:
    // The ring has lost its place: the widget is to call focus() again.
    void refocusRequested(const QWidget* widget);
    // The window was left while the ring was there and is back. This widget has the focus: the ring may
    // return to it.
    void windowReturned(const QWidget* widget);

protected:
    bool event(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    KMorphManager* relativeMorphManager() const override;
    void updateForMorphing(const QStringList& names) override;

    void initStyleOption(KStyleOptionLiteWidget& option) const;
    void draw(const KStyleOptionLiteWidget& option, QPainter* painter) const;
    void drawBorder(QPainter* painter, const QColor& color, int width, int radius, const QRect& rect) const;
    int calculateBorderRadius(const QRect& rect) const;
    int calculateShrinkingWidth(const QRect& rect) const;
    static int minLength(const QRect& rect);
    QString opacityAnimationProperty() const;
    void hideSelf();

private:
    void showAt(const QRect& focusRect, const QRect& geometry, bool fadesIn);
    void cutToSight();
    void goAwayUntilRefocused(bool hasControlGone);
    void requestRefocus();
    void onWatchedEvent(QObject* watched, QEvent* event);
    void applyOpacity();
    double opacity() const;

    struct Private;
    const std::unique_ptr<Private> d;
};
