#include "filedialog/panes/KReinstallGuideWidget.h"

#include "core/Launching.h"
#include "platform/krt/product.h"
#include "platform/krt/settings.h"
#include "services/domains/ServiceDomains.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"

namespace {

QString guideAddress()
{
    const QString own =
        krt::KVEKCloudSettings().value("usercenter/vekdrive/systemNotComptibleVekDriveGuideUrl").toString();
    const QString server = corvane::domainUrl("get");
    if (!own.isEmpty() || server.isEmpty())
        return own;
    return server + "/feedback/pc?product_id=1000127&detail=sytem_not_compatible_vekdrive";
}

} // namespace

KReinstallGuideWidget::KReinstallGuideWidget(QWidget* parent)
    : DriveNoticePage(parent)
{
    setPersonalDrive(false);
    add(textLabel(
            tr("There is a problem with the %1. Please refer to the following guidelines to restore the "
               "access function.")
                .arg(krt::product::getVEKDriveDisplayName())),
        16);
    auto* const button = new NuvoButton(tr("View operation instructions"));
    button->setDefault(true);
    button->setMinimumWidth(scaled(180));
    button->getThemeSupports()->setFocusFrameEnabled(true);
    connect(button, &NuvoButton::clicked, this, &KReinstallGuideWidget::onReinstallGuideBtnClicked);
    add(button, 32);
    setFocusProxy(button);
}

void KReinstallGuideWidget::setPersonalDrive(bool isPersonal)
{
    setDriveName(isPersonal ? krt::product::getVEKDriveDisplayName()
                            : krt::product::getVEKEnterpriseDriveDisplayName());
}

void KReinstallGuideWidget::onReinstallGuideBtnClicked()
{
    static const QString address = guideAddress();
    if (!address.isEmpty())
        corvane::gotoUri(address);
}

#include "moc_KReinstallGuideWidget.cpp"
