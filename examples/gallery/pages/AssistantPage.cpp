#include "GalleryServers.h"
#include "KxMainWindow.h"
#include "Pages.h"
#include "pages/AssistantChat.h"
#include "pages/PageParts.h"
#include "pages/ServedPage.h"
#include "pages/SkinColors.h"

#include "assistant/KCopilotManager.h"
#include "core/KCoreApplication.h"
#include "platform/WholeFile.h"
#include "platform/krt/dirs.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/settings.h"
#include "runtime/JsonHelper.h"
#include "services/account/AccountClient.h"
#include "services/account/KAccountSdkProxy.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoSlider.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageNamespace.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/jsapi/KxJSApiEventHandler.h"

#include <QCheckBox>
#include <QLabel>
#include <QPlainTextEdit>
#include <QSignalBlocker>

#include <json/json.h>

// Shows one of the suite's own pages, which chats with the assistant about the text next to it.

namespace {

using kacctoutsdk::KAccountSdkProxy;

constexpr char PagePath[] = "/gallery/assistant";
constexpr char AnswerPath[] = "/assistant/send_completion_msg";
constexpr char SessionId[] = "gallery";
constexpr char PointsName[] = "ai_points_cn";
constexpr int MostPoints = 100;

constexpr char Notes[] =
    R"(Pears ripen from the inside. Pick them while they are still firm, and leave them on a shelf for a week.

Plums are ready when they give a little under your thumb. They keep for three days in a cool place.

Apples like company of their own kind only: they make everything beside them ripen faster.)";

// The switch that shows or hides this page's entry. The assistant's entry add-on reads it.
class EntrySettings : public krt::KPluginsSettings
{
public:
    EntrySettings()
    {
        beginGroup("kcopilotentrylite");
        beginGroup("entries");
    }
};

KCopilotManager* assistant()
{
    return corvane::application()->getCopilotManager({});
}

// Contains the text and the chat about it.
class NotesWindow : public KxMainWindow
{
    Q_OBJECT

public:
    NotesWindow()
        : m_text(named(tr("The text"), new QPlainTextEdit(Notes)))
    {
        m_text->setTabChangesFocus(true);
        QGroupBox* const chat = group(tr("The assistant"), {});
        view = new KxWebViewContainer(chat, KxWebView_Cef, "gallery", KxWebViewJsApi_None, "quillimg");
        view->setFocusPolicy(KxWebViewFocus_Leave);
        m_program = new AskedProgram(view);
        view->setJavaScriptObject(m_program);
        if (QWidget* const page = view->getWebView()) {
            page->setMinimumHeight(scaled(360));
            static_cast<QBoxLayout*>(chat->layout())
                ->insertWidget(0, named(tr("A chat with the assistant"), page), 1);
        }
        auto* const columns = new QHBoxLayout(this);
        columns->setContentsMargins(0, 0, 0, 0);
        columns->setSpacing(scaled(12));
        columns->addWidget(growingGroup(tr("A text to ask about"), {m_text}), 2);
        columns->addWidget(chat, 3);
    }

    QString documentId() const override { return "gallery-notes"; }
    QString documentText() const override { return m_text->toPlainText(); }
    void hearFromAssistant(const QJsonObject& message, const QString&) override
    {
        tellPage("gallery.document", message);
    }
    Q_INVOKABLE void hearHistory(const QVariantMap& history)
    {
        tellPage("gallery.history", QJsonObject::fromVariantMap(history));
    }

    KxWebViewContainer* view = nullptr;

private:
    void tellPage(const char* event, const QJsonObject& data)
    {
        m_program->eventHandler()->broadcastEventToCurrentWebview(event,
                                                                  JsonHelper::convertQJsonToString(data));
    }

    QPlainTextEdit* const m_text;
    AskedProgram* m_program = nullptr;
};

// The functions of the window that the chat can call. Their results are sent as events.
class NotesCalls : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    using KxWebViewJSApiHandler::KxWebViewJSApiHandler;

public Q_SLOTS:
    void getDocument(KxWebViewJSContext& context) { tellAssistant(context, "event_get_document"); }
    void releaseDocument(KxWebViewJSContext& context) { tellAssistant(context, "event_release_document"); }
    void getHistory(KxWebViewJSContext& context)
    {
        NotesWindow* const window = notes();
        if (!window || !assistant())
            return;
        const QJsonObject question{{"chat_id", parseContextArgs(context, true)["chat"].toString()}};
        assistant()->createCopilot(SessionId, {}, {});
        assistant()->getSessMsgHistory(
            SessionId, {{"data", JsonHelper::convertQJsonToString(question)}, {"source", "gallery"}},
            {window, "hearHistory"});
    }

private:
    NotesWindow* notes() const
    {
        QWidget* widget = container()->getWebView();
        while (widget && !qobject_cast<NotesWindow*>(widget))
            widget = widget->parentWidget();
        return static_cast<NotesWindow*>(widget);
    }

    void tellAssistant(KxWebViewJSContext& context, const char* eventName)
    {
        const NotesWindow* const window = notes();
        if (!window || !assistant()) {
            context.m_result["errormsg"] = "there is no assistant";
            return;
        }
        CopilotEvent event;
        event.task_id = parseContextArgs(context, true)["task"].toString();
        event.event_name = eventName;
        event.basic_info.local_doc_id = window->documentId();
        assistant()->recvSorrelDockPanelMsg(copilotEventToJson(event), "chat");
    }
};

const corvane::PageNamespace notesCalls("gallery.assistant", corvane::createHandler<NotesCalls>);

