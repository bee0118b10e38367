#pragma once

#include "platform/Export.h"

#include <QSize>
#include <QString>

class QObject;
class QWidget;

// The size and position of an app's frame. They are read from a widget's dynamic properties "widgetSize", a
// list of width and height in design pixels, and "widgetPosType", which is "screen" or "window".
class CORVANE_EXPORT KAppProxyWidgetSizePosition
{
public:
    enum PosType : int { NoMove = 0, ScreenCenter = 1, WindowCenter = 2 };

    explicit KAppProxyWidgetSizePosition(const QObject* object);
    // posType is a value of "widgetPosType". `size` is in screen pixels.
    KAppProxyWidgetSizePosition(const QString& posType, const QSize& size);

    // Returns the size in screen pixels, or an invalid size if none is set.
    QSize widgetSize() const { return m_size; }

    void adjustSize(QWidget* widget) const;
    void adjustPosition(QWidget* widget) const;
    void adjustSizeAndPosition(QWidget* widget) const;

private:
    PosType m_posType;
    QSize m_size;
};
