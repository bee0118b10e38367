#pragma once

#include <QStringList>

// What the lists of the skin centre say of a skin that comes as a plug-in.
struct KCompendSkinInfo
{
    QString name;
    QString remark; // in the language of the interface
    QString thumbnailPath;
    QStringList limit;
    QString md5;
    QString skinId;
    int kind = 0; // 1 for skins that are listed
    int sequence = 0;
    QStringList tags; // KSkinTagInfo::id
};
