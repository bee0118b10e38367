/*
 * Checks what the digital assets manager answers about uploading documents, and whether the
 * company or the user decides it. The tests sign users in, write company rules or settings, and
 * read the outcome back. strategy() folds two questions into one string, so a single comparison
 * covers the mode, the strategy, the switch and whether it can be changed. The last test follows a
 * security label to a page object.
 */
#include "SecurityTest.h"

#include "platform/krt/settings.h"
#include "plugins/manager/KPluginManager.h"
#include "runtime/threads/KThreadTiming.h"
#include "services/remoteconfig/IKNewCloudDocSwitch.h"
#include "services/security/IKDigitalAssetsManager.h"

namespace {

// A page that shows a document.
class Page : public QObject
{
    Q_OBJECT

public:
    QVector<QVariantMap> labels;

public Q_SLOTS:
    // The type is local to this test, so the label can only arrive through Qt's meta-object, which
    // finds the slot by its name and parameter type.
    void setSecurityLabel(const QVariantMap& label) { labels << label; }
};

class DigitalAssetsTest : public support::SecurityTest
{
protected:
    DigitalAssetsTest() { cloud.zarnEventObject(); }

    // Returns the mode, the strategy and the policy for new documents as one string.
    QString strategy()
    {
        QString mode;
        QString strategy;
        bool isUploading = false;
        bool isChangeable = false;
        const bool isKnown = files.getUploadStrategy(mode, strategy);
        // Both questions must agree on whether a strategy is known. If it isn't, the values are
        // still filled in, and the string begins with "unsaid".
        EXPECT_EQ(files.getNewDocumentUploadPolicy(isUploading, isChangeable), isKnown);
        // The mode "mine" with an empty strategy, no uploading and a changeable policy gives "mine
        // off". The two spaces enclose the empty strategy.
        return (isKnown ? QString() : "unsaid: ") + mode + ' ' + strategy + (isUploading ? " on" : " off") +
               (isChangeable ? "" : " fixed");
    }

