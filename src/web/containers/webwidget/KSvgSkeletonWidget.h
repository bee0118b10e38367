#pragma once

#include "platform/Export.h"

#include <QWidget>

// Replaces a page while it loads, with a drawing of its outlines on the skin's background. Owned by the
// widget that shows the page.
class CORVANE_EXPORT KSvgSkeletonWidget : public QWidget
{
    Q_OBJECT

public:
    // Creates the widget. `margins` are in design pixels. If the file isn't a drawing, only the background is
    // visible.
    KSvgSkeletonWidget(const QString& svgPath, const QMargins& margins, QWidget* parent);
    ~KSvgSkeletonWidget() override;

    static bool isValidSvgFile(const QString& path);

protected:
    void paintEvent(QPaintEvent* event) override;
};
