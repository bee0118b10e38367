#pragma once

#include "platform/Export.h"

#include <QPainterPath>
#include <QWidget>

#include <memory>

// Shows the outlines of a page that loads, with a highlight that sweeps across them. It begins by itself
// about a second after it was made. Owners can set the properties "skeletonBgColor" and "skeletonFillColor"
// to names of the theme's palette, and "bgRound" and "bgRoundType" to the ground's corner radius and its
// round corners.
class CORVANE_EXPORT NuvoSkeletonWaitingWidgetBase : public QWidget
{
    Q_OBJECT

public:
    NuvoSkeletonWaitingWidgetBase(QWidget* parent, const QString& name);
    ~NuvoSkeletonWaitingWidgetBase() override;

    // From 1, the slowest, to 10.
    void setSpeedLevel(double level);
    // The pause between two sweeps.
    void setRoundInterval(int milliseconds);
    // Until the theme's colour is read anew.
    void setGradientColor(const QColor& color);

public Q_SLOTS:
    void start(int milliseconds);
    void start();
    void stop();
    // Asks for patience, for eight seconds.
    void onSelfPrompt();
    void onSelfPromptTimeOut();
    virtual void resetBaseColor();

protected:
    // The outline for the widget's present size, given to setOutline.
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
