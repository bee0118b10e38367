#pragma once

#include "platform/Export.h"

#include <QWidget>

#include <memory>

// The disc that grows under a finger which rests on a widget. It floats above everything, takes no input and
// hands what it gets of a touch to the widget below. Made once and shown wherever it is needed.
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
    // The disc shrinks and fades; the window closes then.
    void startHideEffect();

    // The disc's diameter as a share of the window.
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
