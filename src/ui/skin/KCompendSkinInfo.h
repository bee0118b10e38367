#pragma once

#include <QStringList>

// The skin centre's information about a skin that a plug-in provides.
struct KCompendSkinInfo
{
    QString name;
    QString remark; // in the language of the interface
    QString thumbnailPath;
    QStringList limit;
    QString md5;
    QString skinId;
    int kind = 0; // 1 if the skin is listed
    int sequence = 0;
    QStringList tags; // KSkinTagInfo::id
};
