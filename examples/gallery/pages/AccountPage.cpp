#include "Pages.h"
#include "pages/PageParts.h"

#include "services/account/AccountClient.h"
#include "services/account/IAuthProvider.h"
#include "services/account/KAccountSdkProxy.h"
#include "services/account/privileges/KPrivilegeResource.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"

#include <QComboBox>
#include <QDateEdit>
#include <QFormLayout>
#include <QLabel>
#include <QLineEdit>
#include <QSpinBox>
#include <QTime>
#include <QUrl>

// Shows who is signed in, in all programs of the suite, and what servers are told about the account.

namespace {

using kacctoutsdk::IAccount;
using kacctoutsdk::IAuthProvider;
using kacctoutsdk::KAccountSdkProxy;

// The privileges that other parts of the suite check.
const char* const Privileges[] = {"doc_check",   "ai_points_cn", "ai_dom_vek",
                                  "ai_dom_vorn", "ai_dom_plix",  "ai_dom_pdf"};
constexpr int MostSignals = 200;

class AccountPage : public QWidget
{
public:
    AccountPage()
        : m_sdk(*corvane::accountSdk())
    {
        auto* left = new QVBoxLayout;
        left->setSpacing(scaled(12));
        left->addWidget(createSession());
        left->addWidget(createNews(), 1);
        auto* columns = new QHBoxLayout;
        columns->setSpacing(scaled(12));
        columns->addLayout(left, 1);
        columns->addWidget(createRights(), 1);
        auto* layout = new QVBoxLayout(this);
        layout->setSpacing(scaled(12));
        layout->addLayout(columns, 1);
        layout->addWidget(createCookies());
        listen();
        showAccount();
    }

private:
    QWidget* createSession()
    {
        auto* facts = new QWidget;
        auto* form = new QFormLayout(facts);
        form->setContentsMargins(0, 0, 0, 0);
        for (auto& [title, label] : {std::pair<QString, QLabel*&>(tr("Name:"), m_name),
                                     std::pair<QString, QLabel*&>(tr("User:"), m_userId),
                                     std::pair<QString, QLabel*&>(tr("Session:"), m_session)}) {
            label = new QLabel;
            label->setTextInteractionFlags(Qt::TextSelectableByMouse);
            form->addRow(title, label);
        }
        m_signIn = new NuvoButton(tr("&Sign in"));
        m_signOut = new NuvoButton(tr("Sign &out"));
        connect(m_signIn, &NuvoButton::clicked, this, [this] { m_sdk.login({{"src", "gallery"}}); });
        connect(m_signOut, &NuvoButton::clicked, this, [this] { m_sdk.logout({{"src", "gallery"}}); });
        return group(tr("Signed in"), {facts, inOneLine({m_signIn, m_signOut})});
    }

    QWidget* createRights()
    {
        m_kind = new QComboBox;
        m_kind->addItems({tr("Personal"), tr("Company"), tr("Personal, in a company")});
        m_companyId = new QLineEdit;
        m_companyName = new QLineEdit;
        m_privilege = new QComboBox;
        for (const char* const id : Privileges)
            m_privilege->addItem(KPrivilegeResource::getCommonIcon(id), KPrivilegeResource::getCommonText(id),
                                 id);
        connect(m_privilege, QOverload<int>::of(&QComboBox::activated), this, &AccountPage::showPrivilege);
        m_amount = new QSpinBox;
        m_used = new QSpinBox;
        for (QSpinBox* number : {m_amount, m_used})
            number->setMaximum(1000000);
        m_end = new QDateEdit;
        m_end->setCalendarPopup(true);

        m_rights = new QWidget;
        auto* form = new QFormLayout(m_rights);
        form->setContentsMargins(0, 0, 0, 0);
        form->addRow(tr("&Kind:"), m_kind);
        form->addRow(tr("&Company ID:"), m_companyId);
        form->addRow(tr("Company &name:"), m_companyName);
        form->addRow(tr("&Membership includes:"), m_privilege);
        form->addRow(tr("&Amount:"), m_amount);
        form->addRow(tr("&Used:"), m_used);
        form->addRow(tr("Un&til:"), m_end);
        auto* change = new NuvoButton(tr("Sa&ve"));
        connect(change, &NuvoButton::clicked, this, &AccountPage::changeAccount);
        form->addRow(inOneLine({change}));
        return group(tr("Account details"), {m_rights});
    }

    QWidget* createCookies()
    {
        m_url = new QLineEdit("https://drive.halvane.example/");
        m_cookies = new NuvoLabel;
        m_cookies->setWordWrap(true);
        connect(m_url, &QLineEdit::textChanged, this, &AccountPage::showCookies);
        auto* label = new QLabel(tr("A&ddress:"));
        label->setBuddy(m_url);
        auto* address = new QWidget;
        auto* line = new QHBoxLayout(address);
        line->setContentsMargins(0, 0, 0, 0);
        line->addWidget(label);
        line->addWidget(m_url);
        return group(tr("What a server learns with each request"), {address, m_cookies});
    }

