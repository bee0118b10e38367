#pragma once

#include "platform/Export.h"

#include <QMargins>
#include <QPointer>
#include <QWidget>

// Covers a widget, its host, and paints the shadows of widgets inside the host. Created by
// NuvoInnerShadowMaskManager as a child of the host.
class CORVANE_EXPORT KInnerShadowWindow : public QWidget
{
    Q_OBJECT

public:
    struct ShadowItem
    {
        enum ShadowTrendFlag { Left = 1, Top = 2, Right = 4, Bottom = 8, Ring = 16 };
        Q_DECLARE_FLAGS(ShadowTrend, ShadowTrendFlag)

        QPointer<QWidget> widget;
        ShadowTrend trend;
        QMargins margins; // from the widget to the inner edge of its ring
    };

    explicit KInnerShadowWindow(QWidget* parent);

    // Covers the host and follows its size from then on.
    void setHost(QWidget* host);
    void addItem(const ShadowItem& item);

    bool eventFilter(QObject* watched, QEvent* event) override;

protected:
    void paintEvent(QPaintEvent* event) override;
    void drawInnerRingShadowBorder(QPainter* painter, const QRect& rect, const QString& themeClass);
    // Repaints the widget's shadow. Does nothing if the widget has none.
    void refreshShadowArea(const QWidget* widget);

private:
    void drawEdges(QPainter* painter, const QRect& rect, ShadowItem::ShadowTrend trend) const;

    QPointer<QWidget> m_host;
    QList<ShadowItem> m_items;
};

Q_DECLARE_OPERATORS_FOR_FLAGS(KInnerShadowWindow::ShadowItem::ShadowTrend)
