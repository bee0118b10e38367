#pragma once

#include <QString>

// Information about a host and its suite, for its skin. If the host shows a second application inside itself,
// this also contains that application's name.
struct NuvrDiviveInfo
{
    // The application family under which the user's choice of a skin is stored. A skin without a theme file
    // for the application is shown with the file of this name.
    QString hostId;
    // The name of the application's theme file and of its group in skin.ini.
    QString appName;
    QString settingsOrganization;
    QString settingsTopGroup;
    QString settingsApplication;
    QString productName;
    QString productVersion;
    QString language;
    // The folder that contains the folder "skins".
    QString officeRootPath;
    QString customThemesRootPath;
    QString secondAppName;
    bool hasSecondApp = false;
};
