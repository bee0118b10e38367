#pragma once

#include "platform/Export.h"

#include <QWidget>

class QSvgRenderer;

// Shows an SVG image, which may be animated, scaled to its whole area.
class CORVANE_EXPORT KSvgWidget : public QWidget
{
    Q_OBJECT

public:
    explicit KSvgWidget(QWidget* parent = nullptr);
    explicit KSvgWidget(const QString& file, QWidget* parent = nullptr);
    ~KSvgWidget() override;

    // Returns the renderer, which the widget owns.
    QSvgRenderer* renderer() const;

    QSize sizeHint() const override;

public Q_SLOTS:
    void load(const QString& file);
    void load(const QByteArray& contents);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QSvgRenderer* const m_renderer;
};