    kdam::IKUnifiedCloudFileManager& files = *cloud.getDigitalAssetsManager()->getUnifiedCloudFileManager();
};

TEST_F(DigitalAssetsTest, ACompanyDecidesWhetherItsPeopleDecide)
{
    EXPECT_EQ(strategy(), "unsaid: unknown  on") << "nobody is signed in";
    // Starts as true, so the check after the call shows that the value is reset even when the
    // answer is false.
    bool isModifiable = true;
    EXPECT_FALSE(files.isUploadStrategyModifiable(isModifiable));
    EXPECT_FALSE(isModifiable);

    signInAs("Ann", {{"kind", 1}});
    EXPECT_EQ(strategy(), "unknown  off");
    EXPECT_FALSE(files.setUploadStrategyModification(true)) << "nobody has taken it from her";
    const QString settings = "usercenter/" + userId();
    // For a personal account the mode is the stored text, passed on as it is, and the strategy
    // stays empty.
    krt::KVEKCloudSettings().setValue(settings + "/roamingmode", "mine");
    EXPECT_EQ(strategy(), "mine  off");

    change({{"kind", 3}, {"companyId", "34"}});
    // A missing allow_custom counts as false, but null leaves the whole rule unsaid. If
    // allow_custom is true, isModifiable picks the mode: true gives the user's own, here "mine",
    // and false gives "auto" or "manual", depending on default_upload. Once a strategy is known,
    // uploading is on just where the mode is "auto".
    const struct
    {
        const char* configuration;
        bool isModifiable;
        const char* strategy;
    } cases[] = {
        {"", true, "unsaid: unknown  on"},
        {"[1]", true, "unsaid: unknown  on"},
        {R"({"allow_custom":null,"default_upload":true})", true, "unsaid: unknown  on"},
        {R"({"allow_custom":false,"default_upload":false})", true, "manual forbid_upload off fixed"},
        {R"({"default_upload":true})", true, "auto force_upload on fixed"},
        {R"({"allow_custom":true,"default_upload":false})", true, "mine default_not_upload off"},
        {R"({"allow_custom":true,"default_upload":false})", false, "manual default_not_upload off"},
        {R"({"allow_custom":true,"default_upload":true})", true, "mine default_upload off"},
        {R"({"allow_custom":true,"default_upload":true})", false, "auto default_upload on"},
    };
    for (const auto& each : cases) {
        setRule("companyFileUploadConfig", each.configuration);
        EXPECT_TRUE(files.setUploadStrategyModification(each.isModifiable));
        EXPECT_EQ(strategy(), each.strategy) << each.configuration;
    }

    // The service's own copy applies if the service couldn't write the other one, or if that isn't valid.
    krt::KVEKCloudSettings().setValue(settings + "/companyFileUploadConfig",
                                      R"({"allow_custom":false,"default_upload":true})");
    // The copy written above forces the upload, but it isn't used yet. The answer is still that of
    // the last case, with its isModifiable of false.
    EXPECT_EQ(strategy(), "auto default_upload on");
    krt::KVEKCloudSettings().setValue(settings + "/companyFileUploadConfigWriteSuccess", false);
    EXPECT_EQ(strategy(), "auto force_upload on fixed");
}

TEST_F(DigitalAssetsTest, PeopleChooseWhetherDocumentsRoamByThemselves)
{
    QStringList events;
    QObject::connect(&cloud, &KCloudSvrProxy::eventNotify, &cloud,
                     [&](const QString& name) { events << name; });
    signInAs("Ann", {{"kind", 1}});
    ASSERT_TRUE(waitForService());
    signInAs("Bea", {{"kind", 1}}); // because the service may only have started after Ann's sign-in
    EXPECT_TRUE(waitFor([&] { return events.contains("loginChange"); }));
    // Text that isn't empty counts as an accepted call. The mode may change only after the call
    // has returned, so the next line waits for it.
    EXPECT_NE(cloud.asyncCall("changeRoamingMode", {"auto"}, nullptr, {}), "");
    EXPECT_TRUE(waitFor([this] { return strategy() == "auto  off"; }));
}

TEST_F(DigitalAssetsTest, TheUsersChoiceForNewDocumentsNeedsTheCompanysConsent)
{
    IKNewCloudDocSwitch& newDocuments = *cloud.getNewCloudDocSwitch();
    signInAs("Ann");
    setRule("companyFileUploadConfig", R"({"allow_custom":false,"default_upload":true})");
    EXPECT_TRUE(newDocuments.isSwitchOn());
    EXPECT_FALSE(newDocuments.isChangeable());
    EXPECT_FALSE(newDocuments.setSwitchOn(false));

    setRule("companyFileUploadConfig", R"({"allow_custom":true,"default_upload":true})");
    EXPECT_TRUE(newDocuments.isSwitchOn());
    // Accepted now that allow_custom is true. Under the first rule the same call was refused, and
    // the switch stayed on.
    EXPECT_TRUE(newDocuments.setSwitchOn(false));
    EXPECT_FALSE(newDocuments.isSwitchOn()) << "the user's wish counts, and not the company's default";
    bool isModifiable = false;
    EXPECT_TRUE(files.isUploadStrategyModifiable(isModifiable) && isModifiable);
}

TEST_F(DigitalAssetsTest, APageGetsTheLabelOfItsDocument)
{
    kdam::IKWebPluginsManager& pages = *cloud.getDigitalAssetsManager()->getWebPluginsManager();
    KPluginManager& plugins = *application.getPluginMgr();
    application.getThreadTiming()->notifyThreadTiming();
    // The label reaches the page by way of this plugin, so the test can't go on until it is
    // loaded.
    ASSERT_TRUE(waitFor([&] { return plugins.getPlugin("kwebdocscontrol"); }));
    Page page;
    const QVariantMap secret{{"level", "secret"}};
    // Having no page must be tolerated, and must not add a label to the page below.
    pages.setSecurityLabel(secret, nullptr);
    pages.setSecurityLabel(secret, &page);
    // The second label is sent only after the first has arrived, so first() is certain to be the
    // secret one.
    EXPECT_TRUE(waitFor([&] { return !page.labels.isEmpty(); }));
    pages.setSecurityLabel({{"level", "public"}}, &page);
    EXPECT_TRUE(waitFor([&] { return page.labels.size() == 2; }));
    EXPECT_EQ(page.labels.first(), secret);
    EXPECT_FALSE(pages.takeWebObject("{}"));
}

} // namespace

#include "DigitalAssetsTest.moc"
