#pragma once

#include <QObject>
#include <QPointer>
#include <QRect>
#include <QVector>
#include <QWidget>

class QAbstractButton;
class QMouseEvent;

// Makes a small button easier to hit: clicks just beside it press it too, if no other widget is there. Owned
// by the button, whose hitButton() must accept area().
class LargerTarget : public QObject
{
    Q_OBJECT

public:
    explicit LargerTarget(QAbstractButton* button);

    // Returns where clicks press the button, in its own coordinates.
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
