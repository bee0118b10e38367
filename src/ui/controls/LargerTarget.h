#pragma once

#include <QObject>
#include <QPointer>
#include <QRect>
#include <QVector>
#include <QWidget>

class QAbstractButton;
class QMouseEvent;

// Lets people hit a button that is drawn smaller than a fingertip: a click just beside it counts, too, as
// long as nothing else is shown there. What lies there belongs to the button's parents, which pass it on. The
// button owns this and lets its hitButton() ask for the area.
class LargerTarget : public QObject
{
    Q_OBJECT

public:
    explicit LargerTarget(QAbstractButton* button);

    // In the button's own pixels.
    QRect area() const;

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void watchParents();
    bool passOn(QWidget* from, const QMouseEvent& event);

    QAbstractButton* const m_button;
    QVector<QPointer<QWidget>> m_parents;
    QPointer<QWidget> m_pressedParent;
};
