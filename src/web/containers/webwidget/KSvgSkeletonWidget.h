#pragma once

#include "platform/Export.h"

#include <QWidget>

// Stands in for a page that loads: a drawing of its outlines on the skin's ground for content. Whoever shows
// the page owns it.
class CORVANE_EXPORT KSvgSkeletonWidget : public QWidget
{
    Q_OBJECT

public:
    // The margins around the drawing are in design pixels. What isn't a drawing leaves the ground alone.
    KSvgSkeletonWidget(const QString& svgPath, const QMargins& margins, QWidget* parent);
    ~KSvgSkeletonWidget() override;

    static bool isValidSvgFile(const QString& path);

protected:
    void paintEvent(QPaintEvent* event) override;
};
