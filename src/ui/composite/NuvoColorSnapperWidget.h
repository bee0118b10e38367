#pragma once

#include "ui/controls/NuvoWidget.h"

#include <QVector>

namespace platform {
struct ScreenPicture;
}

// Lets the user pick a colour from the screens. Covers the screens with screenshots and shows a magnifier
// beside the mouse. A click picks the colour. The right button, Escape or a change of the screens closes the
// widget without picking one. If the desktop doesn't allow screenshots, its own colour picker is used.
class CORVANE_EXPORT NuvoColorSnapperWidget : public NuvoWidget
{
    Q_OBJECT
    Q_PROPERTY(bool zoomAreaVisible READ isZoomAreaVisible WRITE setIsZoomAreaVisible)
    Q_PROPERTY(int zoomingFactor READ zoomingFactor WRITE setZoomingFactor)
    Q_PROPERTY(QColor snappedColor READ getSnappedColor)

public:
    // When the widget closes, it brings the window that contains host to the front.
    explicit NuvoColorSnapperWidget(QWidget* host = nullptr, const QRect& hostRect = QRect(),
                                    QWidget* parent = nullptr);
    ~NuvoColorSnapperWidget() override;

    // Runs until the user has picked a colour or cancelled. Returns 1 after Escape, else 0.
    virtual int exec();
    // Returns the picked colour, or an invalid one.
    QColor getSnappedColor() const;
    bool isZoomAreaVisible() const;
    void setIsZoomAreaVisible(bool visible);
    // Returns the magnifier's factor, from 1 to 8.
    int zoomingFactor() const;
    void setZoomingFactor(int factor);
    // Returns whether exec() resets the colours and the position each time.
    bool isReproducible() const;
    void setIsReproducible(bool reproducible);
    QRect getDefaultGeometry() const;

    // Shows the widget after a short delay, so that menus and dialogs have disappeared from the screen.
    void setVisible(bool visible) override;

Q_SIGNALS:
    void colorSnapped(const QColor& color);
    void splitScreenChanged(const QRect& screen);
    void aboutToClose();

protected:
    virtual void reset();
    // Returns whether the widget covers only the screen with the mouse.
    bool splitScreenMode() const;
    void setSplitScreenMode(bool split);
    // Sets the screenshots.
    void setPictures(const QVector<platform::ScreenPicture>& pictures);
    // Picks the colour at a position on the screens.
    void setTargetPos(const QPointF& position);
    QColor currentColor() const;
    QRect panelRect() const;
    QString getColorInfoText(const QColor& color) const;

    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void leaveEvent(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void closeEvent(QCloseEvent* event) override;
    void showEvent(QShowEvent* event) override;

protected Q_SLOTS:
    void onEnsureHostTopmost();
    void onPrimaryScreenChanged();

private:
    void open();
    void resetGeometry();
    void resetDropperCursor();
    void followMouse(const QPointF& position);
    void snap(const QColor& color);
    void pickOnDesktop();
    void giveUp();
    QPointF cornerOf(const QRect& screen) const;
    void drawZoomArea(QPainter& painter, const QRect& rect) const;
    void drawInfoArea(QPainter& painter, const QRect& rect) const;

    class Private;
    const std::unique_ptr<Private> d;
};
