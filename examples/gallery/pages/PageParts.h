#pragma once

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
