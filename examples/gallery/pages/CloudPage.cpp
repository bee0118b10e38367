#include "GalleryServers.h"
#include "Pages.h"
#include "pages/PageParts.h"
#include "pages/SkinColors.h"

#include "core/FileKinds.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"
#include "web/containers/webdialogs/KSpaceTransfiniteDlg.h"

#include <QCoreApplication>
#include <QDir>
#include <QFormLayout>
#include <QLabel>

// Shows who is signed in to the cloud service, in all programs of the suite, and where that user's files are.

namespace {

constexpr int CopySize = 1 << 20;

// The names of what programs know about the user. The session and other secrets aren't shown.
const struct
{
    const char* field;
    const char* title;
} Facts[] = {{"userName", QT_TRANSLATE_NOOP("CloudPage", "Name")},
             {"userID", QT_TRANSLATE_NOOP("CloudPage", "User ID")},
             {"email", QT_TRANSLATE_NOOP("CloudPage", "Email")},
             {"phoneNumber", QT_TRANSLATE_NOOP("CloudPage", "Phone")},
             {"companyID", QT_TRANSLATE_NOOP("CloudPage", "Company ID")},
             {"isCompanyAccount", QT_TRANSLATE_NOOP("CloudPage", "Company account")},
             {"isDocumentRoaming", QT_TRANSLATE_NOOP("CloudPage", "Saves documents to the cloud")},
             {"cachePath", QT_TRANSLATE_NOOP("CloudPage", "Copies of cloud files")},
             {"localSyncFolderPathList", QT_TRANSLATE_NOOP("CloudPage", "Cloud files")},
             {"settingRootPath", QT_TRANSLATE_NOOP("CloudPage", "Settings")},
             {"vipUrl", QT_TRANSLATE_NOOP("CloudPage", "Membership site")}};

QString textOf(const QVariant& value)
{
    if (value.type() == QVariant::Bool)
        return value.toBool() ? QCoreApplication::translate("CloudPage", "Yes")
                              : QCoreApplication::translate("CloudPage", "No");
    return value.type() == QVariant::StringList ? value.toStringList().join('\n') : value.toString();
}

class CloudPage : public QWidget
{
public:
    explicit CloudPage(KCloudSvrProxy& cloud)
        : m_cloud(cloud)
    {
        auto* left = new QVBoxLayout;
        left->setSpacing(scaled(12));
        for (QWidget* const box : {createSession(), createCopies()}) {
            box->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Maximum);
            left->addWidget(box);
        }
        left->addStretch();
        auto* columns = new QHBoxLayout(this);
        columns->setSpacing(scaled(12));
        columns->addLayout(left, 2);
        columns->addWidget(createRecord(), 3);

        connect(&cloud, &KCloudSvrProxy::userInfoChange, this, &CloudPage::showLogin);
        connect(&cloud, &KCloudSvrProxy::sigGetSanboxCloudCacheSize, this, [this](const QString& size) {
            m_size->setText(corvane::convertSpaceSizeToString(size.toULongLong(), true, false));
        });
        connect(&cloud, &KCloudSvrProxy::sigClearSanboxCloudCache, this, [this] { measure(); });
        showLogin();
    }

private:
    QWidget* createSession()
    {
        auto* facts = new QWidget;
        auto* form = new QFormLayout(facts);
        form->setContentsMargins(0, 0, 0, 0);
        m_name = new QLabel;
        form->addRow(tr("Name:"), m_name);
        m_signIn = new NuvoButton(tr("&Sign in"));
        m_signOut = new NuvoButton(tr("Sign &out"));
        connect(m_signIn, &NuvoButton::clicked, this,
                [this] { m_cloud.login(KCloudSvrProxy::DefaultAd, {}, "gallery"); });
        connect(m_signOut, &NuvoButton::clicked, this, [this] { m_cloud.logout("gallery"); });
        return group(tr("Signed in"), {facts, inOneLine({m_signIn, m_signOut})});
    }

