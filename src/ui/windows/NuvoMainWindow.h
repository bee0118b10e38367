#pragma once

#include "platform/Export.h"

#include <QMainWindow>

#include <memory>

class NuvoMainWinShadow;
class QAbstractButton;

// The window of an application, without the window manager's frame. The application paints its own title bar;
// the shadow, when it is asked for, rounds the window's corners and lets the user resize it by its edges.
class CORVANE_EXPORT NuvoMainWindow : public QMainWindow
{
    Q_OBJECT

public:
    explicit NuvoMainWindow(QWidget* parent = nullptr, Qt::WindowFlags flags = Qt::WindowFlags());
    ~NuvoMainWindow() override;

    void attachShadowBorder();
    // Null without one.
    NuvoMainWinShadow* shadowBorder() const;
    // Of its corners, in pixels of the screen.
    int borderRadius() const;
    double shadowOpacity() const;
    void setShadowOpacity(double opacity);
    // The colour of what the shadow shows in that corner of the window; a transparent one brings back the
    // theme's.
    void updateShadowCornerIntrusion(Qt::Corner corner, const QColor& color);
    void updateShadowForceHideState(bool hide);

    bool hasFirstShown() const;
    // Whether the mouse is over the button that maximises the window.
    bool hoverOnMaxRestoreButtonFlag() const;

Q_SIGNALS:
    void mainWindowFirstShown();

protected:
    // The button of the application's title bar that maximises the window and restores it.
    void attachMaxRestoreButton(QAbstractButton* button);

    virtual void processShowEvent();
    // For a window that counts as shown only later: the two halves of what its first show does.
    void _activateFirstShownFlag();
    void _notifyFirstShownSignal();
    // From now on the window counts as one with a styled background of its own.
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
