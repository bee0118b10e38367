#pragma once

#include <QIcon>
#include <QMap>
#include <QString>

// What the suite knows about a kind of file that is opened online. The add-on "konlinefileconfig" hands these
// over as they are: their members, and the order of them, are part of what both sides agree on.
struct KOnlineFileInfoStruct
{
    QString suffix;
    QString appType;
    QString title;
    QString openUrl;
    QString openWidgetType;
    QString openCmd;
    QString icoPath;
    QString iconPath;
    QString svgIconPath;
    QString svg24IconPath;
    QString svgIconName;
    QString svgThumbIconName;
    bool supportConfig = false;
    bool supportOpenFile = false;
    bool onlineFileType = false;
    bool needShowFileSuffix = false;
    bool fullUrl = false;
    bool allowShare = false;
    bool allowCopy = false;
    bool allowCut = false;
    bool allowCooperateEdit = false;
    bool showDuplicateMenu = false;
    bool showHistoryVersionMenu = false;
    bool showTransferMenu = false;
    bool showSendShareFolderMenu = false;
    bool supportHistoryVersionPreview = false;
    bool supportHistoryVersionSaveas = false;
    QMap<QString, QString> extras;
    // Made when they are first asked for.
    QIcon iconCache;
    QIcon svg24IconCache;
    QIcon svgIconCache;
};
