#pragma once

#include "ui/draw/style/INuvoStyleOptionDrawer.h"
#include "ui/skin/ThemedWidget.h"

#include <QAbstractSlider>
#include <QSlider>

#include <memory>

class KStyleOptionLiteSlider;

// A slider with a round handle on a thin track. Beside the whole number of every slider it keeps a value with
// decimals, and gives it as a share of its range or of a base range that the range can't leave.
class CORVANE_EXPORT NuvoSlider : public ThemedWidget<QAbstractSlider>, public INuvoStyleOptionDrawer
{
    Q_OBJECT
    Q_INTERFACES(INuvoStyleOptionDrawer)
    Q_PROPERTY(QString themeClass READ themeClassName WRITE setThemeClassName)
    Q_PROPERTY(int borderRadius READ borderRadius WRITE setBorderRadius)
    Q_PROPERTY(int roundFlag READ roundFlag WRITE setRoundFlag)
    Q_PROPERTY(int thickness READ thickness WRITE setThickness)
    Q_PROPERTY(QSize handleSize READ handleSize WRITE setHandleSize)
    Q_PROPERTY(bool clickingLocatable READ isClickingLocatable WRITE setClickingLocatable)
    Q_PROPERTY(bool fullStrenchStyle READ isFullStrenchStyle WRITE setFullStrenchStyle)
    Q_PROPERTY(double percentageValue READ percentageValue WRITE setPercentageValue)
    Q_PROPERTY(int minimum READ minimum WRITE setMinimum)
    Q_PROPERTY(int maximum READ maximum WRITE setMaximum)
    Q_PROPERTY(int baseRangeMinValue READ baseRangeMinValue WRITE setBaseRangeMinValue)
    Q_PROPERTY(int baseRangeMaxValue READ baseRangeMaxValue WRITE setBaseRangeMaxValue)

public:
    explicit NuvoSlider(QWidget* parent = nullptr, Qt::Orientation orientation = Qt::Horizontal);
    ~NuvoSlider() override;

    Qt::Alignment alignment() const;
    void setAlignment(Qt::Alignment alignment);
    int borderRadius() const;
    void setBorderRadius(int radius);
    int roundFlag() const;
    void setRoundFlag(int flag);
    // Of the track.
    int thickness() const;
    void setThickness(int thickness);
    QSize handleSize() const;
    void setHandleSize(const QSize& size);
    // Takes the handle's size from the theme.
    void updateSize();
    QRect handleGeometry() const;
    // The track fills the whole length, and the handle doesn't stand out at its ends.
    bool isFullStrenchStyle() const;
    void setFullStrenchStyle(bool full);
    // A click beside the handle moves it there.
    bool isClickingLocatable() const;
    void setClickingLocatable(bool locatable);
    // Only where the application's style draws the slider.
    QSlider::TickPosition tickPosition() const;
    void setTickPosition(QSlider::TickPosition position);
    int tickInterval() const;
    void setTickInterval(int interval);

    void setMinimum(int minimum);
    void setMaximum(int maximum);
    void setBaseRange(int minimum, int maximum);
    int baseRangeMinValue() const;
    void setBaseRangeMinValue(int value);
    int baseRangeMaxValue() const;
    void setBaseRangeMaxValue(int value);
    qint64 valueRange() const;

    // 0 to 1, of the base range where there is one. A share above 1 is a percentage.
    double percentageValue() const;
    void setPercentageValue(double share);
    // 0 to 100
    int percentageIntValue() const;
    void setPercentageIntValue(int percentage);
    double percentageSingleStep() const;

    QSize minimumSizeHint() const override;
    void styledDraw(const QStyleOption* option, QPainter* painter) const override;
    QRect styledAdjustedFocusRect(const QRect& rect) override;
    int styledAdjustedFocusBorderRadius(int radius) const override;

public Q_SLOTS:
    void setOrientation(Qt::Orientation orientation);
    void setRange(int minimum, int maximum);
    void setValue(int value);
    void setValue(double value);

Q_SIGNALS:
    void valueChanged(double value);

protected:
    virtual void draw(const KStyleOptionLiteSlider* option, QPainter* painter) const;
    virtual void drawSlideBar(const KStyleOptionLiteSlider* option, QPainter* painter, const QRect& bar,
                              double share, const QRect& handle) const;
    virtual void drawSlideHandle(const KStyleOptionLiteSlider* option, QPainter* painter,
                                 const QRect& handle) const;
    virtual void initStyleOption(KStyleOptionLiteSlider& option) const;
    // Places as they are seen, also from right to left.
    virtual double getSlidePercentage(const KStyleOptionLiteSlider* option) const;
    virtual QRect getSlideBarRect(const KStyleOptionLiteSlider* option, bool full) const;
    virtual QSize getSlideHandleSize(const KStyleOptionLiteSlider* option) const;
    virtual QRect getSlideHandleRect(const KStyleOptionLiteSlider* option, const QRect& bar,
                                     double share) const;
    virtual int getSlidePosFromHandleCenter(const KStyleOptionLiteSlider* option, const QPoint& center) const;
    virtual void updateControlStyle(bool useQtStyle);
    void setThemeClassName(const QString& themeClass);

    bool event(QEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void sliderChange(SliderChange change) override;

protected Q_SLOTS:
    void onFocusBorderStateChanged(bool visible) override;
    void onStyleDrawingMethodChanged(bool useQtStyle) override;

private:
    void adaptToOrientation();
    bool hasBaseRange() const;
    void keepInBaseRange();
    // Also above and below it.
    bool isOnHandle(const QPoint& position) const;
    void updateHandleHover(const QPoint& position);
    void updateStyleHover(const QEvent& event);

    class Private;
    const std::unique_ptr<Private> d;
};
