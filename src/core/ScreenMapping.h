#pragma once

#include <QRect>
#include <QVector>

// A screen in both kinds of coordinates.
struct ListedScreen
{
    QRect awareRect;   // in its own pixels
    QRect unawareRect; // as widgets see it
    double scale = 0;
    bool isPrimary = false;

    bool contains(const QPointF& point) const
    {
        return QRectF(awareRect).contains(point) || QRectF(unawareRect).contains(point);
    }
};

// Moves rectangles between screens of different scale. Remembers on which screens the last ones were, since a
// rectangle that follows the pointer is rescaled once, when it changes over.
class ScreenMapping
{
public:
    QRect map(const QVector<ListedScreen>& screens, const QRect& rect, const QRect& reference,
              bool historyOnly);
    // After a change of the screens.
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
