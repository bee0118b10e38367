#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QPoint>

class QWidget;

// Lets a finger pull a widget from its position. Owned by the widget.
class CORVANE_EXPORT KWidgetScroller : public QObject
{
    Q_OBJECT

public:
    explicit KWidgetScroller(QObject* parent = nullptr);
    ~KWidgetScroller() override;

    // Lets a finger pull the widget. Call once per widget. The widget keeps its scroller after
    // ungrabGesture().
    static void grabGesture(QWidget* widget);
    static void ungrabGesture(QWidget* widget);
    static KWidgetScroller* getWidgetScroller(const QWidget* widget);

    // Returns the widget's position when it isn't pulled.
    QPoint basePos() const { return m_basePosition; }
    void setBasePos(const QPoint& position);
    // Returns whether the widget is below its siblings while it is pulled.
    bool autoLower() const { return m_isAutoLower; }
    void setAutoLower(bool lower) { m_isAutoLower = lower; }

    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    QPoint m_basePosition;
    bool m_hasBase = false;
    bool m_isAutoLower = false;
};
