#pragma once

#include "platform/Export.h"
#include "ui/draw/style/KStyleOptionLiteComboBoxItem.h"
#include "ui/editors/KListModel.h"

// The default model of a combo box. Its roles are in NuvoComboBox::ItemRole.
class CORVANE_EXPORT NuvoComboBoxListModel : public KListModel<KStyleOptionLiteComboBoxItem::Data>
{
    Q_OBJECT

public:
    explicit NuvoComboBoxListModel(QObject* parent = nullptr);

    // Returns whether views are notified of changed check marks.
    bool getDisplayCheckStateIcon() const { return m_displayCheckState; }
    void setDisplayCheckStateIcon(bool display) { m_displayCheckState = display; }

    int columnCount(const QModelIndex& parent = QModelIndex()) const override;
    QVariant data(const QModelIndex& index, int role = Qt::DisplayRole) const override;
    bool setData(const QModelIndex& index, const QVariant& value, int role = Qt::EditRole) override;
    Qt::ItemFlags flags(const QModelIndex& index) const override;
    bool removeRows(int row, int count, const QModelIndex& parent = QModelIndex()) override;

private:
    bool hasRow(const QModelIndex& index) const;

    bool m_displayCheckState = true;
};
