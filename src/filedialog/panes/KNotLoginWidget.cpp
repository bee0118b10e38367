#include "filedialog/panes/KNotLoginWidget.h"

#include "filedialog/panes/KCloudIntroWidget.h"
#include "platform/krt/product.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QHBoxLayout>

namespace {

struct Advantage
{
    const char* icon;
    const char* title;
    const char* text;
};

constexpr Advantage Advantages[] = {
    {"filedialog_place_team", QT_TRANSLATE_NOOP("KNotLoginWidget", "Document collaboration"),
     QT_TRANSLATE_NOOP("KNotLoginWidget", "Upload to %1\nQuickly share with your friends")},
    {"filedialog_drive_safe", QT_TRANSLATE_NOOP("KNotLoginWidget", "Document security"),
     QT_TRANSLATE_NOOP("KNotLoginWidget", "Historical version, file recycle bin\nEscort document security")},
    {"filedialog_drive_backup", QT_TRANSLATE_NOOP("KNotLoginWidget", "Cloud backup"),
     QT_TRANSLATE_NOOP(
         "KNotLoginWidget",
         "One-click backup to the cloud\nComputer multi-terminal can be synchronized management")},
};

} // namespace

KNotLoginWidget::KNotLoginWidget(QWidget* parent)
    : DriveNoticePage(parent)
{
    const QString drive = krt::product::getVEKDriveDisplayName();
    setDriveName(drive);
    add(textLabel(tr("Simple, safe and synchronous")), 4);

    auto* const tiles = new QWidget;
    auto* const row = new QHBoxLayout(tiles);
    row->setContentsMargins(0, 0, 0, 0);
    row->setSpacing(scaled(24));
    for (const Advantage& advantage : Advantages) {
        const QString text = tr(advantage.text);
        row->addWidget(new KCloudIntroWidget(KDrawHelper::loadIcon(advantage.icon), tr(advantage.title),
                                             text.contains("%1") ? text.arg(drive) : text),
                       1);
    }
    add(tiles, 24);

    auto* const button = new NuvoButton(tr("Login %1").arg(drive));
    button->setDefault(true);
    button->setMinimumWidth(scaled(180));
    button->getThemeSupports()->setFocusFrameEnabled(true);
    connect(button, &NuvoButton::clicked, this, &KNotLoginWidget::onLoginBtnClicked);
    add(button, 24);
    setFocusProxy(button);
}

void KNotLoginWidget::onLoginBtnClicked()
{
    KCloudSvrProxy* const cloud = corvane::cloudService();
    if (cloud && !cloud->isLogined())
        cloud->login(KCloudSvrProxy::DefaultAd, {}, {});
}

#include "moc_KNotLoginWidget.cpp"
