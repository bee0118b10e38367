#pragma once

#include <QMargins>
#include <QSize>
#include <QSizePolicy>
#include <QString>

// The look of the widget that contains a skeleton. Lengths are in screen pixels, except for the corners'
// radius. Colours are names in the theme's palette.
struct KLumioLoadingWidgetParam
{
    KLumioLoadingWidgetParam() = default;
    KLumioLoadingWidgetParam(const QString& bgColorKey, const QString& fillColorKey, int bgRound,
                             int bgRoundType, const QMargins& contentsMargins, const QSize& contentsSize,
                             QSizePolicy::Policy verticalPolicy, QSizePolicy::Policy horizontalPolicy)
        : bgColorKey(bgColorKey)
        , fillColorKey(fillColorKey)
        , bgRound(bgRound)
        , bgRoundType(bgRoundType)
        , contentsMargins(contentsMargins)
        , contentsSize(contentsSize)
        , verticalPolicy(verticalPolicy)
        , horizontalPolicy(horizontalPolicy)
    {}

    QString bgColorKey = QStringLiteral("zq-color-background-base");
    QString fillColorKey = QStringLiteral("zq-color-fill-medium");
    int bgRound = 0;
    int bgRoundType = 0; // the round corners: 1 top left, 2 top right, 4 bottom left, 8 bottom right
    QMargins contentsMargins;
    QSize contentsSize;
    QSizePolicy::Policy verticalPolicy = QSizePolicy::Preferred;
    QSizePolicy::Policy horizontalPolicy = QSizePolicy::Preferred;
};
