#include "filedialog/panes/KNoAccessWidget.h"

#include "platform/krt/product.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "ui/composite/cards/NuvoAvatarWidget.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QPainter>

namespace {

// Returns the user's image as the cloud service has stored it, or a null pixmap.
QPixmap pictureOf(const QString& userId)
{
    KCloudSvrProxy* const cloud = corvane::cloudService();
    if (!cloud || !cloud->isLogined() || userId.isEmpty())
        return {};
    const QString folder = corvane::cloudLogin().settingRootPath;
    return folder.isEmpty() ? QPixmap() : QPixmap(folder + "/thumbnail_" + userId);
}

// An icon of a building on a round background, so that it is visible on any avatar.
class CompanyBadge : public QWidget
{
public:
    using QWidget::QWidget;

protected:
    void paintEvent(QPaintEvent*) override
    {
        QPainter painter(this);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(Qt::NoPen);
        painter.setBrush(palette().base());
        painter.drawEllipse(rect());
        const int edge = scaled(4);
        KDrawHelper::loadIcon("filedialog_place_company")
            .paint(&painter, rect().adjusted(edge, edge, -edge, -edge));
    }
};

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
    auto* const picture = new QWidget;
    picture->setFixedSize(scaled(72), scaled(72));
    m_avatar->setParent(picture);
    m_avatar->move(scaled(4), scaled(4));
    m_badge = new CompanyBadge(picture);
    m_badge->setGeometry(scaled(48), scaled(48), scaled(24), scaled(24));
    m_nickName->setTextFormat(Qt::PlainText);
    m_accountLine->setTextFormat(Qt::PlainText);
    m_nickName->setBold(true);
    add(picture, 20);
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
    m_badge->setVisible(isOfCompany);
    m_avatar->clearItems();
    const QPixmap picture = pictureOf(account.userId);
    if (picture.isNull())
        m_avatar->addItem(account.nickName, palette().color(QPalette::Highlight));
    else
        m_avatar->addItem(account.nickName, picture);
    m_avatar->setAccessibleName(account.nickName);
}

#include "moc_KNoAccessWidget.cpp"
