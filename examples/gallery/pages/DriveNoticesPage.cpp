#include "Pages.h"

#include "filedialog/panes/KNoAccessWidget.h"
#include "filedialog/panes/KNotLoginWidget.h"
#include "filedialog/panes/KReinstallGuideWidget.h"
#include "pages/PageParts.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "ui/theme/VuviZiRes.h"

#include <QLabel>

// Shows what the file dialog displays if the files of the cloud drive aren't available.

namespace {

// Says who is signed in. The file dialog would show that user's files instead of the notice.
QLabel* signedInUser(QWidget* page)
{
    auto* const label = new QLabel(page);
    KCloudSvrProxy* const cloud = corvane::cloudService();
    if (!cloud) // not every program has one
        return label;
    const auto show = [=] {
        const QVariantMap record = cloud->getLoginInfoMap();
        label->setText("Signed in as " + record["userName"].toString());
        label->setVisible(record["isLogined"].toBool());
    };
    QObject::connect(cloud, &KCloudSvrProxy::userInfoChange, label, show);
    show();
    return label;
}

QWidget* createPage()
{
    VuviZiRes::ensureRes();
    auto* const page = new QWidget;
    auto* const layout = new QVBoxLayout(page);
    layout->setSpacing(scaled(16));
    auto* const noAccess = new KNoAccessWidget;
    noAccess->setAccount({false, true, "7", "Ann", "34", "Harbor Works", {}});
    layout->addWidget(new KNotLoginWidget);
    layout->addWidget(signedInUser(page), 0, Qt::AlignHCenter);
    layout->addWidget(noAccess);
    layout->addWidget(new KReinstallGuideWidget);
    layout->addStretch();
    return page;
}

const Page page(PageGroup::Windows, "drivenotices", "Cloud drive notices",
                "What to show while the files of a cloud drive aren't available",
                "KNotLoginWidget, KNoAccessWidget, KReinstallGuideWidget", createPage);

} // namespace
