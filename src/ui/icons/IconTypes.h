#pragma once

// The kind of files an icon is made of.
enum IconType {
    IconTypeNone = 0,
    IconTypePng = 1,
    IconTypeSvg = 2,
};

// The size class an icon was drawn for, which shared icon folders tell by the endings "_s", "_m" and "_l".
enum DimensionType {
    DimensionNone = -1,
    DimensionSmall = 0,
    DimensionMedium = 1,
    DimensionLarge = 2,
};