    QWidget* createCopies()
    {
        auto* facts = new QWidget;
        auto* form = new QFormLayout(facts);
        form->setContentsMargins(0, 0, 0, 0);
        m_folder = new NuvoLabel;
        m_folder->setWordWrap(true);
        m_folder->setWrapAnywhere(true);
        m_folder->setTextInteractionFlags(Qt::TextSelectableByMouse);
        m_size = new QLabel;
        form->addRow(tr("Folder:"), m_folder);
        form->addRow(tr("Size:"), m_size);
        m_addCopy = new NuvoButton(tr("&Add a copy"));
        m_clear = new NuvoButton(tr("&Clear"));
        connect(m_addCopy, &NuvoButton::clicked, this, &CloudPage::addCopy);
        connect(m_clear, &NuvoButton::clicked, this, [this] { m_cloud.clearSanboxCloudCache({}); });
        auto* full = new NuvoButton(tr("Storage is &full…"));
        connect(full, &NuvoButton::clicked, this, &CloudPage::showFullStorage);
        return group(tr("Copies of cloud files"), {facts, inOneLine({m_addCopy, m_clear, full})});
    }

    QWidget* createRecord()
    {
        m_record = table(tr("What programs know about you"), {tr("What"), tr("Value")}, 400);
        return growingGroup(tr("What programs know about you"), {m_record});
    }

    void showLogin()
    {
        const QVariantMap record = m_cloud.getLoginInfoMap();
        const bool isSignedIn = record["isLogined"].toBool();
        m_name->setText(isSignedIn ? record["userName"].toString() : tr("nobody"));
        m_folder->setText(isSignedIn ? record["cachePath"].toString() : "–");
        m_size->setText("–");
        m_signIn->setEnabled(!isSignedIn);
        for (QWidget* const button : {m_signOut, m_addCopy, m_clear})
            button->setEnabled(isSignedIn);
        m_record->clear();
        for (const auto& [field, title] : Facts) {
            const QString text = isSignedIn ? textOf(record[field]) : QString();
            if (!text.isEmpty())
                (new QTreeWidgetItem(m_record, {tr(title), text}))->setToolTip(1, text);
        }
        if (isSignedIn)
            measure();
        else
            showHint(m_record, tr("Sign in to see your details."));
    }

    void measure() { m_cloud.getSanboxCloudCacheSize({}); }

    // Creates a copy, as earlier versions did when the user opened a cloud file.
    void addCopy()
    {
        const QDir cache(m_folder->text());
        const QString name = QString("gallery-%1").arg(cache.count());
        QFile copy(cache.filePath(name + "/copy"));
        if (cache.mkpath(name) && copy.open(QFile::WriteOnly))
            copy.write(QByteArray(CopySize, 'x'));
        copy.close();
        measure();
    }

    // Opens a page of the suite's servers. The test servers provide it.
    void showFullStorage()
    {
        auto* dialog = new KSpaceTransfiniteDlg(window());
        SpaceTransfiniteDlgInfo file;
        file.fileName = tr("Holidays.txt");
        file.action = "vek";
        // Web views don't trust the test servers' certificate.
        if (areLocalServersUsed())
            file.url = localServers().url("/plus/fab/pcapps/app/?id=SpaceLimit&", "http") +
                       skinColors({"surface", "text", "text-soft", "border", "border-strong", "accent",
                                   "accent-hover", "accent-mark"});
        dialog->reload(file);
        dialog->show();
    }

    KCloudSvrProxy& m_cloud;
    QLabel* m_name;
    NuvoButton* m_signIn;
    NuvoButton* m_signOut;
    NuvoLabel* m_folder;
    QLabel* m_size;
    NuvoButton* m_addCopy;
    NuvoButton* m_clear;
    QTreeWidget* m_record;
};

QWidget* createPage()
{
    if (KCloudSvrProxy* const cloud = corvane::cloudService())
        return new CloudPage(*cloud);
    return new QLabel(QCoreApplication::translate("Gallery", "This program has no cloud service."));
}

const Page page(PageGroup::Services, "cloud", "Cloud service", "The user's cloud files on this computer",
                "KCloudSvrProxy", createPage);

} // namespace
