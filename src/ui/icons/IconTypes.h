#pragma once

// The type of an icon's files.
enum IconType {
    IconTypeNone = 0,
    IconTypePng = 1,
    IconTypeSvg = 2,
};

// The size class of an icon's drawing. In shared icon folders, the names of the files end with "_s", "_m" or
// "_l".
enum DimensionType {
    DimensionNone = -1,
    DimensionSmall = 0,
    DimensionMedium = 1,
    DimensionLarge = 2,
};
