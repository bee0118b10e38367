#pragma once

#include "platform/Export.h"
#include "ui/skin/NuvoThemeSupports.h"

#include <QStyledItemDelegate>

#include <memory>

class RowTexts;

// Lays out and paints the rows of a NuvoTreeWidget: a check box or an icon, the text, and at the row's end a
// short text and two buttons. The tree asks it what lies under the mouse. From right to left, all of it is
// mirrored.
class CORVANE_EXPORT NuvoTreeWidgetItemDelegate : public QStyledItemDelegate
{
    Q_OBJECT

public:
    enum SubElement { Branch, CheckBox, Icon, Text, SuffixText, SuffixButton0, SuffixButton1 };
    static constexpr int NoSubElement = -1;
    // What the first column keeps for the row's end: a text and two icons.
    enum ItemRole { SuffixTextRole = 0x8BEA, SuffixButton0Role, SuffixButton1Role };

    explicit NuvoTreeWidgetItemDelegate(QObject* parent = nullptr);
    ~NuvoTreeWidgetItemDelegate() override;

    QString themeClassName() const;
    void setThemeClassName(const QString& name);
    NuvoThemeSupports::SizeType sizeType() const;
    void setSizeType(NuvoThemeSupports::SizeType sizeType);

    // In pixels of the screen. A size that is set here stays when the size type changes.
    QSize subElementSize(SubElement element) const;
    void setSubElementSize(SubElement element, const QSize& size);
    void setSubElementSize(SubElement element, int width, int height);
    // Between two neighbours, in either order.
    int subElementSpacing(SubElement one, SubElement other) const;
    void setSubElementSpacing(SubElement one, SubElement other, int spacing);

    // For an option that initStyleOption has filled.
    QMargins contentsMargins(const QStyleOptionViewItem& option) const;
    QRect contentsRect(const QStyleOptionViewItem& option) const;
    int borderRadius(const QStyleOptionViewItem& option) const;
    QRect subElementRect(SubElement element, const QStyleOptionViewItem& option) const;
    // The check box or the button at that place; NoSubElement for anything else.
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
    // The text that the row has for it.
    virtual void drawSubElementText(SubElement element, QPainter* painter,
                                    const QStyleOptionViewItem& option) const;
    virtual void drawSubElementBackground(SubElement element, QPainter* painter,
                                          const QStyleOptionViewItem& option, const QRect& rect) const;

protected:
    // A row's background begins at the edge of the view, whatever the row's level.
    QRect actualBackgroundRect(const QRect& rect) const;

private:
    QWidget* parentWidget() const;
    const QStyle* styleOf(const QStyleOptionViewItem& option) const;
    QVariant subElementData(SubElement element, const QStyleOptionViewItem& option) const;
    QString subElementProperty(SubElement element, const QString& name) const;
    bool subElementVisible(SubElement element, const QStyleOptionViewItem& option) const;
    bool isSubElementActived(SubElement element, const QStyleOptionViewItem& option) const;
    QFont suffixElementFont(SubElement element, const QFont& base) const;

    // As the row is from left to right.
    QRect leftToRightContents(const QStyleOptionViewItem& option) const;
    QRect leftToRightRect(SubElement element, const QStyleOptionViewItem& option) const;
    QRect textRect(const QRect& contents, const QStyleOptionViewItem& option) const;
    int suffixEnd(const QRect& contents, const QStyleOptionViewItem& option) const;
    QSize measuredSize(SubElement element, const QStyleOptionViewItem& option) const;
    int itemSpacing(const QStyleOptionViewItem* option) const;
    // Returns the option of a row as it is painted. The tree's own leaves out the gap below the row.
    QStyleOptionViewItem paintedOption(const QStyleOptionViewItem& option, const QModelIndex& index) const;

    void publishThemeClass();
    void updateSubElementSizes();
    void setSubElementSizePrivatly(SubElement element, const QSize& size);
    void tryUpdateParent() const;

    class Private;
    const std::unique_ptr<Private> d;
    const std::unique_ptr<RowTexts> m_texts;
};
