#pragma once

#include "platform/Export.h"
#include "ui/skin/NuvoThemeSupports.h"

#include <QTreeWidget>

#include <memory>

// A tree in the toolkit's look. Rows can have a check box and up to two buttons, whose clicks the tree
// reports. The parts of a row are in NuvoTreeWidgetItemDelegate::SubElement.
class CORVANE_EXPORT NuvoTreeWidget : public QTreeWidget
{
    Q_OBJECT
    Q_PROPERTY(NuvoThemeSupports::SizeType sizeType READ sizeType WRITE setSizeType)

public:
    explicit NuvoTreeWidget(QWidget* parent = nullptr);
    ~NuvoTreeWidget() override;

    QString themeClassName() const;
    void setThemeClassName(const QString& name);
    // Returns the theme class of the rows.
    QString itemThemeClassName() const;
    void setItemThemeClassName(const QString& name);
    NuvoThemeSupports::SizeType sizeType() const;
    void setSizeType(NuvoThemeSupports::SizeType sizeType);

    // Returns whether the user has moved the focus to the tree with a key, and hasn't pressed the mouse
    // since. The current row shows the focus then.
    bool isFocusedByKeyboard() const;
    // Returns the row's button that has the keyboard's focus, or -1. Return and the space bar press it.
    int focusedSubElement(const QModelIndex& row) const;

    // Returns the row's rectangle without the gap below it.
    QRect visualRect(const QModelIndex& index) const override;
    void dataChanged(const QModelIndex& topLeft, const QModelIndex& bottomRight,
                     const QVector<int>& roles) override;

Q_SIGNALS:
    void subElementPressed(int element, const QModelIndex& index);
    void subElementReleased(int element, const QModelIndex& index);
    // Emitted when the mouse was pressed on a part of a row and released anywhere in the row.
    void subElementClicked(int element, const QModelIndex& index);
    void subElementDoubleClicked(int element, const QModelIndex& index);

protected:
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void dropEvent(QDropEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    bool focusNextPrevChild(bool next) override;
    bool viewportEvent(QEvent* event) override;
    void drawRow(QPainter* painter, const QStyleOptionViewItem& option,
                 const QModelIndex& index) const override;
    void drawBranches(QPainter* painter, const QRect& rect, const QModelIndex& index) const override;

    // Returns the rectangle of the indicator that opens and closes the row.
    QRect actualBranchesRect(const QRect& rect, const QModelIndex& index) const;

private:
    void ensurePrivateSlotsConnected();
    void reportClick(const QModelIndex& index);
    void trackHover(const QPoint& position);
    void forgetHover();
    // Reports the current row or its focused button to screen readers.
    void tellFocusedPart();

    // Returns the option with which the row at the position is painted.
    QStyleOptionViewItem viewOptionsAt(const QPoint& position) const;
    int subElementAt(const QPoint& position) const;
    bool hasHoveredSubElement() const;
    int itemSpacing() const;
    void updateViewport(const QModelIndex& index);
    void updateViewport(const QRect& rect);

    class Private;
    const std::unique_ptr<Private> d;
};
