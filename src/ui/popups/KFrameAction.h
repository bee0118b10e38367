#pragma once

#include "ui/popups/IKFrameButton.h"
#include "ui/popups/KAction.h"

#include <QCursor>
#include <QMargins>
#include <QStyle>

#include <memory>

class KStyleOptionFrameAction;

// A button that has no widget of its own, for example in a title bar. It has an icon, a text and a background
// that reacts to the mouse. The widget that shows the button paints it, and sets its place and state.
class CORVANE_EXPORT KFrameAction : public KAction, public IKFrameButton
{
    Q_OBJECT
    Q_INTERFACES(IKFrameButton)

public:
    explicit KFrameAction(QObject* parent);
    KFrameAction(QObject* parent, const QIcon& icon, const QString& text);
    ~KFrameAction() override;

    // Returns the button's rectangle in the widget that shows it.
    QRect rect() const;
    void setRect(const QRect& rect);
    int left() const { return rect().left(); }
    int top() const { return rect().top(); }
    int right() const { return rect().right(); }
    int bottom() const { return rect().bottom(); }
    // Returns the size that was set, or else that of rect().
    QSize size() const;
    void setSize(const QSize& size);
    int width() const { return size().width(); }
    int height() const { return size().height(); }
    // Returns the size that was set, or else the button's size.
    QSize iconSize() const;
    void setIconSize(const QSize& size);
    QMargins contentMargins() const;
    void setContentMargis(const QMargins& margins);
    // Returns the distance between icon and text.
    int spacing() const;
    void setSpacing(int spacing);

    // Returns the radius of the corners in design pixels.
    int borderRadius() const;
    void setBorderRadius(int radius);
    int borderWidth() const;
    void setBorderWidth(int width);
    QColor borderColor() const;
    void setBorderColor(const QColor& color);
    // Returns which corners are round.
    int roundFlag() const;
    void setRoundFlag(int flags);
    bool drawBackground() const;
    void setDrawBackgroud(bool draw);
    int alignment() const;
    void setAlignment(int alignment);
    // Returns the background colours for the states normal, hovered and pressed. The theme's have priority.
    QList<QColor> bgColors() const;
    void setBgColors(const QList<QColor>& colors);
    QList<QColor> foreColors() const;
    void setForeColors(const QList<QColor>& colors);

    QCursor cursor() const;
    void setCursor(const QCursor& cursor);
    bool enableToolTip() const;
    void setEnableToolTip(bool enable);
    // Returns the delay of the tool tip in milliseconds. If it is below 1, the widget that shows the button
    // decides.
    int hoverTime() const;
    void setHoverTime(int milliseconds);
    // Returns the number by which the widget identifies the button.
    int type() const;
    void setType(int type);

    QStyle::State state() const;
    void setState(QStyle::State state);
    void appendState(QStyle::StateFlag flag);
    void removeState(QStyle::StateFlag flag);

    void paint(QPainter* painter, const KStyleOptionAction* option) const override;

Q_SIGNALS:
    void sizeChanged(const QSize& oldSize, const QSize& newSize);
    void stateChanged(const QStyle::State& oldState, const QStyle::State& newState);

protected:
    virtual void initStyleOption(KStyleOptionFrameAction* option) const;
    static QColor parseColor(const QList<QColor>& colors, QStyle::State state, const QColor& fallback);

private:
    struct Private;
    const std::unique_ptr<Private> d;
};
