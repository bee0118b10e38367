/*
 * Gives tests four small skins in a temporary folder and describes a suite to a manager so that it
 * finds them there. The description does not start the manager, so a test still has to call
 * setupXml.
 */
#pragma once

#include "support/Files.h"
#include "support/GuiTest.h"
#include "ui/skin/KSkin.h"

#include <QDir>
#include <QTemporaryDir>

// Tests with skin managers as a host sets them up, and with skins in the test's own folder.
class SkinManagerTest : public support::GuiTest
{
protected:
    SkinManagerTest()
    {
        for (const char* name : {"2018white", "2018white_dark", "2019greeny", "2024new"})
            makeSkin(name, "");
    }

    void makeSkin(const QString& name, const QByteArray& styles) const
    {
        // The file is named after the application, so it must match the appName set in
        // describeSuiteTo.
        support::writeFile(folder.filePath("skins/" + name + "/tests.kuip"),
                           "<kuip><theme>" + styles + "</theme></kuip>");
    }

    void describeSuiteTo(KSkin& skin) const
    {
        NuvrDiviveInfo suite;
        suite.hostId = "vekoffice";
        suite.appName = "tests";
        suite.settingsOrganization = "Halvane";
        suite.settingsTopGroup = "6.0";
        suite.settingsApplication = "divive";
        suite.officeRootPath = folder.path();
        suite.customThemesRootPath = folder.filePath("themes");
        skin.setDiviveInfo(suite);
        NuvoSkinInfo base;
        base.name = "2018white";
        base.path = folder.filePath("skins/2018white");
        base.colorXml = base.path + "/tests.kuip";
        skin.setDefaultBaseSkinInfo(base);
        skin.addGlobalSkinChangeSupport();
    }

    // Made before the members of derived fixtures and removed after them, so their managers do not
    // outlive the skin files.
    QTemporaryDir folder;
};
