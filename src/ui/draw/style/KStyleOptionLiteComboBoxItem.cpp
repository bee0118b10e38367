/*
 * Compares two rows by value, except for their icons, because QIcon has no equality operator.
 */
#include "ui/draw/style/KStyleOptionLiteComboBoxItem.h"

#include <tuple>

bool operator==(const KStyleOptionLiteComboBoxItem::Data& a, const KStyleOptionLiteComboBoxItem::Data& b)
{
    const auto members = [](const KStyleOptionLiteComboBoxItem::Data& row) {
        return std::tie(row.text, row.userData, row.roleMap, row.intValue, row.enabled, row.checked,
                        row.postArrow, row.reserved);
    };
    // Copies of one icon share a key, but icons loaded separately from the same image differ.
    return members(a) == members(b) && a.icon.cacheKey() == b.icon.cacheKey();
}
