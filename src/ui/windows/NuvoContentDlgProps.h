#pragma once

#include "ui/draw/KDrawHelperArguments.h"
#include "ui/skin/NuvoThemeSupports.h"

#include <QIcon>
#include <QSize>
#include <QString>

// What the parts of a content dialog are to show. They exist before the widgets do, and independent of them.

// The title and the main title.
struct NuvoContentDlgTitleProp
{
    bool iconVisible = true;
    bool textVisible = true;
    QIcon icon;
    QSize iconSize;
    QString text;
    QString qtspyName;

    bool isShown() const { return (iconVisible || textVisible) && (!text.isEmpty() || !icon.isNull()); }
};

struct NuvoContentDlgContentProp
{
    bool visible = false;
    // The dialog grows with the text; otherwise the text scrolls.
    bool adaptiveHeight = true;
    QString text;
    // Where the caller's own widget goes among the contents; -1 for the end.
    int customWidgetIndex = -1;
    Qt::Alignment alignment = Qt::AlignLeft | Qt::AlignTop;
    KDrawHelper::KDrawTextColorArgs textStyle;
    QString qtspyName;
};

struct NuvoContentDlgCheckBoxProp
{
    QString text;
    KDrawHelper::KDrawTextColorArgs textStyle;
    bool visible = false;
    bool checked = false;
    bool lastToggledState = false;
};

struct NuvoContentDlgCloseButtonProp
{
    int result = 2;
    QIcon icon;
    QString qtspyName;
};

struct NuvoContentDlgButtonProp
{
    QString text;
    bool visible = false;
    bool enabled = true;
    bool drawAsDefault = false;
    int result = 0;
    KDrawHelper::KDrawBackGroundExArgs background;
    KDrawHelper::KDrawTextColorArgs textStyle;
    QIcon icon;
    QString qtspyName;
    NuvoThemeSupports::SizeType sizeType = NuvoThemeSupports::ST_Large;
};
