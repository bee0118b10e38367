#pragma once

#include "platform/Export.h"

#include <QTreeWidgetItem>

class QIcon;

// A row that can have a text and two buttons at its end.
class CORVANE_EXPORT NuvoTreeWidgetItem : public QTreeWidgetItem
{
public:
    using QTreeWidgetItem::QTreeWidgetItem;

    QString suffixText() const;
    void setSuffixText(const QString& text);

    // Returns the icon of `button` 0 or 1. A button without an icon is invisible.
    QIcon suffixButtonIcon(int button) const;
    void setSuffixButtonIcon(int button, const QIcon& icon);
};
