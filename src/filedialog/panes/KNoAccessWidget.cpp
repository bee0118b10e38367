#include "filedialog/panes/KNoAccessWidget.h"

#include "platform/krt/product.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "ui/composite/cards/NuvoAvatarWidget.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"

namespace {

// Null when the cloud service has none.
QPixmap pictureOf(const QString& userId)
{
    KCloudSvrProxy* const cloud = corvane::cloudService();
    if (!cloud || !cloud->isLogined() || userId.isEmpty())
        return {};
    KZarnIpcLoginCache login;
    cloud->getUserLoginInfo(&login);
    return login.settingRootPath.isEmpty() ? QPixmap()
                                           : QPixmap(login.settingRootPath + "/thumbnail_" + userId);
}

} // namespace

KNoAccessWidget::KNoAccessWidget(QWidget* parent)
    : DriveNoticePage(parent)
    , m_avatar(new NuvoAvatarWidget)
    , m_nickName(textLabel({}))
    , m_accountLine(textLabel({}))
{
    m_avatar->setDisplayMode(NuvoAvatarWidget::DM_Single);
    m_avatar->setItemLength(scaled(64));
    m_avatar->setFixedSize(scaled(64), scaled(64));
    m_nickName->setTextFormat(Qt::PlainText);
    m_accountLine->setTextFormat(Qt::PlainText);
    m_nickName->setBold(true);
    add(m_avatar, 24);
    add(m_nickName, 12);
    add(m_accountLine, 6);
    add(textLabel(tr("The current disk is inaccessible, please switch account and try again")), 16);
}

void KNoAccessWidget::setAccount(const FileDialogAccount& account)
{
    const bool isOfCompany = !account.companyId.isEmpty() && account.companyId != "0";
    setDriveName(isOfCompany ? krt::product::getVEKEnterpriseDriveDisplayName()
                             : krt::product::getVEKDriveDisplayName());
    m_nickName->setText(account.nickName);
    m_accountLine->setText(isOfCompany ? account.companyName : tr("Personal account"));
    m_avatar->clearItems();
    const QPixmap picture = pictureOf(account.userId);
    if (picture.isNull())
        m_avatar->addItem(account.nickName, palette().color(QPalette::Highlight));
    else
        m_avatar->addItem(account.nickName, picture);
    m_avatar->setAccessibleName(account.nickName);
}

#include "moc_KNoAccessWidget.cpp"
