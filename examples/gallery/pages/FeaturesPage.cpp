/*
 * Shows values that can change from outside while the page is open, and offers ways to change
 * them. For the features, the shared switch and the pushed setting there is one show method each,
 * which reads the current value and is called both at the start and on every notification, so a
 * change made here and one made by another program take the same path. The configuration is
 * different: it is fetched once with GET, edited as text and sent back with PUT. Only after a good
 * answer is a message pushed about the change.
 */
#include "GalleryServers.h"
#include "Pages.h"
#include "pages/PageParts.h"

#include "core/KCoreApplication.h"
#include "platform/SettingsWatcher.h"
#include "platform/download/HttpRequest.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/settings.h"
#include "services/remoteconfig/KOnlineRegeditMgr.h"
#include "services/remoteconfig/KTessel.h"
#include "services/remoteconfig/KTesselData.h"
#include "services/remoteconfig/KTesselDataEx.h"
#include "services/remoteconfig/KicSettings.h"
#include "services/remoteconfig/switches/KicWrapper.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoCheckBox.h"

#include <QDateTime>
#include <QHeaderView>
#include <QJsonArray>
#include <QJsonDocument>
#include <QLabel>
#include <QPlainTextEdit>
#include <QRegularExpression>
#include <QTreeWidget>

// Shows the features that the servers have switched on for this computer and user, and switches that programs
// share. Open a second gallery to see both change.

namespace {

constexpr qint64 Project = KTessel::k_defalutProjectId;
// Used both for watching and for getDataEx(). The two must agree, or the page would be notified
// about other data than it shows.
constexpr qint64 AllFeatures = 1000;
const QString SharedSwitch = QStringLiteral("gallery.shared");
// push() names the same setting with a dot, "gallery.pushed", while it is read with a slash.
// Change both together.
const QString PushedKey = QStringLiteral("gallery/pushed");

class FeaturesPage : public QWidget
{
    Q_OBJECT

public:
    FeaturesPage()
        : m_pushedWatcher(krt::KCommonSettings())
    {
        auto* layout = new QVBoxLayout(this);
        layout->setSpacing(scaled(12));
        // The create methods come first, because the show methods below write into the widgets
        // that they make.
        layout->addWidget(createFeatures(), 3);
        layout->addWidget(createServer(), 2);
        layout->addWidget(createShared());

        KTessel* const tessel = KTessel::getInstance();
        // The slot is given by name, so showFeatures() must stay in the slots section. Renaming it
        // alone would still compile, but the page would no longer be updated.
        tessel->addWatch(Project, AllFeatures, this, SLOT(showFeatures()));
        tessel->addInitFinishedWatch(Project, this, SLOT(showFeatures()));
        // Notifications report only later changes, so each value is also shown once by hand.
        showFeatures();
        connect(m_switches, &KicSettings::switchChange, this, &FeaturesPage::showSwitch);
        showSwitch();
        connect(&m_pushedWatcher, &platform::SettingsWatcher::changed, this, &FeaturesPage::showPushed);
        showPushed();
    }

private Q_SLOTS:
    void showFeatures()
    {
        m_features->clear();
        const auto features = KTessel::getInstance()->getDataEx(Project, AllFeatures);
        // Busy means that data can still arrive: there is none yet, but the local servers are in
        // use. Without those servers, the page explains what it needs and isn't busy.
        setProperty("isBusy", !features && areLocalServersUsed()); // images wait
        if (!features) {
            m_target->setText(areLocalServersUsed() ? tr("Waiting for the servers…") : needsServers());
            return;
        }
        // The top entry of the data becomes a visible item itself, with its children below it.
        add(m_features->invisibleRootItem(), *features->data());
        m_features->expandAll();
        const auto fact = [&](const char* name) { return features->filters()[name].toString(); };
        m_target->setText(tr("These are the features for version %1 on %2 %3.")
                              .arg(fact("version"), fact("osname"), fact("osversion")));
    }

private:
    QWidget* createFeatures()
    {
        m_features = named(tr("Features"), new QTreeWidget);
        m_features->setHeaderLabels({tr("Feature"), tr("Values")});
        m_features->setMinimumHeight(scaled(150));
        m_features->header()->setSectionResizeMode(0, QHeaderView::ResizeToContents);
        m_target = new QLabel;
        m_target->setWordWrap(true);
        return stretched(group(tr("Features of this program"), {m_features, m_target}), m_features);
    }

    QWidget* createServer()
    {
        m_text = named(tr("Configuration"), new QPlainTextEdit);
        m_text->setMinimumHeight(scaled(90));
        m_text->setTabChangesFocus(true);
        m_save = new NuvoButton(tr("&Save and notify all programs"));
        m_state = new QLabel;
        connect(m_save, &NuvoButton::clicked, this, &FeaturesPage::save);
        // Without a configured address there is nobody to ask, so the text and the button are
        // disabled and no request is sent.
        const QString url = krt::kcmc::value("FeatureConfig", "Url");
        m_text->setEnabled(!url.isEmpty());
        m_save->setEnabled(!url.isEmpty());
        // Comes after m_state has been created, since ask() writes a failure there.
        if (!url.isEmpty())
            ask("GET", {}, [this](const QByteArray& text) { m_text->setPlainText(QString::fromUtf8(text)); });
        return stretched(group(tr("The server's configuration"), {m_text, inOneLine({m_save, m_state})}),
                         m_text);
    }

