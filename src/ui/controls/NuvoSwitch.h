#pragma once

#include "ui/draw/style/INuvoStyleOptionDrawer.h"
#include "ui/skin/ThemedWidget.h"

#include <QAbstractButton>

#include <memory>

class KStyleOptionLiteButton;

// Turns something on and off: a knob that slides from one end of its track to the other. On is where a line
// ends or at the top, and at the other end where the appearance is inverted.
class CORVANE_EXPORT NuvoSwitch : public ThemedWidget<QAbstractButton>, public INuvoStyleOptionDrawer
{
    Q_OBJECT
    Q_INTERFACES(INuvoStyleOptionDrawer)
    Q_PROPERTY(QString themeClass READ themeClassName WRITE applyThemeClass)
    Q_PROPERTY(Qt::Orientation orientation READ orientation WRITE setOrientation)
    Q_PROPERTY(bool invertedAppearance READ invertedAppearance WRITE setInvertedAppearance)
    Q_PROPERTY(int fixedSizeLength READ fixedSizeLength WRITE setFixedSizeLength)
    Q_PROPERTY(int toggleAnimationDuration READ toggleAnimationDuration WRITE seToggleAnimationDuration)
    Q_PROPERTY(bool snappingDragMode READ isSnappingDragMode WRITE setSnappingDragMode)
    Q_PROPERTY(bool checkStateOnClick READ isEnableCheckStateOnClick WRITE setCheckStateModeOnClick)

public:
    explicit NuvoSwitch(QWidget* parent = nullptr, Qt::Orientation orientation = Qt::Horizontal,
                        NuvoThemeSupports::SizeType sizeType = NuvoThemeSupports::ST_Large);
    ~NuvoSwitch() override;

    Qt::Orientation orientation() const;
    void setOrientation(Qt::Orientation orientation);
    bool invertedAppearance() const;
    void setInvertedAppearance(bool inverted);
    // The thickness follows from it; 0 leaves the size to the layout.
    int fixedSizeLength() const;
    void setFixedSizeLength(int length);
    static int idealPerpendicularLength(int length);

    // Milliseconds in which the knob gets to the other end; 0 puts it there at once.
    int toggleAnimationDuration() const;
    void seToggleAnimationDuration(int duration);
    // The knob can be drawn to either end.
    bool isSnappingDragMode() const;
    void setSnappingDragMode(bool enabled);
    // Without it a click only tells the program, which decides on the state.
    bool isEnableCheckStateOnClick() const;
    void setCheckStateModeOnClick(bool enabled);

    QSize minimumSizeHint() const override;
    void styledDraw(const QStyleOption* option, QPainter* painter) const override;

protected:
    virtual void cancelSnapping();
    virtual void draw(const KStyleOptionLiteButton* option, QPainter* painter) const;
    virtual void drawBackground(QPainter* painter, const KStyleOptionLiteButton* option,
                                const QRect& rect) const;
    virtual void drawContent(QPainter* painter, const KStyleOptionLiteButton* option,
                             const QRect& rect) const;
    virtual void drawFocusBorder(QPainter* painter, const KStyleOptionLiteButton* option) const;
    virtual void initStyleOption(KStyleOptionLiteButton& option) const;
    // Points of the switch; (-1, -1) ends a drag without a decision.
    virtual void handleSnapDetect(const QPoint& position);
    virtual void handleSnapMoving(const QPoint& position);
    virtual void handleSnapRelease(const QPoint& position);

    bool event(QEvent* event) override;
    bool eventFilter(QObject* watched, QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    bool hitButton(const QPoint& position) const override;
    void nextCheckState() override;

protected Q_SLOTS:
    void onFocusBorderStateChanged(bool visible) override;
    virtual void onToggled(bool checked);

private:
    bool isHorizontal() const;
    QPoint knobTarget(bool checked) const;
    void putKnob(const QPoint& target);
    void applyFixedSize();

    class Private;
    const std::unique_ptr<Private> d;
};
