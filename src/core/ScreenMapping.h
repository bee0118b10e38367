#pragma once

#include <QRect>
#include <QVector>

// A screen in its own pixels and in the coordinates of widgets.
struct ListedScreen
{
    QRect awareRect;   // in screen pixels
    QRect unawareRect; // in the coordinates of widgets
    double scale = 0;
    bool isPrimary = false;

    bool contains(const QPointF& point) const
    {
        return QRectF(awareRect).contains(point) || QRectF(unawareRect).contains(point);
    }
};

// Moves rectangles between screens with different scales. Stores the screens of the last rectangles, so that
// a rectangle that follows the mouse is scaled only once, when it reaches another screen.
class ScreenMapping
{
public:
    QRect map(const QVector<ListedScreen>& screens, const QRect& rect, const QRect& reference,
              bool historyOnly);
    // Call after a change of the screens.
    void forgetPrevious() { m_previous = {}; }

private:
    struct Pair
    {
        QRect rect;
        QRect reference;
    };

    void remember(const Pair& pair, bool historyOnly);

    Pair m_current;
    Pair m_previous;
};
