/*
 * Lists the suite's services in a table and switches their addresses between three sets of
 * servers. The page asks the shared KDomainMgr for changes and doesn't touch the table itself when
 * a button is clicked: the manager's configUpdated signal leads to showServices(), which reads all
 * states again. A timer calls the same method so that the ages stay current. The object for a move
 * to the test servers is kept in m_move, and each of the three choices deletes it before starting
 * something else.
 */
#include "GalleryServers.h"
#include "Pages.h"
#include "pages/PageParts.h"

#include "services/domains/KDomainMgr.h"
#include "services/domains/ServiceDomains.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoRadioButton.h"
#include "ui/draw/DesignPixels.h"

#include <QHeaderView>
#include <QLabel>
#include <QPointer>
#include <QTimer>
#include <QTreeWidget>

// Shows the address of each service of the suite, and changes all of them.

namespace {

// In milliseconds. At 30 seconds it is half of the smallest unit that ageOf() shows, so a
// displayed minute is never far behind.
constexpr int AgeInterval = 30 * 1000;
constexpr char PrivateUrl[] = "https://suite.company.example/";
constexpr char PrivateConfiguration[] = R"({"version": "1", "services": [
    {"name": "account", "servings": [{"zoneGroup": "DEFAULT",
        "addresses": {"ROOT": {"scheme": "https", "host": "suite.company.example", "path": "/account"}}}]},
    {"name": "drive", "servings": [{"zoneGroup": "DEFAULT",
        "addresses": {"ROOT": {"scheme": "https", "host": "files.company.example", "port": 8443}}}]}],
    "applications": [{"isPrivate": true, "maps": [{"name": "clouddoc", "target": "drive", "path": "/documents"}]}]})";

class DomainsPage : public QWidget
{
public:
    // Keeps a reference to the manager, which must therefore exist before the page and outlive it.
    DomainsPage()
        : m_domains(*corvane::domainMgr())
    {
        auto* layout = new QVBoxLayout(this);
        layout->setSpacing(scaled(12));
        layout->addWidget(createChoice());
        layout->addWidget(createServices(), 1);

        connect(&m_domains, &KDomainMgr::configUpdated, this, &DomainsPage::showServices);
        auto* ages = new QTimer(this);
        connect(ages, &QTimer::timeout, this, &DomainsPage::showServices);
        ages->start(AgeInterval);
        // Comes after createServices(), which creates the table and the summary that this call
        // fills.
        showServices();
    }

private:
    QWidget* createChoice()
    {
        auto* own = new NuvoRadioButton(tr("The &product's servers"));
        auto* company = new NuvoRadioButton(tr("A &company's own servers"));
        auto* test = new NuvoRadioButton(tr("The &test servers on this computer"));
        // Another page can change the addresses while it is visible.
        const auto showOwn = [this, own] {
            // Only ever checks the button: it stays checked if it was, and becomes checked if no
            // custom domain is in use. With a custom domain, the manager's answer doesn't tell
            // whether it is the company's or the test servers, so the other two buttons are left
            // alone.
            own->setChecked(own->isChecked() || !m_domains.isUseCustomDomain());
        };
        showOwn();
        connect(&m_domains, &KDomainMgr::configUpdated, own, showOwn);
        // Uses clicked instead of toggled, because showOwn also checks this button, and that must
        // not clear the addresses again.
        connect(own, &NuvoRadioButton::clicked, this, [this] {
            // As a QPointer, m_move becomes null if its object has already been deleted elsewhere,
            // and deleting null does nothing.
            delete m_move;
            m_state->clear();
            m_domains.clearCustomDomain();
        });
        connect(company, &NuvoRadioButton::clicked, this, [this] {
            delete m_move;
            use(PrivateUrl, PrivateConfiguration);
        });
        connect(test, &NuvoRadioButton::clicked, this, &DomainsPage::useTestServers);

        auto* update = new NuvoButton(tr("&Update the addresses"));
        update->setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
        connect(update, &NuvoButton::clicked, this, [this] { m_domains.updateDomain(true, false); });
        m_state = new QLabel;
        m_state->setWordWrap(true);
        auto* line = new QWidget;
        auto* lineLayout = new QHBoxLayout(line);
        lineLayout->setContentsMargins(0, 0, 0, 0);
        lineLayout->setSpacing(scaled(12));
        lineLayout->addWidget(update);
        lineLayout->addWidget(m_state, 1);
        return group(tr("Which servers to use"), {own, company, test, line});
    }