    QWidget* createNews()
    {
        m_news = table(tr("Changes"), {tr("Time"), tr("Change")}, 120);
        showHint(m_news, tr("Nothing has changed yet."));
        return growingGroup(tr("Changes, also by other programs"), {m_news});
    }

    void listen()
    {
        const std::pair<QString, void (KAccountSdkProxy::*)()> news[] = {
            {tr("Someone signed in or out"), &KAccountSdkProxy::currentAccountChanged},
            {tr("The session has changed"), &KAccountSdkProxy::loginInfoChanged},
            {tr("The user's details have changed"), &KAccountSdkProxy::userInfoChanged},
            {tr("The company has changed"), &KAccountSdkProxy::companyInfoChanged},
            {tr("The list of accounts has changed"), &KAccountSdkProxy::accountListInfoChanged},
            {tr("The membership has changed"), &KAccountSdkProxy::privilegeInfoChanged},
            {tr("The account is available"), &KAccountSdkProxy::accountInfoReady},
            {tr("The membership is available"), &KAccountSdkProxy::privilegeInfoReady},
        };
        for (const auto& [text, signal] : news) {
            connect(&m_sdk, signal, this, [this, text = text] {
                if (m_news->topLevelItemCount() == 1 && !m_news->topLevelItem(0)->flags())
                    m_news->clear();
                m_news->insertTopLevelItem(
                    0, new QTreeWidgetItem({QTime::currentTime().toString("hh:mm:ss"), text}));
                delete m_news->topLevelItem(MostSignals);
                showAccount();
            });
        }
    }

    void showAccount()
    {
        IAccount* const account = corvane::currentAccount();
        m_name->setText(account ? account->userInfo().userName : tr("nobody"));
        m_userId->setText(account ? account->userId() : "–");
        m_session->setText(account && account->sessionInfo().isValid ? tr("valid") : tr("none"));
        m_signIn->setEnabled(!account);
        m_signOut->setEnabled(account);
        m_rights->setEnabled(account);
        m_kind->setCurrentIndex(account ? account->kind() - 1 : 0);
        m_companyId->setText(account ? account->currentCompanyId() : QString());
        m_companyName->setText(account ? account->userInfo().companyName : QString());
        showPrivilege();
        showCookies();
    }

    void showPrivilege()
    {
        m_amount->setValue(0);
        m_used->setValue(0);
        m_end->setDate(QDate::currentDate().addYears(1));
        const auto show = [this](QObject*, const QMap<QString, kacctoutsdk::_PrivilegeInfo>& found) {
            const kacctoutsdk::_PrivilegeInfo privilege = found.value(m_privilege->currentData().toString());
            if (privilege.name.isEmpty())
                return;
            m_amount->setValue(int(privilege.value));
            m_used->setValue(int(privilege.consumed));
            m_end->setDate(privilege.expireTime.date());
        };
        if (IAccount* const account = corvane::currentAccount())
            account->privilegeService()->getPrivilegeInfo({m_privilege->currentData().toString()}, this,
                                                          show);
    }

    void changeAccount()
    {
        const QVariantMap check{{"amount", m_amount->value()},
                                {"used", m_used->value()},
                                {"end", QDateTime(m_end->date().startOfDay())}};
        const QVariantMap values{{"kind", m_kind->currentIndex() + 1},
                                 {"companyId", m_companyId->text()},
                                 {"companyName", m_companyName->text()},
                                 {"privileges", QVariantMap{{m_privilege->currentData().toString(), check}}}};
        QMetaObject::invokeMethod(m_sdk.getInternealSdk(), "changeAccount", Q_ARG(QVariantMap, values));
    }

    void showCookies()
    {
        QVariantMap headers;
        IAuthProvider* const provider = m_sdk.getAuthProvider();
        const bool hasCookies = provider && provider->getCookieHeaders(headers, QUrl(m_url->text()));
        QStringList lines;
        for (const QString& cookie :
             QString::fromUtf8(headers["Cookie"].toByteArray()).split(';', Qt::SkipEmptyParts))
            lines << cookie.section('=', 0, 0).trimmed() + "=••••••"; // the session is secret
        m_cookies->setText(hasCookies ? lines.join('\n')
                                      : tr("Nothing: it isn't one of the suite's servers"));
    }

    KAccountSdkProxy& m_sdk;
    QLabel* m_name;
    QLabel* m_userId;
    QLabel* m_session;
    NuvoButton* m_signIn;
    NuvoButton* m_signOut;
    QWidget* m_rights;
    QComboBox* m_kind;
    QLineEdit* m_companyId;
    QLineEdit* m_companyName;
    QComboBox* m_privilege;
    QSpinBox* m_amount;
    QSpinBox* m_used;
    QDateEdit* m_end;
    QLineEdit* m_url;
    NuvoLabel* m_cookies;
    QTreeWidget* m_news;
};

QWidget* createPage()
{
    return new AccountPage;
}

const Page page(PageGroup::Services, "account", "Account",
                "Who is signed in, and what the membership includes", "KAccountSdkProxy", createPage);

} // namespace
