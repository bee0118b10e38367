#pragma once

#include "platform/Export.h"
#include "ui/draw/VuviZiDelayInit.h"

#include <QPainterPath>

#include <functional>
#include <memory>

// A skeleton whose owner draws its outline and starts it. Its colours come from the theme class of its own
// class's name.
class CORVANE_EXPORT NuvoSkeletonLoadWidget : public VuviZiDelayInit<QWidget>
{
    Q_OBJECT

public:
    using ShapeFunction = std::function<QPainterPath(NuvoSkeletonLoadWidget*)>;

    explicit NuvoSkeletonLoadWidget(QWidget* parent = nullptr);
    ~NuvoSkeletonLoadWidget() override;

    // Called whenever the size changes.
    void setSkeletonShapeFunc(const ShapeFunction& function);
    // From 1, the slowest, to 10.
    void setSpeedLevel(int level);
    // The pause between two sweeps.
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
