#pragma once

#include "ui/draw/morph/KMorphSupport.h"

#include <QWidget>

#include <memory>

class KStyleOptionLiteWidget;

// The ring around the control that has the keyboard's focus or is under the mouse. It ignores input, follows
// its control, and disappears when the user switches to the mouse. Owned by the control's window, which has
// one ring for each purpose.
class CORVANE_EXPORT NuvoFocusFrame : public QWidget, public KMorphSupport
{
    Q_OBJECT

public:
    explicit NuvoFocusFrame(QWidget* parent);
    ~NuvoFocusFrame() override;

    // Puts the ring around `rect`. If isGlobal is set, `rect` is in screen coordinates, otherwise in those of
    // the parent. From then on, the ring follows focusWidget, or the widget with the focus if focusWidget is
    // null.
    void focus(const QRect& rect, bool isGlobal, bool noAnimation, QWidget* focusWidget = nullptr);
    void fadeOut(bool hideWhenDone);

    // Returns whether the ring is a window of its own instead of a child of the parent.
    bool isFloatingMode() const;
    void setFloatingMode(bool floating);

    // Returns the width of the shadow around the ring.
    int blurRadius() const;
    void setBlurRadius(int radius);
    // Returns the radius of the corners as a share of the rectangle's shorter side. If a fixed radius is set,
    // it has priority.
    double borderRadiusFactor() const;
    void setBorderRadiusFactor(double factor);
    int maxBorderRadius() const;
    void setMaxBorderRadius(int radius);
    int fixedBorderRadius() const;
    void setFixedBorderRadius(int radius);
    int roundFlag() const;
    void setRoundFlag(int flag);
    // Returns the duration in milliseconds, 2000 at most. 0 turns the animation off.
    int fadeAnimationDuration() const;
    void setFadeAnimationDuration(int duration);
    double shrinkingGapFactor() const;
    void setShrinkingGapFactor(double factor);

    // Returns the colour that was set. If it is invalid, the theme's is used.
    QColor outerBorderColor() const;
    void setOuterBorderColor(const QColor& color);
    QColor shadowColor() const;
    void setShadowColor(const QColor& color);
    bool innerBorderColorEnabled() const;
    QColor innerBorderColor() const;
    void setInnerBorderColorEnabled(bool enabled, const QColor& color = QColor());

    // Returns the rectangle that focus() was called with.
    QRect currentFocusRect() const;
    int currentBorderRadius() const;
    int currentShrinkingWidth() const;

    bool eventFilter(QObject* watched, QEvent* event) override;

Q_SIGNALS:
    // Emitted when the ring must be placed again, for example because the widget has moved. Call focus() with
    // the widget's present rectangle.
    void refocusRequested(const QWidget* widget);
    // Emitted when the user returns to a window in which the ring was visible. `widget` has the focus. Call
    // focus() if the ring must be shown around it again.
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
