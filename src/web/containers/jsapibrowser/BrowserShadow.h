#pragma once

#include "ui/windows/NuvoBoxShadow.h"

// The soft shadow around a page's own window. If the sharpness is larger than the size, it starts under the
// window's edge. Lengths are in design pixels.
class CORVANE_TEST_EXPORT BrowserShadow : public NuvoBoxShadow
{
public:
    struct Look
    {
        int size = 10;      // width outside the window
        int sharpness = 12; // length over which it fades out
        int darkness = 64;  // alpha of the darkest part
        quint32 color = 0;  // 0x00bbggrr
    };

    explicit BrowserShadow(QObject* parent);

    const Look& look() const { return m_look; }
    // Sets the look. Values that are too large are reduced.
    void setLook(const Look& look);

    QMargins shadowMargins() const override;
    void draw(QPainter* painter, const QRect& window) const override;

private:
    Look m_look;
};
