#pragma once

#include "platform/Export.h"
#include "ui/skin/NuvoThemeSupports.h"

#include <QTreeWidget>

#include <memory>

// A tree in the suite's look. Rows can have a check box and up to two buttons, and the tree reports what the
// mouse does with them. Which parts there are, NuvoTreeWidgetItemDelegate::SubElement says.
class CORVANE_EXPORT NuvoTreeWidget : public QTreeWidget
{
    Q_OBJECT
    Q_PROPERTY(NuvoThemeSupports::SizeType sizeType READ sizeType WRITE setSizeType)

public:
    explicit NuvoTreeWidget(QWidget* parent = nullptr);
    ~NuvoTreeWidget() override;

    QString themeClassName() const;
    void setThemeClassName(const QString& name);
    // That of the rows.
    QString itemThemeClassName() const;
    void setItemThemeClassName(const QString& name);
    NuvoThemeSupports::SizeType sizeType() const;
    void setSizeType(NuvoThemeSupports::SizeType sizeType);

    // From the Tab or the arrow keys until the next press of the mouse. The current row shows the focus for
    // as long.
    bool isFocusedByKeyboard() const;
    // The button of the row that Tab has gone to; Return and the space bar press it. Otherwise -1.
    int focusedSubElement(const QModelIndex& row) const;

    // Without the gap below the row.
    QRect visualRect(const QModelIndex& index) const override;
    void dataChanged(const QModelIndex& topLeft, const QModelIndex& bottomRight,
                     const QVector<int>& roles) override;

Q_SIGNALS:
    void subElementPressed(int element, const QModelIndex& index);
    void subElementReleased(int element, const QModelIndex& index);
    // Names the part that was pressed, wherever in the row the mouse was let go.
    void subElementClicked(int element, const QModelIndex& index);
    void subElementDoubleClicked(int element, const QModelIndex& index);

protected:
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    bool focusNextPrevChild(bool next) override;
    bool viewportEvent(QEvent* event) override;
    void drawRow(QPainter* painter, const QStyleOptionViewItem& option,
                 const QModelIndex& index) const override;
    void drawBranches(QPainter* painter, const QRect& rect, const QModelIndex& index) const override;

    // Where the indicator goes that opens and closes the row.
    QRect actualBranchesRect(const QRect& rect, const QModelIndex& index) const;

private:
    void ensurePrivateSlotsConnected();
    void reportClick(const QModelIndex& index);
    void trackHover(const QPoint& position);
    void forgetHover();

    // As the row at that place is painted.
    QStyleOptionViewItem viewOptionsAt(const QPoint& position) const;
    int subElementAt(const QPoint& position) const;
    bool hasHoveredSubElement() const;
    int itemSpacing() const;
    void updateViewport(const QModelIndex& index);
    void updateViewport(const QRect& rect);

    class Private;
    const std::unique_ptr<Private> d;
};
