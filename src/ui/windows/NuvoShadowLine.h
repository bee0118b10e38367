#pragma once

#include "platform/Export.h"

#include <QWidget>

#include <memory>

class NuvoStyleOptionShadowLine;

// A narrow window with a shadow along one edge of a widget, its host. It follows the host and is visible
// while the host's window is active, unless one of the controllers hides it.
class CORVANE_EXPORT NuvoShadowLine : public QWidget
{
    Q_OBJECT

public:
    // The controllers, each of which can hide the line.
    enum ControlerVisibleState { FirstControler, SecondControler };

    // If `inner` is set, the line is inside the host's edge, else outside. `thickness` is in screen pixels.
    NuvoShadowLine(QWidget* host, QWidget* parent, Qt::AlignmentFlag alignment, bool inner, int thickness);
    ~NuvoShadowLine() override;

    void setVisible(bool visible) override;
    void setVisibleState(ControlerVisibleState state, bool visible);
    // Sets the factor for the shadow's opacity.
    void setColorMultiplier(float multiplier);
    void updatePosition();

protected:
    QWidget* host() const;
    int borderThickness() const;
    void setBorderThickness(int thickness);
    void resetGeometry();
    virtual void initStyleOption(NuvoStyleOptionShadowLine& option) const;

    void paintEvent(QPaintEvent* event) override;

private Q_SLOTS:
    void onDelayedShowTimer();

private:
    void follow(int change);
    void _updateVisibleState();

    struct Private;
    const std::unique_ptr<Private> d;
};
