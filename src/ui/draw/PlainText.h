#pragma once

#include <QString>
#include <QTextDocument>

// Names of files, folders and people may look like a piece of HTML or hold an "&". Labels show them with
// Qt::PlainText; other places take them from here.

inline QString plainToolTip(const QString& name)
{
    return Qt::mightBeRichText(name) ? Qt::convertFromPlainText(name) : name;
}

// For menus and buttons.
inline QString withoutMnemonic(QString name)
{
    return name.replace('&', QLatin1String("&&"));
}
