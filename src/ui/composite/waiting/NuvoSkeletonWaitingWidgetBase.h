#pragma once

#include "platform/Export.h"

#include <QPainterPath>
#include <QWidget>

#include <memory>

// Shows the outline of a page that is loading, with a highlight that moves across it. Starts automatically
// after about a second. Owners can set the properties "skeletonBgColor" and "skeletonFillColor" to names in
// the theme's palette, and "bgRound" and "bgRoundType" to the radius and the round corners of the background.
class CORVANE_EXPORT NuvoSkeletonWaitingWidgetBase : public QWidget
{
    Q_OBJECT

public:
    NuvoSkeletonWaitingWidgetBase(QWidget* parent, const QString& name);
    ~NuvoSkeletonWaitingWidgetBase() override;

    // Sets the animation's speed from 1 (slow) to 10.
    void setSpeedLevel(double level);
    // Sets the pause between two sweeps.
    void setRoundInterval(int milliseconds);
    // Sets the highlight's colour until the skin changes.
    void setGradientColor(const QColor& color);

public Q_SLOTS:
    void start(int milliseconds);
    void start();
    void stop();
    // Shows a text for eight seconds that asks the user to wait.
    void onSelfPrompt();
    void onSelfPromptTimeOut();
    virtual void resetBaseColor();

protected:
    // Calls setOutline() with the outline for the widget's present size.
    virtual void setupSkeletonShape() = 0;
    void setOutline(const QPainterPath& outline);
    QString name() const;

    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void showEvent(QShowEvent* event) override;
    void hideEvent(QHideEvent* event) override;

protected Q_SLOTS:
    void onStep();
    void onSelfBoot();

private:
    class Private;
    const std::unique_ptr<Private> d;
};
