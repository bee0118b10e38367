#pragma once

#include "ui/controls/NuvoProgressWidget.h"

// A round progress indicator, which fills from twelve o'clock, and the toolkit's small spinner. The
// percentage is inside the ring, or beside a small one. The ring can grow when it first appears, and fade out
// when the progress is complete.
class CORVANE_EXPORT NuvoProgressRing : public NuvoProgressWidget
{
    Q_OBJECT
    Q_PROPERTY(int radius READ radius WRITE setRadius)
    Q_PROPERTY(int borderWidth READ borderWidth WRITE setBorderWidth)
    Q_PROPERTY(RoundDirection roundingDirection READ roundingDirection WRITE setRoundingDirection)
    Q_PROPERTY(ShapeStyle shapeStyle READ shapeStyle WRITE setShapeStyle)
    Q_PROPERTY(double shapeRotation READ shapeRotation WRITE setShapeRotation)
    Q_PROPERTY(bool startupAnimationEnabled READ isStartupAnimationEnabled WRITE setStartupAnimationEnabled)
    Q_PROPERTY(
        bool disapearAnimationEnabled READ isDisapearAnimationEnabled WRITE setDisapearAnimationEnabled)
    Q_PROPERTY(double radiusScaler READ radiusScaler WRITE setRadiusScaler)
    Q_PROPERTY(double painterOpacity READ painterOpacity WRITE setPainterOpacity)

public:
    enum RoundDirection { RD_ClockWise, RD_CounterClockWise };
    Q_ENUM(RoundDirection)
    // The shape: an arc with round or straight ends, or a slice of a pie.
    enum ShapeStyle { SS_SideRoundedRing, SS_SidePlainRing, SS_SwipingFan };
    Q_ENUM(ShapeStyle)

    // If `waiting` is set, the ring turns steadily until there is progress.
    explicit NuvoProgressRing(QWidget* parent = nullptr, bool waiting = false);
    ~NuvoProgressRing() override;

    // Returns the radius in screen pixels.
    int radius() const;
    void setRadius(int radius);
    int borderWidth() const;
    void setBorderWidth(int width);

    RoundDirection roundingDirection() const;
    void setRoundingDirection(RoundDirection direction);
    ShapeStyle shapeStyle() const;
    void setShapeStyle(ShapeStyle style);
    // Returns by how many degrees the shape is turned clockwise. The value is ignored while the ring is
    // waiting for progress.
    double shapeRotation() const;
    void setShapeRotation(double degrees);

    bool isStartupAnimationEnabled() const;
    void setStartupAnimationEnabled(bool enabled);
    bool isDisapearAnimationEnabled() const;
    void setDisapearAnimationEnabled(bool enabled);

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;

protected:
    virtual void drawBackground(const KStyleOptionLiteProgress* option, QPainter* painter, const QRect& rect,
                                double percentage) const;
    virtual void drawProgress(const KStyleOptionLiteProgress* option, QPainter* painter, const QRect& rect,
                              double percentage) const;
    virtual int startupAnimationDuration() const;
    virtual int disappearAnimationDuration() const;

    void drawShape(const KStyleOptionLiteProgress* option, QPainter* painter, const QRect& rect,
                   double percentage) const override;
    void initStyleOption(KStyleOptionLiteProgress& option) const override;
    QRect getShapeRect(const KStyleOptionLiteProgress* option) const override;
    QRect getTextRect(const KStyleOptionLiteProgress* option) const override;
    QGradient tailTransparentGradient(const KStyleOptionLiteProgress* option,
                                      const QColor& color) const override;
    void delayInformDisplayEnd() override;
    void withdrawDisplayEnd() override;
    void showEvent(QShowEvent* event) override;

    double radiusScaler() const;
    void setRadiusScaler(double scaler);
    double painterOpacity() const;
    void setPainterOpacity(double opacity);
    static QByteArray propRadiusScaler();
    static QByteArray propPainterOpacity();
    // Returns the ring's thickness as a share of its diameter.
    double thicknessScaler() const;
    bool updateThicknessScaler(int border, int diameter);
    int getShapeMaxAvailableLength(const KStyleOptionLiteProgress* option) const;
    static QPointF getCenterPointF(const QRectF& rect);
    void showStartupAnimation();
    void showDisappearAnimation();

private Q_SLOTS:
    void onValueChanged(int value);

private:
    QSize actualSize(const QSize& size) const;
    int textWidth() const;

    class Private;
    const std::unique_ptr<Private> d;
};
