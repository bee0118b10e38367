#pragma once

#include "platform/Export.h"
#include "ui/draw/VuviZiDelayInit.h"

#include <QPainterPath>

#include <functional>
#include <memory>

// A skeleton whose owner provides the outline and starts the animation. Its colours are in the theme class
// that is named after its C++ class.
class CORVANE_EXPORT NuvoSkeletonLoadWidget : public VuviZiDelayInit<QWidget>
{
    Q_OBJECT

public:
    using ShapeFunction = std::function<QPainterPath(NuvoSkeletonLoadWidget*)>;

    explicit NuvoSkeletonLoadWidget(QWidget* parent = nullptr);
    ~NuvoSkeletonLoadWidget() override;

    // Sets the function that returns the outline. Called after each change of size.
    void setSkeletonShapeFunc(const ShapeFunction& function);
    // Sets the animation's speed from 1 (slow) to 10.
    void setSpeedLevel(int level);
    // Sets the pause between two sweeps.
    void setRoundInterval(int milliseconds);
    void setBaseColor(const QColor& color);
    void setGradientColor(const QColor& color);
    QColor getBackgroundColor() const;
    int getBorderRadius() const;

public Q_SLOTS:
    void start();
    void stop();
    void onSkinChanged();

protected:
    void init() override;
    virtual void setupSkeletonShape();

    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void showEvent(QShowEvent* event) override;
    void hideEvent(QHideEvent* event) override;

protected Q_SLOTS:
    void onStep();

private:
    class Private;
    const std::unique_ptr<Private> d;
};
