#pragma once

#include "ui/draw/KDrawHelperArguments.h"
#include "ui/skin/NuvoThemeSupports.h"

#include <QIcon>
#include <QSize>
#include <QString>

// The properties of a title or main title. They exist before the dialog creates its widgets.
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
    // Whether the dialog grows with the text. Otherwise, the text scrolls.
    bool adaptiveHeight = true;
    QString text;
    // The position of the caller's own widget in the content, or -1 for the end.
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
