#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QPoint>

class QWidget;

// Lets a finger pull a whole widget out of its place. It belongs to the widget.
class CORVANE_EXPORT KWidgetScroller : public QObject
{
    Q_OBJECT

public:
    explicit KWidgetScroller(QObject* parent = nullptr);
    ~KWidgetScroller() override;

    // Once a widget; the scroller stays with it when it is released.
    static void grabGesture(QWidget* widget);
    static void ungrabGesture(QWidget* widget);
    static KWidgetScroller* getWidgetScroller(const QWidget* widget);

    // Where the widget stands when nobody pulls it.
    QPoint basePos() const { return m_basePosition; }
    void setBasePos(const QPoint& position);
    // Puts the widget below its siblings while it is pulled.
    bool autoLower() const { return m_isAutoLower; }
    void setAutoLower(bool lower) { m_isAutoLower = lower; }

    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    QPoint m_basePosition;
    bool m_hasBase = false;
    bool m_isAutoLower = false;
};
