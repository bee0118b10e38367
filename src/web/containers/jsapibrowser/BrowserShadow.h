#pragma once

#include "ui/windows/NuvoBoxShadow.h"

// The soft shadow round a page's own window. It begins under the window's edge where the sharpness is larger
// than the size. Lengths are those of the design.
class CORVANE_TEST_EXPORT BrowserShadow : public NuvoBoxShadow
{
public:
    struct Look
    {
        int size = 10;      // how far it reaches
        int sharpness = 12; // over what length it fades
        int darkness = 64;  // the alpha of its darkest part
        quint32 color = 0;  // 0x00bbggrr
    };

    explicit BrowserShadow(QObject* parent);

    const Look& look() const { return m_look; }
    // Within what can be seen and drawn quickly.
    void setLook(const Look& look);

    QMargins shadowMargins() const override;
    void draw(QPainter* painter, const QRect& window) const override;

private:
    Look m_look;
};
