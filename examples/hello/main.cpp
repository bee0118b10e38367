#include "core/KCoreApplication.h"
#include "platform/krt/dirs.h"
#include "ui/draw/morph/KMorphManager.h"
#include "ui/skin/KSkin.h"
#include "ui/windows/NuvoContentDlg.h"

int main(int argc, char** argv)
{
    KCoreApplication application(argc, argv, "hello", "Divive", "1.0.0");
    new KMorphManager(&application); // before any widget: it moves what is animated
    auto* skin = new KSkin(&application);

    NuvrDiviveInfo suite;
    suite.hostId = "vekoffice"; // the programs that share the user's skin
    suite.appName = "gallery";  // takes the looks of <skin>/gallery.kuip
    suite.settingsOrganization = "Halvane";
    suite.settingsTopGroup = "6.0";
    suite.settingsApplication = "divive";
    suite.officeRootPath = krt::dirs::resources();
    skin->setDiviveInfo(suite);

    NuvoSkinInfo light;
    light.name = "2018white";
    light.path = krt::dirs::resources("skins/2018white");
    light.colorXml = light.path + "/gallery.kuip";
    light.style = "NuvoStyle";
    skin->setDefaultBaseSkinInfo(light);
    skin->addGlobalSkinChangeSupport(); // follows the skin that the user picks elsewhere
    skin->setupXml(suite.appName);

    NuvoContentDlg dialog(nullptr, NuvoContentDlg::InformationIcon);
    dialog.setTitle("Hello");
    dialog.setContent("This is a program of the suite.");
    return dialog.exec() == QDialog::Accepted ? 0 : 1;
}