    QWidget* createServices()
    {
        m_services = named(tr("Services and their addresses"), new QTreeWidget);
        m_services->setHeaderLabels({tr("Service"), tr("Address"), tr("Zone"), tr("Source"), tr("Age")});
        m_services->setRootIsDecorated(false);
        m_services->setMinimumHeight(scaled(360));
        // By default the last section stretches. Without this, Age would compete with the address
        // column, which is the one meant to take the spare width.
        m_services->header()->setStretchLastSection(false);
        m_services->header()->setSectionResizeMode(QHeaderView::ResizeToContents);
        m_services->header()->setSectionResizeMode(1, QHeaderView::Stretch);
        m_summary = new QLabel;
        return growingGroup(tr("Services"), {m_summary, m_services});
    }

    // Starts the move anew on each click. The old message is cleared first, and the callback
    // writes only if it gets an error, so an empty line means that no failure has been reported.
    void useTestServers()
    {
        m_state->clear();
        delete m_move;
        m_move = moveToLocalServers(this, [this](const QString& error) {
            if (!error.isEmpty())
                m_state->setText(tr("The addresses haven't changed: %1").arg(error));
        });
    }

    void use(const QString& url, const QByteArray& configuration)
    {
        // Receives output that setCustomDomain requires a place for. It isn't used here.
        QString copy;
        m_state->clear();
        if (!m_domains.setCustomDomain(url, QString::fromUtf8(configuration), copy))
            m_state->setText(tr("The configuration isn't valid. The addresses haven't changed."));
        m_domains.removeCustomDomainCache(url); // the gallery's next start uses the product's own addresses
    }

    void showServices()
    {
        const QList<KDomainServiceState> services = m_domains.getServiceStates();
        // Keeps the row number, because clear() deletes the items. Without a current item it is
        // -1, for which topLevelItem() returns null, and setCurrentItem() then selects nothing.
        // The same happens if the new list is too short. If the order changes, another service
        // becomes current.
        const int current = m_services->indexOfTopLevelItem(m_services->currentItem());
        m_services->clear();
        for (const KDomainServiceState& service : services) {
            // Passing the tree as the parent appends the item and makes the tree its owner.
            auto* item = new QTreeWidgetItem(
                m_services, {service.name, service.url.isEmpty() ? tr("not available") : service.url,
                             service.zoneGroup, sourceOf(service.origin), ageOf(service.origin.time)});
            item->setToolTip(3, service.origin.place);
        }
        m_services->setCurrentItem(m_services->topLevelItem(current));
        // The inner text is finished first and then put into the outer one: 9 services in a
        // company's network give "9 services, in a company's network". The plain "%1" passes the
        // inner text through unchanged.
        m_summary->setText((m_domains.isIntranet() ? tr("%1, in a company's network") : QString("%1"))
                               .arg(tr("%1 services").arg(services.size())));
    }

    static QString sourceOf(const KDomainOrigin& origin)
    {
        switch (origin.kind) {
        case KDomainOrigin::BuiltIn:
            return tr("Program");
        case KDomainOrigin::File:
            return tr("File");
        case KDomainOrigin::Cache:
            return tr("Copy");
        case KDomainOrigin::Server:
            return tr("Server");
        case KDomainOrigin::Custom:
            return tr("Chosen");
        }
        // Stands after the switch instead of in a default case, so that compilers can warn if a
        // new kind isn't handled.
        return {};
    }

    static QString ageOf(const QDateTime& time)
    {
        // For an invalid time, secsTo() returns 0, so the calculation can precede the check.
        const qint64 minutes = time.secsTo(QDateTime::currentDateTime()) / 60;
        if (!time.isValid())
            return {};
        // Also covers times in the future, whose minutes are negative or 0.
        if (minutes < 1)
            return tr("new");
        if (minutes < 120)
            return tr("%1 min").arg(minutes);
        // The divisions round down and the limits overlap the next unit: 119 minutes stay "119
        // min", 120 become "2 h", 2879 become "47 h" and 2880 become "2 days".
        return minutes < 48 * 60 ? tr("%1 h").arg(minutes / 60) : tr("%1 days").arg(minutes / 60 / 24);
    }

    KDomainMgr& m_domains;
    QPointer<QObject> m_move;
    QLabel* m_state;
    QLabel* m_summary;
    QTreeWidget* m_services;
};

QWidget* createPage()
{
    return new DomainsPage;
}

const Page page(PageGroup::Services, "domains", "Service addresses",
                "Where programs find each of the suite's services", "KDomainMgr", createPage);

} // namespace
