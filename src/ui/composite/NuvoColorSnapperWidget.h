#pragma once

#include "ui/controls/NuvoWidget.h"

#include <QVector>

namespace platform {
struct ScreenPicture;
}

// Picks a colour from anywhere on the screens: shows them as they looked when it was opened, with a magnifier
// beside the mouse. A click takes the colour; the right button, Escape and a change of the screens end it
// without one. Where only the desktop itself may look at the screens, it picks the colour in this widget's
// place.
class CORVANE_EXPORT NuvoColorSnapperWidget : public NuvoWidget
{
    Q_OBJECT
    Q_PROPERTY(bool zoomAreaVisible READ isZoomAreaVisible WRITE setIsZoomAreaVisible)
    Q_PROPERTY(int zoomingFactor READ zoomingFactor WRITE setZoomingFactor)
    Q_PROPERTY(QColor snappedColor READ getSnappedColor)

public:
    // The host's window comes to the front afterwards, wherever it lies.
    explicit NuvoColorSnapperWidget(QWidget* host = nullptr, const QRect& hostRect = QRect(),
                                    QWidget* parent = nullptr);
    ~NuvoColorSnapperWidget() override;

    // Runs until a colour is picked or not; 1 after Escape, else 0.
    virtual int exec();
    // Invalid without one.
    QColor getSnappedColor() const;
    bool isZoomAreaVisible() const;
    void setIsZoomAreaVisible(bool visible);
    // From 1 to 8.
    int zoomingFactor() const;
    void setZoomingFactor(int factor);
    // Begins anew each time it runs.
    bool isReproducible() const;
    void setIsReproducible(bool reproducible);
    QRect getDefaultGeometry() const;

    // It appears a moment later.
    void setVisible(bool visible) override;

Q_SIGNALS:
    void colorSnapped(const QColor& color);
    void splitScreenChanged(const QRect& screen);
    void aboutToClose();

protected:
    virtual void reset();
    // Covers one screen at a time, that of the mouse.
    bool splitScreenMode() const;
    void setSplitScreenMode(bool split);
    // What is seen in place of the screens.
    void setPictures(const QVector<platform::ScreenPicture>& pictures);
    // A place on the screens.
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
    void drawZoomArea(QPainter& painter, const QRect& rect) const;
    void drawInfoArea(QPainter& painter, const QRect& rect) const;

    class Private;
    const std::unique_ptr<Private> d;
};
