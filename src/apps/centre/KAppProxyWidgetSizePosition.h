#pragma once

#include "platform/Export.h"

#include <QSize>
#include <QString>

class QObject;
class QWidget;

// The size and the place that an app's frame is to have. A widget says so in the dynamic properties
// "widgetSize", a list of two design pixels, and "widgetPosType", "screen" or "window".
class CORVANE_EXPORT KAppProxyWidgetSizePosition
{
public:
    enum PosType : int { NoMove = 0, ScreenCenter = 1, WindowCenter = 2 };

    explicit KAppProxyWidgetSizePosition(const QObject* object);
    // In pixels of the screen.
    KAppProxyWidgetSizePosition(const QString& posType, const QSize& size);

    // Invalid where nobody says it.
    QSize widgetSize() const { return m_size; }

    void adjustSize(QWidget* widget) const;
    void adjustPosition(QWidget* widget) const;
    void adjustSizeAndPosition(QWidget* widget) const;

private:
    PosType m_posType;
    QSize m_size;
};
