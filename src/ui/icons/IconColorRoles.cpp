#include "ui/icons/IconColorRoles.h"

const QStringList& IconColorRoles::baseStyle()
{
    static const QStringList roles = {
        "stylebaseStrokeDark", "stylebaseStrokeLight", "stylebaseFill",     "stylethemeStroke",
        "stylethemeFillHalf",  "stylethemeFill",       "styledeleteStroke", "styledeleteFill",
        "colorBlackStroke",    "colorBlackFill",       "colorGrayStroke",   "colorGrayFill",
        "colorRedStroke",      "colorRedFill",         "colorGreenStroke",  "colorGreenFill",
        "colorBlueStroke",     "colorBlueFill",        "colorOrangeStroke", "colorOrangeFill",
        "colorPurpleStroke",   "colorPurpleFill"};
    return roles;
}
