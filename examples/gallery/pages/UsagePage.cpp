#include "GalleryServers.h"
#include "Pages.h"
#include "pages/PageParts.h"

#include "core/KCoreApplication.h"
#include "platform/krt/product.h"
#include "platform/krt/settings.h"
#include "services/telemetry/KDcInfoC.h"
#include "services/telemetry/PrivacyProtocol.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoCheckBox.h"
#include "ui/draw/DesignPixels.h"

#include <QJsonDocument>
#include <QLabel>
#include <QPlainTextEdit>
#include <QTimer>

// Shows the usage reports of programs that the test server has received.

namespace {

constexpr int LookInterval = 500;

class UsagePage : public QWidget
{
public:
    UsagePage()
    {
        auto* layout = new QVBoxLayout(this);
        layout->setSpacing(scaled(12));
        QWidget* const choices = createChoices();
        choices->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Maximum);
        layout->addWidget(choices);
        layout->addWidget(createReceived(), 1);

        auto* look = new QTimer(this);
        connect(look, &QTimer::timeout, this, &UsagePage::showReceived);
        look->start(LookInterval);
        showState();
    }

private:
    QWidget* createChoices()
    {
        auto* collects = new NuvoCheckBox;
        collects->setText(tr("Sen&d usage reports"));
        collects->setChecked(!isSwitchedOff());
        connect(collects, &NuvoCheckBox::toggled, this, [this](bool isOn) {
            krt::KCommonSettings().setValue("disableGlobalInfoCollect", isOn ? "0" : "1");
            showState();
        });
        auto* agrees = new NuvoCheckBox;
        agrees->setText(tr("Reports m&ay identify this computer"));
        agrees->setChecked(isPrivacyProtocolAccepted());
        connect(agrees, &NuvoCheckBox::toggled, this,
                [](bool isAgreed) { krt::KCommonSettings().setValue("isProtocolAccpeted", isAgreed); });
        auto* post = new NuvoButton(tr("&Send an event"));
        connect(post, &NuvoButton::clicked, this, &UsagePage::post);
        m_state = new QLabel;
        m_state->setWordWrap(true);
        return group(tr("Usage reports"), {collects, agrees, inOneLine({post}), m_state});
    }

    QWidget* createReceived()
    {
        m_received = named(tr("What the server received"), new QPlainTextEdit);
        m_received->setReadOnly(true);
        m_received->setPlaceholderText(tr("Nothing yet. Send an event to see it here. If \"servers --use\" "
                                          "is running, it receives the events instead."));
        return growingGroup(tr("What the test server received"), {m_received});
    }

    static bool isSwitchedOff() { return krt::product::isDisableGlobalInfocollect(); }

    void post()
    {
        if (!localServers().isRunning())
            moveToLocalServers(this, [this](const QString& error) {
                m_error = error;
                showState();
            });
        KDcInfoC* const collection = corvane::application()->getDcInfo();
        collection->postGeneralEvent("gallery_button",
                                     KDcInfoC::Values{{"times", QString::number(++m_times)}});
        showState();
    }

    void showState()
    {
        if (!m_error.isEmpty())
            m_state->setText(m_error);
        else if (isSwitchedOff())
            m_state->setText(tr("Nothing is sent."));
        else
            m_state->setText(tr("Events arrive after about a second."));
    }

    void showReceived()
    {
        const std::vector<servers::Request> reports = localServers().requests("/dwCollectServer");
        // The server forgets its oldest requests.
        m_shownReports = qMin(m_shownReports, reports.size());
        for (; m_shownReports < reports.size(); ++m_shownReports)
            m_received->appendPlainText(
                QJsonDocument::fromJson(reports[m_shownReports].body).toJson(QJsonDocument::Indented));
    }

    QLabel* m_state = nullptr;
    QPlainTextEdit* m_received = nullptr;
    QString m_error;
    size_t m_shownReports = 0;
    int m_times = 0;
};

QWidget* createPage()
{
    return new UsagePage;
}

const Page page(PageGroup::Services, "usage", "Usage reports",
                "What programs report about their use, if the user agrees",
                "corvane::postUsageEvent, KDcInfoC", createPage);

} // namespace
