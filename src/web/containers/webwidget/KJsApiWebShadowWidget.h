#pragma once

#include "ui/windows/NuvoOuterShadow.h"

#include <QVariantMap>

// The shadow of a web widget that is a window of its own, with a rounded frame between page and shadow. It
// follows its host and goes with it.
class CORVANE_EXPORT KJsApiWebShadowWidget : public NuvoOuterShadow
{
    Q_OBJECT

public:
    explicit KJsApiWebShadowWidget(QWidget* host);
    ~KJsApiWebShadowWidget() override;

    // Lengths are in design pixels: "radius" (of the frame, and its width), "offsetX", "offsetY",
    // "blurRadius", "spreadRadius". Colours: "shadowColor"; "fillColor" and "borderColor", in dark skins
    // "darkFillColor" and "darkBorderColor"; "zqFillColor" and "zqBorderColor" name the skin's own, which go
    // before.
    void init(const QVariantMap& params);

public Q_SLOTS:
    // Whether the user can resize the host by its frame.
    void setResizeable(bool resizeable);
    // In every skin. White if the colour isn't valid.
    void updateFillColor(QColor color);

private:
    class FramedShadow;
    FramedShadow* const m_shadow;
};
