#pragma once

#include <QIcon>
#include <QMap>
#include <QString>

// Information about a type of files that is opened online. Created by the add-on "konlinefileconfig", so
// neither the members nor their order may change.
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
    QIcon iconCache;      // created when it is first needed
    QIcon svg24IconCache; // created when it is first needed
    QIcon svgIconCache;   // created when it is first needed
};
