#pragma once

#include "platform/Export.h"

#include <QStyledItemDelegate>

#include <memory>

class RowTexts;

// Paints the items of a list as one line of text each, without icons and check boxes.
class CORVANE_EXPORT NuvoListWidgetItemDelegate : public QStyledItemDelegate
{
    Q_OBJECT

public:
    // The theme class of a list, where it isn't "NuvoListWidget".
    static constexpr char ThemeClassProperty[] = "applyTheme";

    explicit NuvoListWidgetItemDelegate(QObject* parent = nullptr);
    ~NuvoListWidgetItemDelegate() override;

    void paint(QPainter* painter, const QStyleOptionViewItem& option,
               const QModelIndex& index) const override;
    QSize sizeHint(const QStyleOptionViewItem& option, const QModelIndex& index) const override;
    void initStyleOption(QStyleOptionViewItem* option, const QModelIndex& index) const override;

protected:
    QString getApplyTheme(const QStyleOptionViewItem* option) const;
    // Or a parent of it is.
    bool isModelSelected(QStyleOptionViewItem* option, const QModelIndex& index) const;
    bool isModelPressed(QStyleOptionViewItem* option, const QModelIndex& index) const;

private:
    void _drawBackground(QPainter* painter, const QStyleOptionViewItem& option) const;
    void _drawText(QPainter* painter, const QStyleOptionViewItem& option, const QColor& color) const;

    const std::unique_ptr<RowTexts> m_texts;
};
