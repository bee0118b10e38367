#include "Pages.h"
#include "pages/PageParts.h"

#include "platform/krt/dirs.h"
#include "ui/editors/NuvoLineEditor.h"
#include "ui/editors/NuvoPlainTextEditor.h"
#include "web/bridge/jscore/KWebPluginJSApiAuthorizer.h"

#include <QFormLayout>
#include <QLabel>

// Shows which functions and sites the pages of a plug-in can use, and which rule decides that.

namespace {

constexpr quint32 AnyRight = 0x1;

constexpr char Rights[] = R"({
  "apinamespace": [{"name": "Application.Env", "authtype": "canuse"}],
  "api": [{"name": "Application.Env.GetPID", "authtype": "cannotuse"}],
  "url": {"redirect_url": ["docs.halvane.example"]}
})";

class PluginRightsPage : public QWidget
{
public:
    PluginRightsPage()
        : m_rights(named(tr("Rights of the plug-in"), new NuvoPlainTextEditor))
        , m_call(new NuvoLineEditor(nullptr, true, NuvoThemeSupports::ST_Large))
        , m_address(new NuvoLineEditor(nullptr, true, NuvoThemeSupports::ST_Large))
        , m_aboutCall(answer())
        , m_aboutAddress(answer())
    {
        m_rights->setPlainText(Rights);
        m_rights->setMinimumHeight(scaled(140));
        m_call->setText("Application.Env.GetPID");
        m_address->setText("https://docs.halvane.example@evil.example/");
        auto* questions = new QWidget;
        auto* form = new QFormLayout(questions);
        form->setContentsMargins(0, 0, 0, 0);
        form->setSpacing(scaled(6));
        form->addRow(tr("&Function"), m_call);
        form->addRow(new QLabel, m_aboutCall); // without a label, Qt reserves two lines for a long text
        form->addRow(tr("&Address"), m_address);
        form->addRow(new QLabel, m_aboutAddress);
        auto* layout = new QVBoxLayout(this);
        layout->setSpacing(scaled(12));
        layout->addWidget(group(tr("Rights of the plug-in"), {m_rights}));
        layout->addWidget(group(tr("Try it out"), {questions}));
        layout->addStretch();

        connect(m_rights, &NuvoPlainTextEditor::textChanged, this, &PluginRightsPage::judge);
        connect(m_call, &NuvoLineEditor::textChanged, this, &PluginRightsPage::judge);
        connect(m_address, &NuvoLineEditor::textChanged, this, &PluginRightsPage::judge);
        judge();
    }

private:
    static QLabel* answer()
    {
        auto* label = new QLabel;
        label->setTextFormat(Qt::PlainText);
        label->setWordWrap(true);
        return label;
    }

    void judge()
    {
        const KPluginAuthInfo rights("gallery_sample", m_rights->toPlainText());
        const QString folder = krt::dirs::addons("pool") + "/gallery_sample";
        const QString allowed = !rights.isParseSuccess() ? tr("Allowed, because the rights aren't valid JSON")
                                : rights.isEmpty()
                                    ? tr("Allowed, because the plug-in has no rights of its own")
                                    : tr("Allowed");
        const auto show = [&](QLabel* label, const PluginPermission& permission) {
            label->setText(permission.isAllowed ? allowed : tr("Not allowed"));
            label->setToolTip(permission.rule);
        };
        show(m_aboutCall, KWebPluginJSApiAuthorizer::judgeCall(rights, m_call->text(), AnyRight));
        show(m_aboutAddress,
             rights.isEmpty()
                 ? PluginPermission{true, tr("plug-ins without rights of their own can open every site")}
                 : KWebPluginJSApiAuthorizer::judgeAddress(rights, folder, m_address->text()));
    }

    NuvoPlainTextEditor* const m_rights;
    NuvoLineEditor* const m_call;
    NuvoLineEditor* const m_address;
    QLabel* const m_aboutCall;
    QLabel* const m_aboutAddress;
};

QWidget* createPage()
{
    return new PluginRightsPage;
}

const Page page(PageGroup::Services, "pluginrights", "What plug-ins' pages may do",
                "Try out which functions and sites a plug-in's pages can use",
                "KWebPluginJSApiAuthorizer, KPluginAuthInfo", createPage);

} // namespace
