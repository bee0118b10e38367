/*
 * Exposes the stored rows as a model with one column and maps roles to the fields of a row.
 * Reading, writing and the flags first test the index with hasRow, so one that is invalid, out of
 * range or from another model gives an empty value, false or no flags. Writes go straight into the
 * stored row and emit dataChanged from here, so views follow without a further call.
 */
#include "ui/editors/NuvoComboBoxListModel.h"

#include "ui/editors/NuvoComboBox.h"

namespace {

// Returns whether the value differed, so that setData can stay silent when nothing changed.
template<typename Value>
bool replace(Value& old, const Value& value)
{
    if (old == value)
        return false;
    old = value;
    return true;
}

} // namespace

NuvoComboBoxListModel::NuvoComboBoxListModel(QObject* parent)
    : KListModel(parent)
{}

bool NuvoComboBoxListModel::hasRow(const QModelIndex& index) const
{
    // The row is compared with the present count because an index kept from before a removal still
    // counts as valid.
    return index.isValid() && index.model() == this && index.row() < rowCount() && index.column() == 0;
}

int NuvoComboBoxListModel::columnCount(const QModelIndex& parent) const
{
    return parent.isValid() ? 0 : 1;
}

QVariant NuvoComboBoxListModel::data(const QModelIndex& index, int role) const
{
    if (!hasRow(index))
        return QVariant();
    const KStyleOptionLiteComboBoxItem::Data& item = constRowAt(index.row());
    switch (role) {
    case Qt::DisplayRole:
    case Qt::EditRole:
        return item.text;
    case Qt::DecorationRole:
        return item.icon;
    case Qt::FontRole: {
        // The font is the box's, not the row's, so there is none unless the parent is a box.
        // QObject is named because the model's own parent(index) hides the method without
        // arguments.
        const auto* const box = qobject_cast<const NuvoComboBox*>(QObject::parent());
        return box ? QVariant(box->font()) : QVariant();
    }
    case Qt::CheckStateRole:
        return m_displayCheckState ? QVariant(item.checked) : QVariant();
    case Qt::UserRole:
        return item.userData;
    case NuvoComboBox::ItemTypeRole:
        return item.intValue;
    case NuvoComboBox::ItemPropertiesRole:
        return item.roleMap;
    case NuvoComboBox::ItemEnabledRole:
        return item.enabled;
    case NuvoComboBox::ItemPostArrowRole:
        return item.postArrow;
    case NuvoComboBox::ItemPostArrowRole + 1:
        return item.reserved;
    default:
        return QVariant();
    }
}

bool NuvoComboBoxListModel::setData(const QModelIndex& index, const QVariant& value, int role)
{
    if (!hasRow(index))
        return false;
    KStyleOptionLiteComboBoxItem::Data& item = rowAt(index.row());
    bool isChanged = false;
    switch (role) {
    case Qt::DisplayRole:
    case Qt::EditRole:
        isChanged = replace(item.text, value.toString());
        break;
    case Qt::DecorationRole:
        item.icon = value.value<QIcon>();
        isChanged = true; // icons can't be compared
        break;
    case Qt::CheckStateRole:
        isChanged = replace(item.checked, value.toBool());
        break;
    case Qt::UserRole:
        isChanged = replace(item.userData, value);
        break;
    case NuvoComboBox::ItemTypeRole:
        isChanged = replace(item.intValue, value.toInt());
        break;
    case NuvoComboBox::ItemPropertiesRole:
        item.roleMap = value.toMap();
        isChanged = true;
        break;
    case NuvoComboBox::ItemEnabledRole:
        isChanged = replace(item.enabled, value.toBool());
        break;
    case NuvoComboBox::ItemPostArrowRole:
        isChanged = replace(item.postArrow, value.toBool());
        break;
    default:
        break;
    }
    if (isChanged)
        Q_EMIT dataChanged(index, index, {role});
    // An equal value or a role without a case also counts as success; it just sends no signal.
    return true;
}

Qt::ItemFlags NuvoComboBoxListModel::flags(const QModelIndex& index) const
{
    if (!hasRow(index))
        return Qt::NoItemFlags;
    const KStyleOptionLiteComboBoxItem::Data& item = constRowAt(index.row());
    // Such an item is neither enabled nor selectable, whatever its enabled field says.
    if (item.intValue == 1)
        return Qt::NoItemFlags;
    Qt::ItemFlags flags = QAbstractListModel::flags(index);
    flags.setFlag(Qt::ItemIsEnabled, item.enabled);
    return flags;
}

bool NuvoComboBoxListModel::removeRows(int row, int count, const QModelIndex& parent)
{
    // Row 2 with count 3 ends at row 4, so the model needs at least five rows. A count of 0
    // removes nothing.
    const int last = row + count - 1;
    if (last >= rowCount(parent))
        return false;
    if (count >= 1)
        remove(row, last);
    return true;
}

#include "moc_NuvoComboBoxListModel.cpp"
