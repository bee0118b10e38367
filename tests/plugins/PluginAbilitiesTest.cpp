/*
 * Checks how descriptions of plug-in abilities are parsed and compared. JSON text becomes a
 * KPluginAbilityInfo, which states what is wanted; a KPluginAbilityProvider reads what a plug-in
 * offers from an encrypted file in its folder and answers whether the wanted part is covered.
 * Parsing forgives wrong entries, so validity is a separate question from success.
 */
#include "platform/krt/KDES.h"
#include "plugins/instance/KPluginAbilityProvider.h"
#include "support/Files.h"
#include "support/ProductFile.h"

#include <gmock/gmock.h>

#include <QJsonArray>
#include <QJsonDocument>
#include <QTemporaryDir>

namespace {

using ::testing::ElementsAre;

// The text is wrapped in an array, so that a value of whatever type can be parsed as a document
// and taken out again.
QJsonValue json(const char* text)
{
    return QJsonDocument::fromJson(QByteArray("[") + text + "]").array()[0];
}

// EXPECT is used because ASSERT can't leave a function that returns a value. Parsing must succeed
// even where the result isn't valid.
KPluginAbilityInfo ability(const char* text)
{
    KPluginAbilityInfo info;
    EXPECT_TRUE(KPluginAbilityInfoParse::parsePluginAbilityInfo(json(text), &info)) << text;
    return info;
}

TEST(KPluginAbilityInfo, LeavesOutOnlyWhatIsWrong)
{
    EXPECT_FALSE(ability(R"({"plugin_name": "", "feature_list": ["print"]})").isValid());
    // Wrong entries are dropped one by one: of "p", "", 3, "p" both "p" stay. The text "true"
    // isn't a boolean and counts as false. A missing root gets the default checked below, and an
    // api_list that isn't an array leaves its entry in place, but empty.
    const KPluginAbilityInfo info = ability(R"({"plugin_name": "a", "wait_plugin_resource": "true",
        "feature_list": ["p", "", 3, "p"], "jsapis": [5, {"namespace": "doc", "api_list": ["f", "f", ""]},
        {"root": "R", "api_list": "f"}]})");
    EXPECT_FALSE(info.waitPluginResource);
    EXPECT_THAT(info.featureList, ElementsAre("p", "p"));
    ASSERT_EQ(info.jsApis.size(), 2);
    EXPECT_EQ(info.jsApis[0].root, "Extention");
    EXPECT_EQ(info.jsApis[0].apiList, QSet<QString>{"f"});
    EXPECT_TRUE(info.jsApis[1].apiList.isEmpty());

    QMap<QString, KPluginAbilityInfo> depends;
    EXPECT_FALSE(KPluginAbilityInfoParse::parsePluginListItem(json("{}"), &depends));
    // 7 and {} are skipped, and the second "a" replaces the first, so its features are the ones
    // that remain. The map sorts its keys, hence "a" before "b".
    EXPECT_TRUE(KPluginAbilityInfoParse::parsePluginListItem(
        json(
            R"([{"plugin_name": "b"}, {"plugin_name": "a"}, 7, {}, {"plugin_name": "a", "feature_list": ["x"]}])"),
        &depends));
    EXPECT_THAT(depends.keys(), ElementsAre("a", "b"));
    EXPECT_THAT(depends["a"].featureList, ElementsAre("x"));
}

TEST(KPluginAbilityProvider, OffersWhatItsFileSays)
{
    support::writeProductFile("[Value/PluginProviderCipher]\nKey=\"some-key\"\n");
    const QTemporaryDir home;
    const QString folder = home.path() + "/Addons/pool/Viewer_1.0.0.1";
    QByteArray text = R"({"plugin_name": "Viewer", "feature_list": ["print", "Export"],
        "jsapis": [{"namespace": "doc", "api_list": ["open", "close"]}]})";
    // Encrypts the text in place, with the key that the product file gives to the provider.
    ASSERT_TRUE(krt::KDES::encrypt("some-key", text));
    support::writeFile(folder + "/plugin-provider.json", text);

    KPluginAbilityProvider provider("Viewer", folder);
    EXPECT_TRUE(provider.isSupportFeature("PRINT"));
    EXPECT_FALSE(provider.isSupportFeature(""));
    // A list needs all its features: "print" is offered, "scan" isn't.
    EXPECT_FALSE(provider.isSupportFeatures({"print", "scan"}));
    // Names of plug-ins and features ignore case, so "viewer" and "export" match; the namespace
    // "Doc" doesn't match "doc". Another plug-in's name fails even if nothing more is asked, and
    // so does a description without a name.
    const std::pair<const char*, bool> asked[] = {
        {R"({"plugin_name": "viewer", "feature_list": ["export"]})", true},
        {R"({"plugin_name": "viewer", "jsapis": [{"namespace": "doc", "api_list": ["open"]}]})", true},
        {R"({"plugin_name": "viewer", "jsapis": [{"namespace": "Doc", "api_list": ["open"]}]})", false},
        {R"({"plugin_name": "viewer", "jsapis": [{"namespace": "doc", "api_list": ["save"]}]})", false},
        {R"({"plugin_name": "other", "feature_list": ["print"]})", false},
        {R"({"plugin_name": "other"})", false},
        {R"({})", false},
    };
    for (const auto& [text, isOffered] : asked)
        EXPECT_EQ(provider.isSupportAbility(ability(text)), isOffered) << text;

    // A plug-in without a description file offers no features.
    KPluginAbilityProvider silent("Silent", home.path());
    EXPECT_TRUE(silent.isSupportAbility(ability(R"({"plugin_name": "Silent"})")));
    EXPECT_FALSE(silent.isSupportAbility(ability(R"({"plugin_name": "Silent", "feature_list": ["x"]})")));
}

} // namespace
