#pragma once

#include <QString>

// A group of skins in the skin centre.
struct KSkinTagInfo
{
    QString id;
    QString displayName; // in the language of the interface
    int index = 0;       // position among the tags
};
