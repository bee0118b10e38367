#include "../../programs/CompanyRulesFile.h"
#include "Pages.h"
#include "SuiteProgram.h"
#include "pages/PageParts.h"

#include "platform/WholeFile.h"
#include "runtime/KxLoggerLite.h"
#include "services/account/AccountClient.h"
#include "services/account/AccountInterfaces.h"
#include "services/account/KAccountSdkProxy.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/remoteconfig/IKNewCloudDocSwitch.h"
#include "services/security/IKDigitalAssetsManager.h"
#include "services/security/IKSecurityControlMgr.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoCheckBox.h"
#include "ui/draw/DesignPixels.h"

#include <QComboBox>
#include <QCoreApplication>
#include <QDir>
#include <QFormLayout>
#include <QJsonDocument>
#include <QJsonObject>
#include <QLabel>
#include <QPlainTextEdit>
#include <QSignalBlocker>
#include <QTextBrowser>
#include <QTimer>

// Shows a company's rules for documents, and what programs do to follow them. The gallery's window is treated
// like one with a document.

namespace {

constexpr double UsualOpacity = 0.03;
constexpr double VisibleOpacity = 0.35;
constexpr int Protections = SecurityAntiScreenShot | SecurityBlindWaterMark;

// The product values of a program in the sandbox, which can't start one of two other programs.
constexpr char SandboxValues[] = "[Support]\nSandbox=true\nSandboxCfgLoadFromOem=true\n"
                                 "[Value/Sandbox]\nappList=vek\ncoreapplicationIntercept=true\n"
                                 "enableNewProcessBlackListIntercept=true\nblackProcessList=date\n";

struct UploadRule
{
    const char* text;
    bool isCustom;
    bool isUploading;
};
constexpr UploadRule UploadRules[] = {
    {QT_TRANSLATE_NOOP("ProtectionPage", "Optional, off by default"), true, false},
    {QT_TRANSLATE_NOOP("ProtectionPage", "Optional, on by default"), true, true},
    {QT_TRANSLATE_NOOP("ProtectionPage", "Always"), false, true},
    {QT_TRANSLATE_NOOP("ProtectionPage", "Never"), false, false},
};

class ProtectionPage : public QWidget
{
    Q_OBJECT

public:
    explicit ProtectionPage(KCloudSvrProxy& cloud)
        : m_cloud(cloud)
    {
        auto* left = new QVBoxLayout;
        auto* right = new QVBoxLayout;
        for (QVBoxLayout* const column : {left, right})
            column->setSpacing(scaled(12));
        for (QWidget* const box : {createUser(), createRules(), createFacts()}) {
            box->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Maximum);
            left->addWidget(box);
        }
        left->addStretch();
        right->addWidget(createDocument(), 3);
        right->addWidget(createSandbox(), 2);
        auto* columns = new QHBoxLayout(this);
        columns->setSpacing(scaled(12));
        columns->addLayout(left, 1);
        columns->addLayout(right, 1);
        readRules();
        connect(&cloud, &KCloudSvrProxy::zarnInited, this, &ProtectionPage::protect, Qt::QueuedConnection);
    }

private Q_SLOTS:
    // Called when the user has signed in or out, or when the company's rules have changed.
    void onNews(const QVariantMap&) { showFacts(); }

protected:
    void showEvent(QShowEvent*) override
    {
        protect();
        showFacts();
    }
    void hideEvent(QHideEvent*) override
    {
        for (const int protection : {SecurityAntiScreenShot, SecurityBlindWaterMark}) {
            if (m_security)
                m_security->uninstallController(protection, m_window);
        }
    }

private:
    // Protects the window. Not done for images of the page, because it would start the cloud service.
    void protect()
    {
        if (!isVisible() || !m_cloud.property("isStarted").toBool())
            return;
        m_window = window();
        m_security = m_cloud.getSecurityControlMgr();
        m_security->installController(Protections, m_window, 0);
        m_cloud.getNewCloudDocSwitch()->addListener(this, "onNews");
        showFacts();
    }
    QSharedPointer<IKSecurityController> controller(int protection) const
    {
        return m_security ? m_security->getController(protection, m_window) : nullptr;
    }

    QWidget* createUser()
    {
        m_user = new QLabel;
        m_signIn = new NuvoButton(tr("&Sign in"));
        m_signOut = new NuvoButton(tr("Sign &out"));
        connect(m_signIn, &NuvoButton::clicked, this,
                [this] { m_cloud.login(KCloudSvrProxy::DefaultAd, {}, "gallery"); });
        connect(m_signOut, &NuvoButton::clicked, this, [this] { m_cloud.logout("gallery"); });
        m_isEmployee = new NuvoCheckBox;
        m_isEmployee->setText(tr("I &work for the company"));
        connect(m_isEmployee, &NuvoCheckBox::toggled, this, &ProtectionPage::changeAccount);
        return group(tr("You"), {m_user, inOneLine({m_signIn, m_signOut}), m_isEmployee});
    }

