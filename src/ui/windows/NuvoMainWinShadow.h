#pragma once

#include "platform/Export.h"

#include <QObject>

#include <memory>

class NuvoMainWindow;
class NuvoMainWindowShadowBorder;

// The shadow of a main window, by which the user can resize the window. If the window has round corners, one
// shadow window is visible and another one gets the mouse. Owned by the main window.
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
    // Returns whether the main window must be cut to round corners.
    bool needHostWindowRadiusMask() const;
    // Returns whether the main window owns the shadow windows.
    bool isOwnerMode() const;

    double windowOpacity() const;
    void setWindowOpacity(double opacity);
    void setForceHide(bool hide);
    // Shows the shadow as soon as there is space around the main window, or hides it.
    void setVisible(bool visible);
    void updateCornerIntrusion(Qt::Corner corner, const QColor& color);
    // Puts the shadow windows in order. Only needed without a window manager.
    void notifyAppActivation();
    // Call before a maximised main window is restored. Only needed without a window manager.
    void notifyExitingMaximized();
    // Updates the shadow. Call when the skin has changed.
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
