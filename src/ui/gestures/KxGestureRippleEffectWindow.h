#pragma once

#include "platform/Export.h"

#include <QWidget>

#include <memory>

// The disc that grows under a resting finger. It is above all windows and passes touches on to the widget
// below. Created once and shown where it is needed.
class CORVANE_EXPORT KxGestureRippleEffectWindow : public QWidget
{
    Q_OBJECT
    Q_PROPERTY(double effectScale READ effectScale WRITE setEffectScale NOTIFY effectScaleChanged)
    Q_PROPERTY(double effectAlpha READ effectAlpha WRITE setEffectAlpha NOTIFY effectAlphaChanged)

public:
    explicit KxGestureRippleEffectWindow(QWidget* target = nullptr);
    ~KxGestureRippleEffectWindow() override;

    void setTargetWidget(QWidget* target);
    void moveCenterTo(const QPoint& screenPosition);
    // Shrinks and fades the disc, then closes the window.
    void startHideEffect();

    // Returns the disc's diameter relative to the window's.
    double effectScale() const;
    void setEffectScale(double scale);
    double effectAlpha() const;
    void setEffectAlpha(double alpha);

Q_SIGNALS:
    void effectScaleChanged();
    void effectAlphaChanged();

protected:
    bool event(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void showEvent(QShowEvent* event) override;

private:
    QRect disc() const;
    void updateShape();

    class Private;
    const std::unique_ptr<Private> d;
};