    QWidget* createRules()
    {
        m_isMarked = new NuvoCheckBox;
        m_isMarked->setText(tr("Documents carry a water&mark"));
        m_isVisible = new NuvoCheckBox;
        m_isVisible->setText(tr("Easy to s&ee"));
        m_isForbidden = new NuvoCheckBox;
        m_isForbidden->setText(tr("Screens&hots of documents are forbidden"));
        for (NuvoCheckBox* const rule : {m_isMarked, m_isVisible, m_isForbidden})
            connect(rule, &NuvoCheckBox::toggled, this, &ProtectionPage::writeRules);
        connect(m_isMarked, &NuvoCheckBox::toggled, m_isVisible, &QWidget::setEnabled);
        m_upload = new QComboBox;
        for (const UploadRule& rule : UploadRules)
            m_upload->addItem(tr(rule.text));
        connect(m_upload, QOverload<int>::of(&QComboBox::activated), this, &ProtectionPage::writeRules);
        auto* upload = new QWidget;
        auto* form = new QFormLayout(upload);
        form->setContentsMargins(0, 0, 0, 0);
        form->addRow(tr("New documents go to the &cloud:"), m_upload);
        return group(tr("Rules of the company"), {m_isMarked, m_isVisible, m_isForbidden, upload});
    }

    QWidget* createFacts()
    {
        auto* facts = new QWidget;
        auto* form = new QFormLayout(facts);
        form->setContentsMargins(0, 0, 0, 0);
        for (auto& [title, label] : {std::pair<QString, QLabel*&>(tr("Watermark:"), m_mark),
                                     std::pair<QString, QLabel*&>(tr("Screenshots:"), m_pictures),
                                     std::pair<QString, QLabel*&>(tr("New documents:"), m_newDocuments)}) {
            label = new QLabel;
            label->setWordWrap(true);
            form->addRow(title, label);
        }
        return group(tr("In this program"), {facts});
    }

    QWidget* createDocument()
    {
        auto* document = named(tr("A document"), new QTextBrowser);
        document->setHtml(
            tr("<h3>Offer no. 218</h3>"
               "<p>Dear Ms. Hollis,</p>"
               "<p>Thank you for your inquiry. We can deliver the forty oak benches by the end of "
               "May, at the price that we agreed on in March.</p>"
               "<p>Please treat this offer as confidential.</p>"
               "<p>Sincerely,<br>Orrin Works</p>"));
        return growingGroup(tr("A document of the company"), {document});
    }

    QWidget* createSandbox()
    {
        auto* start = new NuvoButton(tr("S&tart two programs"));
        connect(start, &NuvoButton::clicked, this, &ProtectionPage::startPrograms);
        connect(&m_program, QOverload<int, QProcess::ExitStatus>::of(&QProcess::finished), this,
                &ProtectionPage::showStarts);
        m_starts = named(tr("What happened"), new QPlainTextEdit);
        m_starts->setReadOnly(true);
        m_starts->setPlaceholderText(
            tr("A program in the sandbox tries to start two others. The company has forbidden one of them."));
        return growingGroup(tr("The sandbox"), {inOneLine({start}), m_starts});
    }

    void changeAccount(bool isEmployee)
    {
        const QVariantMap account{{"kind", isEmployee ? 2 : 1},
                                  {"companyId", isEmployee ? "218" : "0"},
                                  {"companyName", isEmployee ? "Orrin Works" : ""}};
        if (QObject* const sdk = corvane::accountSdk()->getInternealSdk())
            QMetaObject::invokeMethod(sdk, "changeAccount", Q_ARG(QVariantMap, account));
    }

    void readRules()
    {
        QFile file(companyRulesFile());
        const QJsonObject rules =
            file.open(QFile::ReadOnly) ? QJsonDocument::fromJson(file.readAll()).object() : QJsonObject();
        const QJsonObject mark = rules["watermark"].toObject();
        const QJsonObject upload = rules["upload"].toObject();
        const QSignalBlocker blockers[] = {QSignalBlocker(m_isMarked), QSignalBlocker(m_isVisible),
                                           QSignalBlocker(m_isForbidden)};
        m_isMarked->setChecked(!mark.isEmpty());
        m_isVisible->setChecked(mark["opacity"].toDouble() > UsualOpacity);
        m_isVisible->setEnabled(m_isMarked->isChecked());
        m_isForbidden->setChecked(rules["forbidScreenshots"].toBool());
        for (int i = 0; i < int(std::size(UploadRules)); ++i) {
            if (upload["allow_custom"].toBool(true) == UploadRules[i].isCustom &&
                upload["default_upload"].toBool() == UploadRules[i].isUploading)
                m_upload->setCurrentIndex(i);
        }
    }

