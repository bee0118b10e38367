#pragma once

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperTheme.h"

#include <QApplication>
#include <QBoxLayout>
#include <QFormLayout>
#include <QGroupBox>
#include <QHeaderView>
#include <QPointer>
#include <QStyleOptionGroupBox>
#include <QStylePainter>
#include <QStyledItemDelegate>
#include <QTreeWidget>

// Functions and widgets that several pages use.

// A group box with a bold caption.
class Group : public QGroupBox
{
public:
    using QGroupBox::QGroupBox;

protected:
    void paintEvent(QPaintEvent*) override
    {
        QFont caption = font();
        caption.setBold(true);
        QStyleOptionGroupBox option;
        initStyleOption(&option);
        option.fontMetrics = QFontMetrics(caption);
        QStylePainter painter(this);
        painter.setFont(caption);
        painter.drawComplexControl(QStyle::CC_GroupBox, option);
    }
};

inline QGroupBox* group(const QString& title, const QList<QWidget*>& widgets,
                        Qt::Orientation orientation = Qt::Vertical)
{
    auto* box = new Group(title);
    auto* layout = new QBoxLayout(
        orientation == Qt::Horizontal ? QBoxLayout::LeftToRight : QBoxLayout::TopToBottom, box);
    for (QWidget* widget : widgets)
        layout->addWidget(widget);
    layout->addStretch();
    return box;
}

// Makes `part` use the free space in the group. Returns `box`.
inline QGroupBox* stretched(QGroupBox* box, QWidget* part)
{
    static_cast<QBoxLayout*>(box->layout())->setStretchFactor(part, 1);
    return box;
}

// Creates a group whose last widget uses the free space.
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

// Reduces the text of the labels, for forms with small fields.
inline void shrinkLabels(QFormLayout* form)
{
    for (int row = 0; row < form->rowCount(); ++row) {
        QLayoutItem* const label = form->itemAt(row, QFormLayout::LabelRole);
        if (!label || !label->widget())
            continue;
        QFont font = label->widget()->font();
        font.setPixelSize(scaledForText(12));
        label->widget()->setFont(font);
    }
}

// Gives the keyboard focus back to the control that had it. A web page takes it when it begins to load, also
// if the user only goes through the gallery's list or has chosen another skin.
class KeptFocus
{
public:
    KeptFocus() = default;
    ~KeptFocus()
    {
        if (m_widget)
            m_widget->setFocus();
    }
    Q_DISABLE_COPY(KeptFocus)

private:
    const QPointer<QWidget> m_widget = QApplication::focusWidget();
};

// Returns the hint that a page shows if it needs the test servers.
inline QString needsServers()
{
    return QCoreApplication::translate("Gallery",
                                       "On the page \"Servers\", tick \"Use the test servers for all "
                                       "programs\" and restart the gallery.");
}

// Sets the name that screen readers use, for widgets without a text or a label. Returns `widget`.
template<typename Widget>
Widget* named(const QString& name, Widget* widget)
{
    widget->setAccessibleName(name);
    return widget;
}

// Makes a disabled item of a list readable, and doesn't highlight it under the mouse.
inline void showAsNote(QStyleOptionViewItem* option)
{
    option->state |= QStyle::State_Enabled;
    option->state &= ~QStyle::State_MouseOver;
    option->palette.setColor(QPalette::Text,
                             KDrawHelper::getColorFromTheme("CommonThemePalette", "text-soft",
                                                            option->palette.color(QPalette::Text)));
}

// Draws the rows of tables, also hints.
class TableDelegate : public QStyledItemDelegate
{
public:
    using QStyledItemDelegate::QStyledItemDelegate;

protected:
    void initStyleOption(QStyleOptionViewItem* option, const QModelIndex& index) const override
    {
        QStyledItemDelegate::initStyleOption(option, index);
        if (!(index.flags() & Qt::ItemIsEnabled))
            showAsNote(option);
    }
};

// Creates a table whose first column is as wide as its contents.
inline QTreeWidget* table(const QString& name, const QStringList& headers, int height)
{
    auto* table = named(name, new QTreeWidget);
    table->setHeaderLabels(headers);
    table->setRootIsDecorated(false);
    table->setAllColumnsShowFocus(true);
    table->setItemDelegate(new TableDelegate(table));
    table->setMinimumHeight(scaled(height));
    table->header()->setSectionResizeMode(0, QHeaderView::ResizeToContents);
    return table;
}

// Shows a hint in an empty list. Clearing the list removes it.
inline void showHint(QTreeWidget* list, const QString& text)
{
    auto* const hint = new QTreeWidgetItem(list, {text});
    hint->setFlags(Qt::NoItemFlags);
    hint->setFirstColumnSpanned(true);
}

template<typename Widget>
Widget* disabled(Widget* widget)
{
    widget->setEnabled(false);
    return widget;
}
