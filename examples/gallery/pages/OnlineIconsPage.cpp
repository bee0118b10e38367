/*
 * Shows icons that come from local test servers, by replacing an address in the application's
 * domain manager while the page is in use. The constructor starts the servers, switches the
 * address and then creates the icons, and this order matters because the icons are requested as
 * the lines are built. Showing and hiding the page switches the address on and off again.
 * m_hasChosenAddresses records whether the page made the change, so that it takes back just its
 * own.
 */
#include "GalleryServers.h"
#include "Pages.h"
#include "pages/PageParts.h"
#include "ui/draw/Scaling.h"

#include "core/KCoreApplication.h"
#include "services/domains/KDomainMgr.h"
#include "services/icons/KAppIconLoader.h"
#include "services/icons/KOnlineIcon.h"
#include "ui/controls/NuvoCheckBox.h"
#include "ui/controls/NuvoIconWidget.h"

#include <QFile>
#include <QGridLayout>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QLabel>

// Shows icons from the test servers. They are downloaded once, so later starts have them immediately.

namespace {

// Returns the configuration of the service addresses, with the icons' address replaced by that of the test
// servers.
QByteArray addressesWithIconsHere()
{
    QFile file(":/domain/domain_cn");
    // Without the configuration, the result is empty.
    if (!file.open(QFile::ReadOnly))
        return {};
    QJsonObject config = QJsonDocument::fromJson(file.readAll()).object();
    QJsonArray services = config["services"].toArray();
    // A QJsonValueRef refers to the element in the array, so assigning to it replaces that service
    // in place. Services with other names stay unchanged.
    for (QJsonValueRef service : services) {
        if (service.toObject()["name"].toString() != "cdn")
            continue;
        // The port is read at this moment, so the servers have to be running before this function
        // is called.
        const QJsonObject address{
            {"scheme", "https"}, {"host", "localhost"}, {"port", localServers().port()}, {"path", "/cdn"}};
        const QJsonObject serving{{"zoneGroup", "DEFAULT"}, {"addresses", QJsonObject{{"ROOT", address}}}};
        service = QJsonObject{{"name", "cdn"}, {"servings", QJsonArray{serving}}};
    }
    // The array is a copy of the one in the configuration, so it has to be written back.
    config["services"] = services;
    return QJsonDocument(config).toJson();
}

class OnlineIconsPage : public QWidget
{
public:
    OnlineIconsPage()
    {
        auto* layout = new QVBoxLayout(this);
        layout->setSpacing(scaled(12));
        m_state = new QLabel;
        m_state->setWordWrap(true);
        auto* unplug = new NuvoCheckBox;
        unplug->setText(tr("&Disconnect the test servers"));
        connect(unplug, &NuvoCheckBox::toggled, this,
                [](bool isUnplugged) { localServers().setPlugged(!isUnplugged); });
        layout->addWidget(group(tr("Servers"), {m_state, unplug}));

        if (startLocalServers()) {
            m_state->setText(
                tr("These icons were downloaded. They stay available when the servers don't reply."));
            // Called here because showEvent comes after the constructor, which would be too late
            // for the icons created below.
            useIconsFromHere(true);
        } else {
            m_state->setText(tr("The test servers couldn't be started: %1").arg(localServers().error()));
            // There are no servers to disconnect in this case. The icon groups are still created.
            unplug->setEnabled(false);
        }
        layout->addWidget(group(tr("By name"), {createNamed()}));
        layout->addWidget(group(tr("Apps"), {createApplications()}));
        layout->addStretch();
    }

protected:
    // Uses the icons of the test servers while this page is visible. Other pages use the product's own
    // addresses.
    void showEvent(QShowEvent*) override { useIconsFromHere(true); }
    void hideEvent(QHideEvent*) override { useIconsFromHere(false); }

private:
    // Switches the address on if the servers run and no custom addresses are in use. The call from
    // showEvent therefore doesn't repeat what the constructor did, and addresses set elsewhere
    // aren't replaced. Switching off clears them just if this page set them. The flag is reset in
    // the same step, so hiding the page twice clears them once.
    void useIconsFromHere(bool isUsed)
    {
        const QString owner = "gallery";
        QString copy;
        if (isUsed && localServers().isRunning() && !domains().isUseCustomDomain())
            m_hasChosenAddresses = domains().setCustomDomain(owner, addressesWithIconsHere(), copy);
        else if (!isUsed && std::exchange(m_hasChosenAddresses, false))
            domains().clearCustomDomain();
        domains().removeCustomDomainCache(owner); // the next start uses the product's own addresses
    }

