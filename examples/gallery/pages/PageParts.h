#pragma once

#include "ui/draw/DesignPixels.h"

#include <QBoxLayout>
#include <QGroupBox>
#include <QHeaderView>
#include <QTreeWidget>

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

// That part of the group takes the room that is left.
inline QGroupBox* stretched(QGroupBox* box, QWidget* part)
{
    static_cast<QBoxLayout*>(box->layout())->setStretchFactor(part, 1);
    return box;
}

// The last widget does.
inline QGroupBox* growingGroup(const QString& title, const QList<QWidget*>& widgets)
{
    return stretched(group(title, widgets), widgets.last());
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

// A list of records, whose first column is as wide as it has to be.
inline QTreeWidget* table(const QString& name, const QStringList& headers, int height)
{
    auto* table = named(name, new QTreeWidget);
    table->setHeaderLabels(headers);
    table->setRootIsDecorated(false);
    table->setMinimumHeight(scaled(height));
    table->header()->setSectionResizeMode(0, QHeaderView::ResizeToContents);
    return table;
}

template<typename Widget>
Widget* disabled(Widget* widget)
{
    widget->setEnabled(false);
    return widget;
}
