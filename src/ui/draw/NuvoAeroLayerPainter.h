#pragma once

#include "platform/Export.h"
#include "ui/draw/NuvoLayerPainter.h"

#include <QPointer>

// Paints one widget for the length of a paint event, in the suite's styled look. A widget that lies in a
// standalone window of NuvoAero gets translucent, so that the window's background shows through. A registered
// window gets its background from drawLayer; a subordinate one the piece of the standalone window's that lies
// behind it. All others are painted as by any painter.
class CORVANE_EXPORT NuvoAeroLayerPainter : public KDrawHelper::NuvoLayerPainter
{
public:
    // The same opacity for a painter that there is already. The painter is saved, and restored at the end.
    class CORVANE_EXPORT Modifier
    {
    public:
        Modifier(QPainter* painter, double opacity);
        ~Modifier();
        Q_DISABLE_COPY(Modifier)

    private:
        QPainter* const m_painter;
        QPointer<QWidget> m_widget;
    };

    NuvoAeroLayerPainter(QWidget* widget, double opacity);
    ~NuvoAeroLayerPainter() override;

    void drawLayer(const QRect& rect, const QString& themeClass, const QStyleOption* option,
                   const KDrawHelper::KDrawBackGroundExArgs* args) override;
    bool isLayerBackground() const override;
    // What drawLayer does, with another painter that paints the window.
    static void drawLayer(QPainter* painter, const QWidget* window, const QRect& rect,
                          const QString& themeClass, const QStyleOption* option,
                          const KDrawHelper::KDrawBackGroundExArgs* args);

    bool isLayerEnabled() const;
    void setLayerEnabled(bool enabled);
    // True when the widget has become or stopped being a registered window, and looks another way now.
    bool needRefreshLayer();

private:
    void setLayerOpacity(double opacity);

    const QPointer<QWidget> m_widget;
    double m_opacity = 1;
    bool m_isEnabled = false;
    bool m_isTransparent = false; // asked for without any opacity
    bool m_isLayerBackground = false;
};
