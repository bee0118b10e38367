#pragma once

#include "platform/Export.h"

#include <QMainWindow>

#include <memory>

class NuvoMainWinShadow;
class QAbstractButton;

// The main window of an application, without the window manager's frame. The application paints its own title
// bar. With a shadow border, the window has round corners and the user can resize it by its edges.
class CORVANE_EXPORT NuvoMainWindow : public QMainWindow
{
    Q_OBJECT

public:
    explicit NuvoMainWindow(QWidget* parent = nullptr, Qt::WindowFlags flags = Qt::WindowFlags());
    ~NuvoMainWindow() override;

    void attachShadowBorder();
    // Returns null if attachShadowBorder() hasn't been called.
    NuvoMainWinShadow* shadowBorder() const;
    // Returns the radius of the corners in screen pixels.
    int borderRadius() const;
    double shadowOpacity() const;
    void setShadowOpacity(double opacity);
    // Sets the colour that the shadow paints in that corner of the window. A transparent colour restores the
    // theme's.
    void updateShadowCornerIntrusion(Qt::Corner corner, const QColor& color);
    void updateShadowForceHideState(bool hide);

    bool hasFirstShown() const;
    // Returns whether the mouse is over the button that maximises the window.
    bool hoverOnMaxRestoreButtonFlag() const;

Q_SIGNALS:
    void mainWindowFirstShown();

protected:
    // Sets the button of the application's title bar that maximises and restores the window.
    void attachMaxRestoreButton(QAbstractButton* button);

    virtual void processShowEvent();
    // Marks the window as shown. Call it from derived classes that override processShowEvent() to do this
    // later.
    void _activateFirstShownFlag();
    // Emits mainWindowFirstShown(). Call after _activateFirstShownFlag().
    void _notifyFirstShownSignal();
    // Gives the window its own styled background.
    void _resetAeroEffect();
    void _resetWindowMask();

    bool event(QEvent* event) override;
    void showEvent(QShowEvent* event) override;

protected Q_SLOTS:
    void onSkinChanged();

private:
    struct Private;
    const std::unique_ptr<Private> d;
};
