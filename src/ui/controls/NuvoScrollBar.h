#pragma once

#include "platform/Export.h"

#include <QScrollBar>
#include <QStyle>

#include <memory>

class QAbstractScrollArea;

// A scroll bar with the look and the sizes of its theme class, with or without step buttons. It is a part of
// a scroll area or floats over one. Settings made by the program have priority over the theme's.
class CORVANE_EXPORT NuvoScrollBar : public QScrollBar
{
    Q_OBJECT
    Q_PROPERTY(int spacing READ spacing WRITE setSpacing)
    Q_PROPERTY(int thickness READ thickness WRITE setThickness)
    Q_PROPERTY(bool subLineButtonVisible READ subLineButtonVisible WRITE setSubLineButtonVisible)
    Q_PROPERTY(bool addLineButtonVisible READ addLineButtonVisible WRITE setAddLineButtonVisible)

public:
    explicit NuvoScrollBar(QWidget* parent = nullptr);
    explicit NuvoScrollBar(Qt::Orientation orientation, QWidget* parent = nullptr);
    ~NuvoScrollBar() override;

    // Returns the spacing in screen pixels.
    int spacing() const;
    void setSpacing(int spacing);
    int thickness() const;
    void setThickness(int thickness);
    QMargins sliderContentsMargins() const;
    void setSliderContentsMargins(const QMargins& margins);

    bool subLineButtonVisible() const;
    void setSubLineButtonVisible(bool visible);
    bool addLineButtonVisible() const;
    void setAddLineButtonVisible(bool visible);
    // Returns whether the handle is hidden while there is nothing to scroll.
    bool getTransparentAsNotNeeded() const;
    void setTransparentAsNotNeeded(bool transparent);

    // Returns the scroll area whose background the bar uses if its theme class has none. By default, it is
    // the area that contains the bar.
    QAbstractScrollArea* parentScrollArea() const;
    void setParentScrollArea(QAbstractScrollArea* area);
    void setThemeClassName(const QString& themeClass);

    void stopRepeatAction();

    virtual QString themeClassName() const;
    // Returns the rectangle for a floating bar. `rect` is the one that was requested.
    virtual QRect actualRect(const QRect& rect);
    QSize sizeHint() const override;

protected:
    virtual void draw(QPainter* painter, const QStyleOptionSlider* option) const;
    virtual void drawBackground(QPainter* painter, const QStyleOptionSlider* option) const;
    virtual void drawSlider(QPainter* painter, const QStyleOptionSlider* option) const;
    virtual void drawButtons(QPainter* painter, const QStyleOptionSlider* option) const;
    // Returns the length of the handle. `extent` is the length that the buttons take up.
    virtual int scrollableSize(const QStyleOptionSlider* option, int extent) const;

    QRect subControlRect(const QStyleOptionSlider* option, QStyle::SubControl control) const;
    QColor buttonBackgroundColor(const QStyleOptionSlider* option, QStyle::SubControl button) const;
    QColor sliderBackgroundColor(const QStyleOptionSlider* option) const;
    void ensureScrollAreaPointer();

    bool event(QEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void contextMenuEvent(QContextMenuEvent* event) override;

private:
    void onThemeClassChanged(const QString& themeClass);
    int themeThickness(const QString& themeClass) const;
    QMargins themeMargins(const QString& themeClass, const QString& prefix) const;
    QMargins turned(const QMargins& margins) const;

    bool isHorizontal() const;
    int along(const QPoint& position) const;
    int along(const QSize& size) const;
    QRect room(const QStyleOptionSlider& option) const;
    // Returns the handle's rectangle with the margins around its painted part.
    QRect handleBand(const QStyleOptionSlider& option) const;

    QStyle::SubControl hitTest(const QPoint& position) const;
    QRect controlRect(QStyle::SubControl control) const;
    void updateHover(const QPoint& position);
    void activateControl(QStyle::SubControl control, int threshold);
    int valueAt(int position) const;
    void moveWithHandle(const QPoint& position);
    void moveFromButton(const QPoint& position);

    class Private;
    const std::unique_ptr<Private> d;
};
