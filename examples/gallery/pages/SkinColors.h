#pragma once

#include "ui/draw/KDrawHelperTheme.h"

#include <QColor>
#include <QUrl>
#include <QUrlQuery>

#include <vector>

// Returns the query of a page's address, which contains the skin's colours with these names.
inline QString skinColors(const std::vector<const char*>& names)
{
    QUrlQuery colors;
    for (const char* name : names) {
        const QColor color = KDrawHelper::getColorFromTheme("CommonThemePalette", name, Qt::gray);
        colors.addQueryItem(name, QUrl::toPercentEncoding(color.name()));
    }
    return colors.toString(QUrl::FullyEncoded);
}
