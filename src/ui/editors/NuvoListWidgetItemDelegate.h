#pragma once

#include "platform/Export.h"

#include <QStyledItemDelegate>

#include <memory>

class RowTexts;

// Paints list items as one line of text each, without icons and check boxes.
class CORVANE_EXPORT NuvoListWidgetItemDelegate : public QStyledItemDelegate
{
    Q_OBJECT

public:
    // The dynamic property of a list that contains its theme class. Without it, the class is
    // "NuvoListWidget".
    static constexpr char ThemeClassProperty[] = "applyTheme";

    explicit NuvoListWidgetItemDelegate(QObject* parent = nullptr);
    ~NuvoListWidgetItemDelegate() override;

    void paint(QPainter* painter, const QStyleOptionViewItem& option,
               const QModelIndex& index) const override;
    QSize sizeHint(const QStyleOptionViewItem& option, const QModelIndex& index) const override;
    void initStyleOption(QStyleOptionViewItem* option, const QModelIndex& index) const override;

protected:
    QString getApplyTheme(const QStyleOptionViewItem* option) const;
    // Returns whether the item or one of its parents is selected.
    bool isModelSelected(QStyleOptionViewItem* option, const QModelIndex& index) const;
    bool isModelPressed(QStyleOptionViewItem* option, const QModelIndex& index) const;

private:
    void _drawBackground(QPainter* painter, const QStyleOptionViewItem& option) const;
    void _drawText(QPainter* painter, const QStyleOptionViewItem& option, const QColor& color) const;

    const std::unique_ptr<RowTexts> m_texts;
};
