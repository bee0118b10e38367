#pragma once

#include "platform/Export.h"
#include "ui/draw/style/KStyleOptionBase.h"

#include <QIcon>
#include <QMap>
#include <QMargins>
#include <QString>
#include <QVariant>

class KStyleOptionLiteComboBoxItem
    : public KStyleOptionBase<QStyleOptionViewItem, QStyleOption::SO_ViewItem, QStyleOptionViewItem::Version>
{
public:
    // A row of the combo box's list.
    struct Data
    {
        QString text;
        QIcon icon;
        QVariant userData;
        QMap<QString, QVariant> roleMap; // the caller's own properties
        int intValue = 0;                // 0 for an item, 1 for a separator
        bool enabled = true;
        bool checked = false;
        bool postArrow = false;
        bool reserved = true; // not used, only reported by the model
    };

    using KStyleOptionBase::KStyleOptionBase;

    QString themeClass;
    bool displayCheckState = false;
    bool focusBorder = false;
    bool hasIcons = false; // whether any item of the list has an icon
    QSize iconSize;
    int indent = 0;
    QMargins contentsMargins;
};

CORVANE_EXPORT bool operator==(const KStyleOptionLiteComboBoxItem::Data& a,
                               const KStyleOptionLiteComboBoxItem::Data& b);
inline bool operator!=(const KStyleOptionLiteComboBoxItem::Data& a,
                       const KStyleOptionLiteComboBoxItem::Data& b)
{
    return !(a == b);
}
