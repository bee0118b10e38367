#pragma once

#include "platform/Export.h"
#include "ui/draw/NuvoLayerPainter.h"

#include <QPointer>

// A painter for one widget and one paint event, in the suite's styled look. A widget in a standalone window
// of NuvoAero is painted translucent, so that the window's background is visible. If the widget is a
// registered window, drawLayer() paints its background. The background of a subordinate window, such as a
// menu, continues that of its standalone window. Other widgets are painted as usual.
class CORVANE_EXPORT NuvoAeroLayerPainter : public KDrawHelper::NuvoLayerPainter
{
public:
    // Applies the opacity to an existing painter while this object exists. Saves and restores the painter.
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
    // Paints the window's background with another painter.
    static void drawLayer(QPainter* painter, const QWidget* window, const QRect& rect,
                          const QString& themeClass, const QStyleOption* option,
                          const KDrawHelper::KDrawBackGroundExArgs* args);

    bool isLayerEnabled() const;
    void setLayerEnabled(bool enabled);
    // Returns whether the widget has been registered or unregistered as a window, which changes its look.
    bool needRefreshLayer();

private:
    void setLayerOpacity(double opacity);

    const QPointer<QWidget> m_widget;
    double m_opacity = 1;
    bool m_isEnabled = false;
    bool m_isTransparent = false; // whether the requested opacity is 0
    bool m_isLayerBackground = false;
};
