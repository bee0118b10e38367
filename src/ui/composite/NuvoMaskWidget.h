#pragma once

#include "platform/Export.h"

#include <QWidget>

#include <memory>

// Darkens another widget and blocks clicks on it, for example below a dialog inside a page. After showMask(),
// the mask follows the widget's size. The widget can still get key events.
class CORVANE_EXPORT NuvoMaskWidget : public QWidget
{
    Q_OBJECT

public:
    // Covers `target` with black and becomes its child. `alpha` is from 0 to 255.
    explicit NuvoMaskWidget(QWidget* target, int alpha = 128);
    ~NuvoMaskWidget() override;

    void showMask();
    void hideMask();
    // Starts to follow the target's size and visibility, but doesn't show the mask.
    void traceTargetEvents();
    // Sets whether the owner places the mask. Only the mask's size then follows the target.
    void setEmbeddingMode(bool embedding);
    // Sets the width of the uncovered part on each side.
    void setMargin(const QMargins& margins);
    int getMaskAlpha() const;
    void setMaskAlpha(int alpha);
    void setMaskColor(const QColor& color);
    // Sets whether the mask is shown each time the target is shown.
    void setDelayShow(bool delayed);

Q_SIGNALS:
    void clicked();

protected:
    QColor getColor() const;
    bool eventFilter(QObject* watched, QEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    void updateMaskArea();

    class Private;
    const std::unique_ptr<Private> d;
};