    void writeRules()
    {
        const UploadRule& upload = UploadRules[m_upload->currentIndex()];
        QJsonObject rules{{"forbidScreenshots", m_isForbidden->isChecked()},
                          {"upload", QJsonObject{{"allow_custom", upload.isCustom},
                                                 {"default_upload", upload.isUploading}}}};
        if (m_isMarked->isChecked())
            rules["watermark"] =
                QJsonObject{{"text", "Orrin Works"},
                            {"opacity", m_isVisible->isChecked() ? VisibleOpacity : UsualOpacity}};
        platform::writeWholeFile(companyRulesFile(), QJsonDocument(rules).toJson());
    }

    void showFacts()
    {
        kacctoutsdk::IAccount* const account = corvane::currentAccount();
        const bool isEmployee = account && corvane::belongsToCompany(*account);
        m_user->setText(account ? account->userInfo().userName : tr("Nobody is signed in."));
        m_signIn->setEnabled(!account);
        m_signOut->setEnabled(account);
        m_isEmployee->setEnabled(account);
        const QSignalBlocker blocker(m_isEmployee);
        m_isEmployee->setChecked(isEmployee);

        const auto mark = controller(SecurityBlindWaterMark);
        m_mark->setText(mark && mark->isActive() ? tr("over this window") : tr("none"));
        const auto pictures = controller(SecurityAntiScreenShot);
        m_pictures->setText(!pictures || !pictures->flags() ? tr("allowed")
                            : pictures->isActive()          ? tr("this window is hidden from them")
                                                   : tr("forbidden, but this desktop can't prevent them"));

        kdam::IKUnifiedCloudFileManager& files =
            *m_cloud.getDigitalAssetsManager()->getUnifiedCloudFileManager();
        bool isUploading = false;
        bool isChangeable = false;
        const bool isKnown = files.getNewDocumentUploadPolicy(isUploading, isChangeable);
        m_newDocuments->setText(!isKnown       ? tr("not decided")
                                : isUploading  ? isChangeable ? tr("saved to the cloud; you can change this")
                                                              : tr("saved to the cloud")
                                 : isChangeable ? tr("saved on this computer; you can change this")
                                               : tr("saved on this computer"));
    }

    void startPrograms()
    {
        if (m_program.state() != QProcess::NotRunning)
            return;
        startSuiteProgram(m_program, "vek", {"-action=startprograms", "-programs=true;date"}, SandboxValues);
        m_programId = m_program.processId();
    }

    // Shows the program's own output and the sandbox's reports, which are in the program's log.
    void showStarts()
    {
        QStringList lines =
            QString::fromUtf8(m_program.readAllStandardOutput()).split('\n', Qt::SkipEmptyParts);
        const QDir logs(QString::fromStdWString(KxLoggerLite::getMavLogSavePath()));
        for (const QString& name : logs.entryList({QString("vek-*-%1.log").arg(m_programId)})) {
            QFile log(logs.filePath(name));
            log.open(QFile::ReadOnly);
            for (const QString& line : QString::fromUtf8(log.readAll()).split('\n')) {
                const int report = line.indexOf("InterceptLog");
                if (report >= 0)
                    lines << tr("Reported: %1").arg(line.mid(report));
            }
        }
        m_starts->setPlainText(lines.join('\n'));
    }

    KCloudSvrProxy& m_cloud;
    IKSecurityControlMgr* m_security = nullptr;
    QWidget* m_window = nullptr;
    QLabel* m_user;
    NuvoButton* m_signIn;
    NuvoButton* m_signOut;
    NuvoCheckBox* m_isEmployee;
    NuvoCheckBox* m_isMarked;
    NuvoCheckBox* m_isVisible;
    NuvoCheckBox* m_isForbidden;
    QComboBox* m_upload;
    QLabel* m_mark;
    QLabel* m_pictures;
    QLabel* m_newDocuments;
    QPlainTextEdit* m_starts;
    QProcess m_program;
    qint64 m_programId = 0;
};

QWidget* createPage()
{
    if (KCloudSvrProxy* const cloud = corvane::cloudService())
        return new ProtectionPage(*cloud);
    return new QLabel(QCoreApplication::translate("Gallery", "This program has no cloud service."));
}

const Page page(PageGroup::Services, "protection", "Document protection",
                "Watermarks, screenshots and uploads, as a company decides",
                "IKSecurityControlMgr, IKDigitalAssetsManager", createPage);

} // namespace

#include "ProtectionPage.moc"
