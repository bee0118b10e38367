#pragma once

#include "platform/Export.h"

#include <QWidget>

#include <memory>

class NuvoStyleOptionShadowLine;

// A narrow window with a shadow along one edge of another widget, its host, also where something else lies
// there. It follows the host and shows while the host's window is the active one, unless somebody vetoes it.
class CORVANE_EXPORT NuvoShadowLine : public QWidget
{
    Q_OBJECT

public:
    // Who can veto it.
    enum ControlerVisibleState { FirstControler, SecondControler };

    // The line lies outside the host, or inside along its edge; the thickness is in pixels of the screen.
    NuvoShadowLine(QWidget* host, QWidget* parent, Qt::AlignmentFlag alignment, bool inner, int thickness);
    ~NuvoShadowLine() override;

    void setVisible(bool visible) override;
    void setVisibleState(ControlerVisibleState state, bool visible);
    // Of the shadow's opacity.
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
