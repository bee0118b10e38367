#pragma once

#include "platform/Export.h"

#include <QAbstractButton>
#include <QTimer>

// The arrow button at an end of a KScrollWidget. The application's style draws it.
class CORVANE_EXPORT KScrollWidgetArrow : public QAbstractButton
{
    Q_OBJECT

public:
    KScrollWidgetArrow(QWidget* parent, Qt::ArrowType arrowType);

    // Returns the direction of the arrow in layouts from left to right.
    Qt::ArrowType arrowType() const;
    // Sets the length along the strip, in screen pixels.
    void setArrowSize(int size);
    virtual int arrowSize() const;
    // Sets the length along the strip, in design pixels.
    virtual void setDefaultArrowSize(int size);
    virtual int defaultArrowSize() const;
    // Returns the free space beside the arrow, which is a part of arrowSize().
    int spaceSize() const;
    void setSpaceSize(int size);
    void setRoundFlags(int flags);
    // Returns whether the arrow is invisible but keeps its place.
    bool transparentMode() const;
    void setTransparentMode(bool transparent);

    void setVisible(bool visible) override;
    // Shows the arrow after a short delay, unless it is shown or hidden before that.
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
