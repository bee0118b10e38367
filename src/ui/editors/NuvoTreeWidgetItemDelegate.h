#pragma once

#include "platform/Export.h"
#include "ui/skin/NuvoThemeSupports.h"

#include <QStyledItemDelegate>

#include <memory>

class RowTexts;

// Lays out and paints the rows of a NuvoTreeWidget: a check box or an icon, the text, and a short text and
// two buttons at the end.
class CORVANE_EXPORT NuvoTreeWidgetItemDelegate : public QStyledItemDelegate
{
    Q_OBJECT

public:
    enum SubElement { Branch, CheckBox, Icon, Text, SuffixText, SuffixButton0, SuffixButton1 };
    static constexpr int NoSubElement = -1;
    // The roles of the first column for the text and the two icons at the row's end.
    enum ItemRole { SuffixTextRole = 0x8BEA, SuffixButton0Role, SuffixButton1Role };

    explicit NuvoTreeWidgetItemDelegate(QObject* parent = nullptr);
    ~NuvoTreeWidgetItemDelegate() override;

    QString themeClassName() const;
    void setThemeClassName(const QString& name);
    NuvoThemeSupports::SizeType sizeType() const;
    void setSizeType(NuvoThemeSupports::SizeType sizeType);

    // Returns the size in screen pixels. A size that was set has priority over that of the size type.
    QSize subElementSize(SubElement element) const;
    void setSubElementSize(SubElement element, const QSize& size);
    void setSubElementSize(SubElement element, int width, int height);
    // Returns the distance between two neighbouring parts, in either order.
    int subElementSpacing(SubElement one, SubElement other) const;
    void setSubElementSpacing(SubElement one, SubElement other, int spacing);

    // Returns the row's margins. Expects an option that initStyleOption() has filled.
    QMargins contentsMargins(const QStyleOptionViewItem& option) const;
    QRect contentsRect(const QStyleOptionViewItem& option) const;
    int borderRadius(const QStyleOptionViewItem& option) const;
    QRect subElementRect(SubElement element, const QStyleOptionViewItem& option) const;
    // Returns the check box or button at the position, or NoSubElement.
    int subElementAt(const QPoint& position, const QStyleOptionViewItem& option) const;

    void paint(QPainter* painter, const QStyleOptionViewItem& option,
               const QModelIndex& index) const override;
    QSize sizeHint(const QStyleOptionViewItem& option, const QModelIndex& index) const override;
    bool editorEvent(QEvent* event, QAbstractItemModel* model, const QStyleOptionViewItem& option,
                     const QModelIndex& index) override;
    void updateEditorGeometry(QWidget* editor, const QStyleOptionViewItem& option,
                              const QModelIndex& index) const override;
    void initStyleOption(QStyleOptionViewItem* option, const QModelIndex& index) const override;

    virtual bool subElementHit(SubElement element, const QPoint& position,
                               const QStyleOptionViewItem& option) const;
    virtual void drawBackground(QPainter* painter, const QStyleOptionViewItem& option) const;
    virtual void drawCheckBox(QPainter* painter, const QStyleOptionViewItem& option) const;
    virtual void drawIcon(QPainter* painter, const QStyleOptionViewItem& option) const;
    virtual void drawSuffixButton(SubElement element, QPainter* painter,
                                  const QStyleOptionViewItem& option) const;
    virtual void drawSubElementText(SubElement element, QPainter* painter, const QStyleOptionViewItem& option,
                                    const QString& text) const;
    // Draws the row's text for the part.
    virtual void drawSubElementText(SubElement element, QPainter* painter,
                                    const QStyleOptionViewItem& option) const;
    virtual void drawSubElementBackground(SubElement element, QPainter* painter,
                                          const QStyleOptionViewItem& option, const QRect& rect) const;

protected:
    // Returns the row's background, which begins at the view's edge whatever the row's level is.
    QRect actualBackgroundRect(const QRect& rect) const;

private:
    QWidget* parentWidget() const;
    const QStyle* styleOf(const QStyleOptionViewItem& option) const;
    QVariant subElementData(SubElement element, const QStyleOptionViewItem& option) const;
    QString subElementProperty(SubElement element, const QString& name) const;
    bool subElementVisible(SubElement element, const QStyleOptionViewItem& option) const;
    bool isSubElementActived(SubElement element, const QStyleOptionViewItem& option) const;
    QFont suffixElementFont(SubElement element, const QFont& base) const;

    // Returns the rectangle of the contents in a layout from left to right.
    QRect leftToRightContents(const QStyleOptionViewItem& option) const;
    QRect leftToRightRect(SubElement element, const QStyleOptionViewItem& option) const;
    QRect textRect(const QRect& contents, const QStyleOptionViewItem& option) const;
    int suffixEnd(const QRect& contents, const QStyleOptionViewItem& option) const;
    QSize measuredSize(SubElement element, const QStyleOptionViewItem& option) const;
    int itemSpacing(const QStyleOptionViewItem* option) const;
    // Returns the option with which the row is painted. In contrast to the tree's own option, it includes the
    // gap below the row.
    QStyleOptionViewItem paintedOption(const QStyleOptionViewItem& option, const QModelIndex& index) const;

    void publishThemeClass();
    void updateSubElementSizes();
    void setSubElementSizePrivatly(SubElement element, const QSize& size);
    void tryUpdateParent() const;

    class Private;
    const std::unique_ptr<Private> d;
    const std::unique_ptr<RowTexts> m_texts;
};