    QWidget* createShared()
    {
        m_shared = new NuvoCheckBox;
        m_shared->setText(tr("A &switch of all programs"));
        connect(m_shared, &NuvoCheckBox::toggled, this,
                [this](bool isOn) { m_switches->setSwitch(SharedSwitch, isOn); });
        auto* push = new NuvoButton(tr("&Push a setting"));
        connect(push, &NuvoButton::clicked, this, &FeaturesPage::push);
        m_pushed = new QLabel;
        return group(tr("Shared between programs"), {inOneLine({m_shared, push, m_pushed})});
    }

    // Adds an entry and, by calling itself, everything below it. The parent item becomes the owner
    // of the new one.
    static void add(QTreeWidgetItem* parent, const KTesselData& data)
    {
        QString values = data.values().isEmpty() ? QString() : data.valuesToJsonString();
        // Makes the JSON readable: {"color":"red","size":"2"} becomes color: red, size: 2. This is
        // for display only, because colons, commas, quotes and braces inside a value are changed
        // as well.
        values.remove(QRegularExpression("[{}\"]")).replace(':', ": ").replace(',', ", ");
        auto* const item = new QTreeWidgetItem(parent, {data.name(), values});
        for (const auto& child : data.children())
            add(item, *child);
    }

    // Sends one request to the configured address and calls finished only for a good answer. The
    // page is the request's parent and the connection's context, so no answer is handled after the
    // page has been destroyed.
    void ask(const QByteArray& method, const QByteArray& body,
             const std::function<void(const QByteArray&)>& finished)
    {
        auto* const request = new platform::HttpRequest({krt::kcmc::value("FeatureConfig", "Url")}, this);
        connect(request, &platform::HttpRequest::finished, this, [=](const platform::HttpAnswer& answer) {
            // The request is still emitting its signal here, so it can't be deleted directly.
            request->deleteLater();
            if (answer.isGood())
                finished(answer.body);
            else
                m_state->setText(tr("The configuration isn't valid."));
        });
        request->send(method, body);
    }

    void save()
    {
        // Waits for the server's answer before it notifies, so that programs that react by asking
        // again find the new configuration.
        ask("PUT", m_text->toPlainText().toUtf8(), [this](const QByteArray&) {
            m_state->setText(tr("Saved"));
            KTessel::getInstance()->pushMessage({{"event", "features"}}, {});
        });
    }

    void showSwitch()
    {
        // Otherwise setChecked() would emit toggled, and a change that came from another program
        // would be written back to the switches.
        const QSignalBlocker blocker(m_shared);
        m_shared->setChecked(m_switches->querySwitch(SharedSwitch, false));
    }

    // Pushes a setting in the format of the suite's servers.
    void push()
    {
        // The message carries a span of one minute to either side of now: at 1000 seconds,
        // msg_time is "940,1060".
        const qint64 now = QDateTime::currentSecsSinceEpoch();
        const QJsonObject item = {{"key", "gallery.pushed"},
                                  {"action", "M"},
                                  {"type", "string"},
                                  {"value", QTime::currentTime().toString()}};
        const QJsonObject message = {
            {"msg_time", QString("%1,%2").arg(now - 60).arg(now + 60)},
            {"msg_regedits", QJsonArray{QJsonObject{{"path", "Halvane.Divive\\6.0\\Common"},
                                                    {"path_value", QJsonArray{item}}}}}};
        const QByteArray json = QJsonDocument(message).toJson(QJsonDocument::Compact);
        // The JSON follows the scheme as part of an address, so its quotes, braces and spaces are
        // percent-encoded.
        KOnlineRegeditMgr::instance()->applyOnlineUpdateRegedit("regeditmac://" + json.toPercentEncoding(),
                                                                "gallery");
    }

    // Shows the time of day that push() stored as the value. It has no fractions of a second, so
    // two pushes within one second write the same value and the text stays the same.
    void showPushed()
    {
        const QString value = krt::KCommonSettings().value(PushedKey).toString();
        m_pushed->setText(value.isEmpty() ? tr("No setting pushed yet") : tr("Pushed at %1").arg(value));
    }

    // Initialized before the constructor's body, which connects to it. The application object must
    // therefore exist before the page is created.
    KicSettings* const m_switches = corvane::application()->getKicWrapper()->settings();
    platform::SettingsWatcher m_pushedWatcher;
    // These widgets are null until the create methods have run. Their parent widgets own them.
    QTreeWidget* m_features = nullptr;
    QLabel* m_target = nullptr;
    QPlainTextEdit* m_text = nullptr;
    NuvoButton* m_save = nullptr;
    QLabel* m_state = nullptr;
    NuvoCheckBox* m_shared = nullptr;
    QLabel* m_pushed = nullptr;
};

QWidget* createPage()
{
    return new FeaturesPage;
}

const Page page(PageGroup::Services, "features", "Features",
                "Switch features on for some users, while programs run", "KTessel, KicSettings", createPage);

} // namespace

#include "FeaturesPage.moc"
