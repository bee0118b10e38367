#pragma once

#include "ui/draw/DesignPixels.h"

#include <QBoxLayout>
#include <QGroupBox>

// What several pages are made of.

inline QGroupBox* group(const QString& title, const QList<QWidget*>& widgets,
                        Qt::Orientation orientation = Qt::Vertical)
{
    auto* box = new QGroupBox(title);
    auto* layout = new QBoxLayout(
        orientation == Qt::Horizontal ? QBoxLayout::LeftToRight : QBoxLayout::TopToBottom, box);
    for (QWidget* widget : widgets)
        layout->addWidget(widget);
    layout->addStretch();
    return box;
}

inline QWidget* inOneLine(const QList<QWidget*>& widgets)
{
    auto* line = new QWidget;
    auto* layout = new QHBoxLayout(line);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(scaled(6));
    for (QWidget* widget : widgets)
        layout->addWidget(widget, 0, Qt::AlignVCenter);
    layout->addStretch();
    return line;
}

// For screen readers, where neither text nor a label says what the widget is for.
template<typename Widget>
Widget* named(const QString& name, Widget* widget)
{
    widget->setAccessibleName(name);
    return widget;
}

template<typename Widget>
Widget* disabled(Widget* widget)
{
    widget->setEnabled(false);
    return widget;
}
