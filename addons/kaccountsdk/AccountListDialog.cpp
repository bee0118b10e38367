#include "AccountListDialog.h"

#include "ui/draw/DesignPixels.h"
#include "ui/editors/NuvoListWidget.h"

namespace {

constexpr int ListHeight = 160;

} // namespace

AccountListDialog::AccountListDialog(const Accounts& accounts, QWidget* parent)
    : NuvoContentDlg(parent, NoIcon)
    , m_list(new NuvoListWidget)
{
    setAttribute(Qt::WA_DeleteOnClose);
    setWindowModality(Qt::WindowModal);
    setTitle(tr("Accounts"));
    setTitleHitTest(true);
    setButtonText(LeftButton, tr("&Switch"));
    setButtonText(MiddleButton, tr("&Another account"));
    setButtonText(RightButton, tr("Cancel"));

    m_list->setAccessibleName(tr("Accounts"));
    m_list->setFixedHeight(scaled(ListHeight));
    for (const Account& account : accounts.all) {
        if (account.sessionId.isEmpty())
            continue;
        const bool isCurrent = account.userId == accounts.currentUserId;
        const QString name = account.companyName.isEmpty()
                                 ? account.name
                                 : tr("%1, %2").arg(account.name, account.companyName);
        auto* const item = new QListWidgetItem(isCurrent ? tr("%1 (current)").arg(name) : name, m_list);
        item->setData(Qt::UserRole, account.userId);
        if (isCurrent)
            m_list->setCurrentItem(item);
    }
    setCustomContentWidget(m_list);
    const auto showUse = [this, now = accounts.currentUserId] {
        const QListWidgetItem* const item = m_list->currentItem();
        setButtonEnable(LeftButton, item && item->data(Qt::UserRole) != now);
    };
    connect(m_list, &QListWidget::currentItemChanged, this, showUse);
    connect(m_list, &QListWidget::itemDoubleClicked, this, [this] { onLeftButtonClicked(); });
    showUse();
}

void AccountListDialog::onLeftButtonClicked()
{
    const QListWidgetItem* const item = m_list->currentItem();
    const QString userId = item ? item->data(Qt::UserRole).toString() : QString();
    NuvoContentDlg::onLeftButtonClicked();
    Q_EMIT chosen(userId);
}

void AccountListDialog::onMiddleButtonClicked()
{
    NuvoContentDlg::onMiddleButtonClicked();
    Q_EMIT anotherWanted();
}

#include "moc_AccountListDialog.cpp"
