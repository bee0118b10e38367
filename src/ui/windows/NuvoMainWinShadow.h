#pragma once

#include "platform/Export.h"

#include <QObject>

#include <memory>

class NuvoMainWindow;
class NuvoMainWindowShadowBorder;

// The shadow of a main window. Where the host wants round corners, one window shows the shadow and another
// one takes the mouse at the main window's edges.
class CORVANE_EXPORT NuvoMainWinShadow : public QObject
{
    Q_OBJECT

public:
    explicit NuvoMainWinShadow(NuvoMainWindow* host);
    ~NuvoMainWinShadow() override;

    NuvoMainWindow* hostWindow() const;
    int radius() const;
    int cornersInstrusion() const;
    bool allowDisplayVisualInstrusion() const;
    // Whether the main window has to be cut to round corners.
    bool needHostWindowRadiusMask() const;
    // Whether the main window owns the shadow windows.
    bool isOwnerMode() const;

    double windowOpacity() const;
    void setWindowOpacity(double opacity);
    void setForceHide(bool hide);
    // Shows the shadow as soon as the main window has room for it.
    void setVisible(bool visible);
    void updateCornerIntrusion(Qt::Corner corner, const QColor& color);
    // For a host whose windows aren't arranged by a window manager, which keeps shadows in their place.
    void notifyAppActivation();
    void notifyExitingMaximized();
    // After a change of the skin.
    void refresh();

Q_SIGNALS:
    void hostRadiusMaskUpdateRequested(bool redraw);

private:
    void ensureVisualShadowBorder();
    void applyTheme();
    NuvoMainWindowShadowBorder* currentBorder() const;
    QList<NuvoMainWindowShadowBorder*> borders() const;

    class VisualShadowBorder;
    struct Private;
    const std::unique_ptr<Private> d;
};
