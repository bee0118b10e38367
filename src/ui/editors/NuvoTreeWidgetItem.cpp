#include "ui/editors/NuvoTreeWidgetItem.h"

#include "ui/editors/NuvoTreeWidgetItemDelegate.h"

#include <QIcon>

using Delegate = NuvoTreeWidgetItemDelegate;

QString NuvoTreeWidgetItem::suffixText() const
{
    return data(0, Delegate::SuffixTextRole).toString();
}

void NuvoTreeWidgetItem::setSuffixText(const QString& text)
{
    setData(0, Delegate::SuffixTextRole, text);
}

QIcon NuvoTreeWidgetItem::suffixButtonIcon(int button) const
{
    if (button != 0 && button != 1)
        return QIcon();
    return data(0, Delegate::SuffixButton0Role + button).value<QIcon>();
}

void NuvoTreeWidgetItem::setSuffixButtonIcon(int button, const QIcon& icon)
{
    if (button == 0 || button == 1)
        setData(0, Delegate::SuffixButton0Role + button, icon);
}
