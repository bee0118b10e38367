#include "GalleryServers.h"
#include "Pages.h"
#include "SuiteProgram.h"
#include "pages/PageParts.h"

#include "platform/download/HttpRequest.h"
#include "plugins/channel/KPluginChannelManager.h"
#include "plugins/channel/KPluginChannelProcessNotify.h"
#include "plugins/channel/KPluginChannelSettings.h"
#include "ui/controls/NuvoButton.h"
#include "ui/draw/DesignPixels.h"

#include <QHeaderView>
#include <QLabel>
#include <QLocale>
#include <QTimer>
#include <QTreeWidget>

// Shows which plug-ins are published for each program, and how one program downloads the list for all of
// them.

namespace {

// Returns what a request to the test servers is for.
QString purposeOf(const servers::Request& request)
{
    const QString version = request.query.queryItemValue("ver");
    if (request.path.endsWith("/ver"))
        return version == "0" ? QObject::tr("Is there a list?")
                              : QObject::tr("Is there anything newer than %1?").arg(version);
    if (request.path.endsWith("/ids"))
        return QObject::tr("Which plug-ins are for this user?");
    return request.path.contains("-from-") ? QObject::tr("What has changed") : QObject::tr("The whole list");
}

class PluginChannelPage : public QWidget
{
public:
    PluginChannelPage()
    {
        auto* layout = new QVBoxLayout(this);
        layout->setSpacing(scaled(12));
        m_plugins = createTable(tr("Published plug-ins"), {tr("Program"), tr("Plug-in"), tr("Version")});
        m_steps = createTable(tr("Requests"), {tr("Request"), tr("Address")});
        m_publish = new NuvoButton(tr("&Publish a newer calendar"));
        m_state = new QLabel;
        m_state->setWordWrap(true);
        m_next = new QLabel;
        layout->addWidget(
            stretched(group(tr("Plug-ins for each program"), {m_plugins, inOneLine({m_publish}), m_state}),
                      m_plugins),
            3);
        layout->addWidget(stretched(group(tr("Requests to the server"), {m_steps, m_next}), m_steps), 2);

        connect(m_publish, &NuvoButton::clicked, this, &PluginChannelPage::publish);
        connect(&m_channel, &KPluginChannelManager::dataChanged, this, &PluginChannelPage::showPlugins);
        connect(&m_channel, &KPluginChannelManager::requestFinished, this, &PluginChannelPage::takeEnd);
        connect(&m_office, &QProcess::errorOccurred, this, [this](QProcess::ProcessError error) {
            if (error != QProcess::FailedToStart)
                return;
            setProperty("isBusy", false);
            m_state->setText(tr("The program \"vekoffice\" isn't installed."));
        });
        m_channel.init();
        showPlugins();
        showSteps();
    }

    ~PluginChannelPage() override { endOffice(); }

protected:
    // The user may have chosen other servers on another page.
    void showEvent(QShowEvent*) override
    {
        const bool isPossible = areLocalServersUsed() && startLocalServers();
        m_publish->setEnabled(isPossible && !isAsking());
        if (!isPossible)
            m_state->setText(needsServers());
        else if (m_plugins->topLevelItemCount() == 0 && !isAsking())
            startOffice();
        else if (!isAsking())
            m_state->setText(tr("One program downloads the list, and all programs have it immediately."));
    }

private:
    static QTreeWidget* createTable(const QString& name, const QStringList& titles)
    {
        QTreeWidget* const list = table(name, titles, 120);
        list->header()->setSectionResizeMode(QHeaderView::ResizeToContents);
        return list;
    }

    void showPlugins()
    {
        m_plugins->clear();
        QStringList programs;
        m_channel.getHostList(programs);
        for (const QString& program : qAsConst(programs)) {
            QStringList names;
            m_channel.getPluginNameList(program, names);
            for (const QString& name : qAsConst(names)) {
                QString version;
                m_channel.getData(program + '.' + name + ".version", version);
                new QTreeWidgetItem(m_plugins, {program, name, version});
            }
        }
    }

    void showSteps()
    {
        m_steps->clear();
        for (const servers::Request& request : localServers().requests()) {
            if (request.path.startsWith("/api/v1/plugins/vek/") || request.path.startsWith("/channel/"))
                new QTreeWidgetItem(m_steps, {purposeOf(request), request.path});
        }
        if (m_steps->topLevelItemCount() == 0)
            showHint(m_steps, tr("No requests since this program was started"));
        m_steps->scrollToBottom();
        const QDateTime next = KPluginChannelNotifyRecord::read().nextRequestTime;
        m_next->setText(next.isValid() ? tr("The next request is due at %1.")
                                             .arg(QLocale().toString(next.time(), QLocale::ShortFormat))
                                       : tr("No requests yet"));
    }

    bool isAsking() const { return m_isPublishing || m_office.state() != QProcess::NotRunning; }

    void publish()
    {
        m_publish->setEnabled(false);
        m_isPublishing = true;
        m_state->setText(tr("Published. Downloading the new list…"));
        auto* const request = new platform::HttpRequest({localServers().url("/plugins/publish")}, this);
        connect(request, &platform::HttpRequest::finished, this, [this, request] {
            request->deleteLater();
            // A program that starts shortly after a request doesn't send another one, so the next program is
            // started later.
            const QDateTime last = KPluginChannelNotifyRecord::read().lastRequestTime;
            const qint64 moment = KPluginChannelSettings().mergedTime() + 100;
            const qint64 wait = last.isValid() ? moment - last.msecsTo(QDateTime::currentDateTime()) : 0;
            QTimer::singleShot(int(qBound<qint64>(0, wait, moment)), this, &PluginChannelPage::startOffice);
        });
        request->post({});
    }

    // Starts another program, which requests the list immediately. Its window isn't needed.
    void startOffice()
    {
        m_isPublishing = false;
        setProperty("isBusy", true); // images wait
        m_publish->setEnabled(false);
        m_state->setText(tr("Downloading the list…"));
        startSuiteProgram(m_office, "vekoffice", {}, localServers().productText());
    }

    void endOffice()
    {
        m_office.kill();
        m_office.waitForFinished();
    }

    void takeEnd(qint64, bool succeeded)
    {
        showSteps();
        setProperty("isBusy", false);
        if (m_office.state() == QProcess::NotRunning)
            return;
        endOffice();
        m_publish->setEnabled(true);
        m_state->setText(succeeded ? tr("All programs have the new list.")
                                   : tr("The list couldn't be downloaded. The old one stays in use."));
    }

    KPluginChannelManager m_channel;
    QProcess m_office;
    bool m_isPublishing = false;
    QTreeWidget* m_plugins = nullptr;
    QTreeWidget* m_steps = nullptr;
    NuvoButton* m_publish = nullptr;
    QLabel* m_state = nullptr;
    QLabel* m_next = nullptr;
};

QWidget* createPage()
{
    return new PluginChannelPage;
}

const Page page(PageGroup::Services, "pluginchannel", "Plug-in channel",
                "Which plug-ins are published for each program", "KPluginChannelManager", createPage);

} // namespace
