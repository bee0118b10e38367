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

template<typename Widget>
Widget* disabled(Widget* widget)
{
    widget->setEnabled(false);
    return widget;
}
