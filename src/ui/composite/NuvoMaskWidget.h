#pragma once

#include "platform/Export.h"

#include <QWidget>

#include <memory>

// Darkens another widget and blocks clicks on it, for example below a dialog inside a page. From showMask()
// on, it follows the widget's size. The keyboard still reaches what it covers.
class CORVANE_EXPORT NuvoMaskWidget : public QWidget
{
    Q_OBJECT

public:
    // Covers target, which becomes the parent, with black. alpha is from 0 to 255.
    explicit NuvoMaskWidget(QWidget* target, int alpha = 128);
    ~NuvoMaskWidget() override;

    void showMask();
    void hideMask();
    // Follows the target's size and visibility without being shown.
    void traceTargetEvents();
    // Sets whether only the target's size is followed and the owner places the mask.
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
