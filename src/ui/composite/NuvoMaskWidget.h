#pragma once

#include "platform/Export.h"

#include <QWidget>

#include <memory>

// Darkens another widget and takes its clicks, such as below a dialog inside a page. From showMask on it
// follows that widget's size.
class CORVANE_EXPORT NuvoMaskWidget : public QWidget
{
    Q_OBJECT

public:
    // The target is its parent. The alpha is that of black, from 0 to 255.
    explicit NuvoMaskWidget(QWidget* target, int alpha = 128);
    ~NuvoMaskWidget() override;

    void showMask();
    void hideMask();
    // Follows the target without being shown.
    void traceTargetEvents();
    // Leaves the mask where the owner puts it; only its size follows.
    void setEmbeddingMode(bool embedding);
    // What stays uncovered on each side.
    void setMargin(const QMargins& margins);
    int getMaskAlpha() const;
    void setMaskAlpha(int alpha);
    void setMaskColor(const QColor& color);
    // Shows itself whenever the target is shown.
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
