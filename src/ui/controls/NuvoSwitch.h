#pragma once

#include "ui/draw/style/INuvoStyleOptionDrawer.h"
#include "ui/skin/ThemedWidget.h"

#include <QAbstractButton>

#include <memory>

class KStyleOptionLiteButton;

// A switch with a knob that slides between the ends of its track. The switch is on when the knob is at the
// top, or on the side where lines of text end. If the appearance is inverted, it is on at the other end.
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
    // Returns the fixed length, which also determines the thickness. If it is 0, the layout determines the
    // size.
    int fixedSizeLength() const;
    void setFixedSizeLength(int length);
    static int idealPerpendicularLength(int length);

    // Returns how long the knob takes to reach the other end, in milliseconds. 0 moves it immediately.
    int toggleAnimationDuration() const;
    void seToggleAnimationDuration(int duration);
    // Returns whether the user can drag the knob.
    bool isSnappingDragMode() const;
    void setSnappingDragMode(bool enabled);
    // Returns whether a click changes the state. Otherwise, the program must do it when clicked() is emitted.
    bool isEnableCheckStateOnClick() const;
    void setCheckStateModeOnClick(bool enabled);

    QSize sizeHint() const override;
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
    // Called when the mouse is pressed on the switch. The position (-1, -1) ends a drag without changing the
    // state.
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