    static KDomainMgr& domains() { return *corvane::application()->getDomainMgr(); }

    // Adds a line with the icon in three sizes and a text. The icon function is called during this
    // call, once for each sample, and gets the widget that will show the icon.
    static void addLine(QGridLayout* grid, const QString& text, const std::function<QIcon(QWidget*)>& icon)
    {
        // A new QGridLayout already counts one row, so the first line goes into row 1, and row 0
        // stays empty.
        const int line = grid->rowCount();
        int column = 0;
        for (const int size : {16, 24, 48}) {
            auto* sample = new NuvoIconWidget;
            sample->setIconSize(Scaling::dpiScaledSize(size, size));
            sample->setIcon(icon(sample));
            grid->addWidget(sample, line, column++, Qt::AlignCenter);
        }
        // After the three samples, column is 3. The text goes there and takes the spare width.
        grid->addWidget(new QLabel(text), line, column);
        grid->setColumnStretch(column, 1);
    }

    static QGridLayout* createGrid(QWidget* parent)
    {
        auto* grid = new QGridLayout(parent);
        grid->setContentsMargins(0, 0, 0, 0);
        grid->setHorizontalSpacing(scaled(12));
        return grid;
    }

    static QWidget* createNamed()
    {
        auto* list = new QWidget;
        QGridLayout* const grid = createGrid(list);
        const std::pair<const char*, QString> icons[] = {
            {"cloud", tr("in the skin's colors")},
            {"gift", tr("in the skin's colors")},
            {"lamp", tr("with another drawing for dark skins")},
            {"balloon", tr("the same in every skin")},
        };
        for (const auto& [name, text] : icons)
            addLine(grid, QString("%1: %2").arg(name, text),
                    [name = name](QWidget* widget) { return KOnlineIcon::getIcon(name, widget); });
        addLine(grid, tr("cloud: always in the light skin's colors"), [](QWidget* widget) {
            // Names a fixed skin, so this line keeps its colors while the first cloud follows the
            // current skin.
            return KOnlineIcon::getIconWithParam("cloud", "2018white", {}, widget);
        });
        return list;
    }

    static QWidget* createApplications()
    {
        auto* list = new QWidget;
        QGridLayout* const grid = createGrid(list);
        KAppIconLoader& loader = *corvane::application()->getOnlineIconLoader();
        const std::pair<const char*, QString> icons[] = {
            {"app_translate", tr("Translator")},
            {"app_chart", tr("Charts")},
            {"app_calendar", tr("Calendar")},
            {"app_unknown", tr("An app without an icon")},
            {"taskpane_unknown", tr("A pane without an icon")},
        };
        for (const auto& [name, text] : icons) {
            // Takes what follows the first underscore: "app_chart" becomes "chart.svg".
            // "app_unknown" and "taskpane_unknown" both become "unknown.svg", so these two differ
            // just in the name under which they are requested.
            const QString file = QString(name).section('_', 1) + ".svg";
            // The address is registered before addLine, which requests the icon immediately.
            loader.addIconUrl(name, localServers().url("/appicons/" + file));
            addLine(grid, text, [&, name = name](QWidget*) { return loader.getIcon(name, true); });
        }
        return list;
    }

    QLabel* m_state;
    // True while the custom addresses in use are those that this page has set.
    bool m_hasChosenAddresses = false;
};

QWidget* createPage()
{
    return new OnlineIconsPage;
}

const Page page(PageGroup::Services, "online-icons", "Online icons",
                "Icons that are downloaded when they are needed", "KOnlineIcon, KAppIconLoader", createPage);

} // namespace
