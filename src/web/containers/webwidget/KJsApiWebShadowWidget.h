#pragma once

#include "ui/windows/NuvoOuterShadow.h"

#include <QVariantMap>

// The shadow of a web widget that is a window, with a rounded frame between the page and the shadow. It
// follows its host and is deleted with it.
class CORVANE_EXPORT KJsApiWebShadowWidget : public NuvoOuterShadow
{
    Q_OBJECT

public:
    explicit KJsApiWebShadowWidget(QWidget* host);
    ~KJsApiWebShadowWidget() override;

    // Sets the look. "radius", "offsetX", "offsetY", "blurRadius" and "spreadRadius" are in design pixels.
    // "radius" is both the radius and the width of the frame. The colours are "shadowColor", "fillColor" and
    // "borderColor", and "darkFillColor" and "darkBorderColor" in dark skins. "zqFillColor" and
    // "zqBorderColor" are names of the skin's colours, which are preferred.
    void init(const QVariantMap& params);

public Q_SLOTS:
    // Sets whether the user can resize the host by its frame.
    void setResizeable(bool resizeable);
    // Sets the fill colour for all skins. If `color` isn't valid, uses white.
    void updateFillColor(QColor color);

private:
    class FramedShadow;
    FramedShadow* const m_shadow;
};
