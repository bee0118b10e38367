#pragma once

#include "platform/Export.h"

#include <QAbstractButton>
#include <QTimer>

// The button at one end of a strip that is longer than its place. The application's style draws it.
class CORVANE_EXPORT KScrollWidgetArrow : public QAbstractButton
{
    Q_OBJECT

public:
    KScrollWidgetArrow(QWidget* parent, Qt::ArrowType arrowType);

    // As in a window from left to right.
    Qt::ArrowType arrowType() const;
    // Along the strip, in pixels of the screen.
    void setArrowSize(int size);
    virtual int arrowSize() const;
    // The same in design pixels, which follow the screen.
    virtual void setDefaultArrowSize(int size);
    virtual int defaultArrowSize() const;
    // Free room beside the arrow; arrowSize() counts it in.
    int spaceSize() const;
    void setSpaceSize(int size);
    void setRoundFlags(int flags);
    // Takes its place and draws nothing.
    bool transparentMode() const;
    void setTransparentMode(bool transparent);

    void setVisible(bool visible) override;
    // Shows the arrow a little later, unless it is shown or hidden meanwhile.
    void delayShow();

protected:
    void changeEvent(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void hideEvent(QHideEvent* event) override;

private:
    bool isVertical() const;
    void updateIcon();
    void onRespondToDelayShow();

    const Qt::ArrowType m_arrowType;
    QTimer m_delayTimer;
    int m_arrowSize = 15;
    int m_defaultArrowSize = 0;
    int m_spaceSize = 0;
    int m_roundFlags = 0;
    bool m_transparentMode = false;
};
