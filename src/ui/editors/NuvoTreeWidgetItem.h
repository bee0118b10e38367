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

    // The buttons are 0 and 1. One without an icon isn't there.
    QIcon suffixButtonIcon(int button) const;
    void setSuffixButtonIcon(int button, const QIcon& icon);
};