class AssistantPage : public ServedPage
{
public:
    AssistantPage()
        : m_notes(new NotesWindow)
        , m_points(named(tr("AI points that are left"), new NuvoSlider))
        , m_pointsText(new QLabel)
        , m_signIn(new NuvoButton(tr("&Sign in to have points")))
        , m_sdk(*corvane::accountSdk())
    {
        m_points->setObjectName("points");
        m_points->setRange(0, MostPoints);
        m_points->setFixedWidth(scaled(160));
        auto* const entry = new QCheckBox(tr("The assistant is &on"));
        entry->setChecked(EntrySettings().value(SessionId, true).toBool());
        auto* const foreign = new QCheckBox(tr("Load the chat from another si&te"));
        auto* const broken = new NuvoButton(tr("&Cut off the next answer"));
        auto* const away = new QCheckBox(tr("The service is una&vailable"));

        auto* const layout = new QVBoxLayout(this);
        layout->setSpacing(scaled(12));
        layout->addWidget(m_notes, 1);
        layout->addWidget(inOneLine({new QLabel(tr("AI points:")), m_points, m_pointsText, m_signIn, entry}));
        layout->addWidget(inOneLine({broken, away, foreign}));
        layout->addWidget(m_state);

        connect(m_signIn, &NuvoButton::clicked, this, [this] { m_sdk.login({{"src", "gallery"}}); });
        connect(m_points, &NuvoSlider::valueChanged, this, &AssistantPage::changePoints);
        for (const auto signal :
             {&KAccountSdkProxy::privilegeInfoChanged, &KAccountSdkProxy::currentAccountChanged})
            connect(&m_sdk, signal, this, &AssistantPage::showPoints);
        connect(entry, &QCheckBox::toggled, this,
                [](bool isOn) { EntrySettings().setValue(SessionId, isOn); });
        connect(foreign, &QCheckBox::toggled, this, [this](bool isForeign) {
            m_isForeign = isForeign;
            load();
        });
        connect(broken, &NuvoButton::clicked, this,
                [] { localServers().spoil(AnswerPath, servers::Fault::cut(BrokenAfter)); });
        connect(away, &QCheckBox::toggled, this, [](bool isAway) {
            if (isAway)
                localServers().spoil("/assistant/", servers::Fault::missing(), ManyTimes);
            else
                localServers().heal();
        });
        connect(m_notes->view, &KxWebViewContainer::titleChanged, this, [this](const QString& title) {
            if (title == "Drawn")
                finish(stateText());
        });
        connect(m_notes->view, &KxWebViewContainer::browserException, this,
                &AssistantPage::finishWithoutEngine);
        showPoints();
    }

protected:
    void showEvent(QShowEvent* event) override
    {
        QWidget::showEvent(event);
        if (!std::exchange(m_isStarted, true))
            load();
    }
    void runScript(const QString& script) override { m_notes->view->executeJavaScript(script); }

private:
    static constexpr int BrokenAfter = 600; // in bytes, a few words
    static constexpr int ManyTimes = 1000000;

    static QString stateText()
    {
        return krt::kcmc::value("Assistant", "Url").isEmpty() ? needsServers() : QString();
    }

    void showPoints()
    {
        kacctoutsdk::IAccount* const account = corvane::currentAccount();
        m_signIn->setVisible(!account);
        m_points->setEnabled(account);
        m_pointsText->setVisible(account);
        m_pointsText->setText(tr("none"));
        if (!account)
            return;
        account->privilegeService()->getPrivilegeInfo(
            {PointsName}, this, [this](QObject*, const QMap<QString, kacctoutsdk::_PrivilegeInfo>& found) {
                const kacctoutsdk::_PrivilegeInfo points = found.value(PointsName);
                const QSignalBlocker blocker(m_points);
                m_points->setValue(int(points.value - points.consumed));
                m_pointsText->setText(tr("%1 of %2").arg(points.value - points.consumed).arg(points.value));
            });
    }

    void changePoints(int left)
    {
        const QVariantMap points{{"amount", MostPoints},
                                 {"used", MostPoints - left},
                                 {"end", QDateTime::currentDateTime().addYears(1)}};
        const QVariantMap change{{"privileges", QVariantMap{{PointsName, points}}}};
        QMetaObject::invokeMethod(m_sdk.getInternealSdk(), "changeAccount", Q_ARG(QVariantMap, change));
    }

    // Pages in the suite's data folder count as the suite's own.
    void load()
    {
        const QString served = address(
            PagePath, {"text-soft", "text-disable", "border-strong", "line", "accent-soft", "danger"});
        if (served.isEmpty())
            return;
        serve(PagePath, AssistantChat, "The gallery's chat with the assistant, as another site's page");
        const QString file = krt::dirs::diviveData() + "/gallery/assistant.html";
        if (!platform::writeWholeFile(file, QByteArray(AssistantChat)))
            return finish(tr("The page couldn't be saved: %1").arg(file));
        QUrl url = m_isForeign ? QUrl(served) : QUrl::fromLocalFile(file);
        url.setQuery(QUrl(served).query());
        showLoading();
        const KeptFocus focus;
        if (m_notes->view->isBrowserCreated())
            m_notes->view->loadURL(url);
        else
            m_notes->view->createBrowser(url.toString(QUrl::FullyEncoded));
    }

    NotesWindow* const m_notes;
    NuvoSlider* const m_points;
    QLabel* const m_pointsText;
    NuvoButton* const m_signIn;
    KAccountSdkProxy& m_sdk;
    bool m_isForeign = false;
    bool m_isStarted = false;
};

QWidget* createPage()
{
    return new AssistantPage;
}

const Page page(PageGroup::Services, "assistant", "AI assistant", "Ask questions about a text",
                "KCopilotManager", createPage);

} // namespace

#include "AssistantPage.moc"
