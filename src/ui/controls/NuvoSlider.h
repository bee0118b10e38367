#pragma once

#include "ui/draw/style/INuvoStyleOptionDrawer.h"
#include "ui/skin/ThemedWidget.h"

#include <QAbstractSlider>
#include <QSlider>

#include <memory>

class KStyleOptionLiteSlider;

// A slider with a round handle on a thin track. It stores both a whole number and a value with decimals. It
// can have a base range, which is wider than its range. Percentages then refer to the base range.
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
    // Returns the thickness of the track.
    int thickness() const;
    void setThickness(int thickness);
    QSize handleSize() const;
    void setHandleSize(const QSize& size);
    // Sets the handle's size to the theme's.
    void updateSize();
    QRect handleGeometry() const;
    // Returns whether the track fills the whole length, so that the handle doesn't extend beyond its ends.
    bool isFullStrenchStyle() const;
    void setFullStrenchStyle(bool full);
    // Returns whether a click beside the handle moves the handle there.
    bool isClickingLocatable() const;
    void setClickingLocatable(bool locatable);
    // Returns where tick marks are. Only the application's style draws them.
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

    // Returns the position from 0 to 1, in the base range if there is one. setPercentageValue() treats a
    // value above 1 as percent.
    double percentageValue() const;
    void setPercentageValue(double share);
    // Returns the position from 0 to 100.
    int percentageIntValue() const;
    void setPercentageIntValue(int percentage);
    double percentageSingleStep() const;

    QSize sizeHint() const override;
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
    virtual double getSlidePercentage(const KStyleOptionLiteSlider* option) const;
    // Returns the track's visible rectangle, which is mirrored in layouts from right to left.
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
    // Returns whether the position is on the handle, or above or below it.
    bool isOnHandle(const QPoint& position) const;
    void updateHandleHover(const QPoint& position);
    void updateStyleHover(const QEvent& event);

    class Private;
    const std::unique_ptr<Private> d;
};
