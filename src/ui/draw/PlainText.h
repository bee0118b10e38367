#pragma once

#include <QString>
#include <QTextDocument>

// Returns a name as text for a tool tip, even if it looks like HTML. For labels, use Qt::PlainText.
inline QString plainToolTip(const QString& name)
{
    return Qt::mightBeRichText(name) ? Qt::convertFromPlainText(name) : name;
}

// Returns a name as text for a menu or button, even if it contains "&".
inline QString withoutMnemonic(QString name)
{
    return name.replace('&', QLatin1String("&&"));
}
