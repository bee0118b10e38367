#pragma once

#include "platform/Export.h"

#include <QPointer>
#include <QStyledItemDelegate>

class KStyleOptionLiteComboBoxItem;
class NuvoComboBox;

// Paints the items of a combo box: icon or check mark, text and an arrow at the end, or a separator. Its
// parent must be the box or one of its children.
class CORVANE_EXPORT NuvoComboBoxListDelegate : public QStyledItemDelegate
{
    Q_OBJECT

public:
    explicit NuvoComboBoxListDelegate(QObject* parent = nullptr);
    ~NuvoComboBoxListDelegate() override;

    // Sets whether the current item has a check mark. All items leave space for it.
    void setDisplayCheckStateIcon(bool display);
    void setUseQtStyle(bool use);
    void setThemeName(const QString& themeClass);
    QString themeClassName() const;
    QMargins contentsMargins() const;

    void paint(QPainter* painter, const QStyleOptionViewItem& option,
               const QModelIndex& index) const override;
    QSize sizeHint(const QStyleOptionViewItem& option, const QModelIndex& index) const override;

protected:
    virtual void drawBackground(QPainter* painter, const KStyleOptionLiteComboBoxItem& option) const;
    virtual void drawItem(QPainter* painter, const KStyleOptionLiteComboBoxItem& option,
                          const QModelIndex& index) const;
    virtual void drawSeparator(QPainter* painter, const KStyleOptionLiteComboBoxItem& option) const;
    virtual void drawFocusBorder(QPainter* painter, const KStyleOptionLiteComboBoxItem& option) const;
    virtual void initStyleOption(KStyleOptionLiteComboBoxItem* option, const QStyleOptionViewItem& viewOption,
                                 const QModelIndex& index) const;
    using QStyledItemDelegate::initStyleOption;

    NuvoComboBox* parentWidget() const;
    QFont font() const;
    bool hasFocusBorder() const;
    int spacing() const;
    QSize actualIconSize() const;

private:
    QIcon loadIcon(const QString& name) const;
    void drawCheckMark(QPainter* painter, const KStyleOptionLiteComboBoxItem& option,
                       const QRect& rect) const;

    mutable QPointer<NuvoComboBox> m_comboBox;
    bool m_displayCheckState = false;
    bool m_useQtStyle = false;
};
