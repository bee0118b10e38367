#pragma once

#include <QString>

// What a host tells its skin about the suite that it belongs to. An application that shows a second one
// inside itself names that one too.
struct NuvrDiviveInfo
{
    // The application family under which the user's choice of a skin is stored.
    QString hostId;
    // Names the application's theme file and its group in skin.ini.
    QString appName;
    QString settingsOrganization;
    QString settingsTopGroup;
    QString settingsApplication;
    QString productName;
    QString productVersion;
    QString language;
    // The folder that holds "skins".
    QString officeRootPath;
    QString customThemesRootPath;
    QString secondAppName;
    bool hasSecondApp = false;
};
