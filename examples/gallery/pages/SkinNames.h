#pragma once

#include "ui/draw/KDrawHelperTheme.h"
#include "ui/theme/NuvoSkin.h"

#include <QDir>
#include <QRegularExpression>

// What the pattern captures in the default skin's files, the palette first. A theme answers for names but
// doesn't list them.
inline QStringList declaredNames(const QString& pattern)
{
    const QRegularExpression declaration(pattern);
    const QDir folder(KDrawHelper::currentSkin()->defaultBaseSkinInfo().path);
    QStringList names;
    for (const QString& name : QStringList("palette.kuip") + folder.entryList({"*.kuip"})) {
        QFile file(folder.filePath(name));
        if (!file.open(QFile::ReadOnly))
            continue;
        auto match = declaration.globalMatch(QString::fromUtf8(file.readAll()));
        while (match.hasNext())
            names.append(match.next().captured(1));
    }
    names.removeDuplicates();
    return names;
}

inline QStringList declaredClasses()
{
    return declaredNames("<style class=\"([^\"]+)\"");
}
