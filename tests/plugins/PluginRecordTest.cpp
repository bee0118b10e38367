#include "platform/XmlText.h"
#include "plugins/instance/AttributeFile.h"
#include "plugins/instance/KPluginContext.h"
#include "plugins/instance/KPluginDistInfo.h"
#include "support/Files.h"
#include "support/FullDisk.h"
#include "support/ProductFile.h"

#include <gtest/gtest.h>

#include <QDateTime>
#include <QDomDocument>
#include <QRegularExpression>
#include <QTemporaryDir>
#include <QTextCodec>

#include <pugixml.hpp>

namespace {

Attribute parsed(const QByteArray& element)
{
    QDomDocument document;
    EXPECT_TRUE(document.setContent(element));
    Attribute attribute;
    parsePluginAttrElement(document.documentElement(), attribute);
    return attribute;
}

Attribute complete()
{
    Attribute attribute;
    attribute.name = "chart";
    attribute.version = "1.0.0.1";
    attribute.type = "dll";
    attribute.host = "common";
    return attribute;
}

void setZone(const char* zone)
{
    qputenv("TZ", zone);
    tzset();
}

} // namespace

TEST(PluginRecord, IsReadFromAnElementOfAList)
{
    const Attribute attribute =
        parsed("<plugin name=' chart ' version='1.0.0.1' params='IGEgYgBj' "
               "url='https://x/$plugin_name$/$plugin_version$$plugin_diffversion$.7z$plugin_name$'>"
               "<content><file path=' a'/><other path='no'/><file/></content><content><file path='b/c'/>"
               "</content></plugin>");
    EXPECT_EQ(attribute.name, "chart");
    EXPECT_EQ(attribute.mode, "manual");
    EXPECT_EQ(attribute.params, " a b");
    EXPECT_EQ(attribute.url, "https://x/chart/1.0.0.1.7zchart");
    EXPECT_EQ(attribute.files, QStringList({" a", "b/c"}));
}

TEST(PluginRecord, MayBeInAnyEncodingThatItsTextNames)
{
    const QString text = QString::fromUtf8("<?xml version=\"1.0\" encoding=\"%1\"?><plugin desc=\"图表\"/>");
    for (const char* encoding : {"utf-8", "GBK", "UTF-16"}) {
        pugi::xml_document document;
        ASSERT_TRUE(platform::xml::read(QTextCodec::codecForName(encoding)->fromUnicode(text.arg(encoding)),
                                        document));
        EXPECT_EQ(platform::xml::attribute(document.document_element(), "desc"), QString::fromUtf8("图表"))
            << encoding;
    }
    pugi::xml_document document;
    EXPECT_FALSE(platform::xml::read("<plugin", document));
}

TEST(PluginRecord, IsReadBackAsWrittenOrNotAtAll)
{
    const QTemporaryDir folder;
    Attribute attribute = complete();
    attribute.params = QString::fromUtf8("größe=<3>");
    attribute.files = QStringList{"a", "b/c"};
    attribute.last_url = "https://x/\"y\"";
    attribute.url_diff = "https://x/diff";
    attribute.time = "2001-01-01 00:00:00";
    ASSERT_TRUE(writeAttrPlgFile(folder.path(), attribute, "1.0.0.0"));
    QFile file(folder.filePath("__attr.plg"));
    ASSERT_TRUE(file.open(QFile::ReadOnly));
    const QByteArray bytes = file.readAll();
    EXPECT_FALSE(bytes.contains("plugin"));

    Attribute read;
    ASSERT_TRUE(readAttrPlgFile(folder.path(), read));
    EXPECT_EQ(read.params, attribute.params);
    EXPECT_EQ(read.files, attribute.files);
    EXPECT_EQ(read.last_url, attribute.last_url);
    EXPECT_EQ(read.url_diff, "");
    EXPECT_TRUE(QRegularExpression("^[-0-9: ]{19}$").match(read.time).hasMatch()) << qPrintable(read.time);
    EXPECT_LT(qAbs(installationTime(read).secsTo(QDateTime::currentDateTime())), 3600);

    // If the disk is full, the file is left unchanged.
    {
        const support::FullDisk disk(20);
        EXPECT_FALSE(writeAttrPlgFile(folder.path(), complete()));
    }
    ASSERT_TRUE(file.seek(0));
    EXPECT_EQ(file.readAll(), bytes);
    EXPECT_TRUE(readAttrPlgFile(folder.path(), read));

    ASSERT_TRUE(file.rename(folder.filePath("whole")));
    Attribute untouched = complete();
    for (const int size : {0, 7, 8, 20, bytes.size() - 1}) {
        support::writeFile(folder.filePath("__attr.plg"), bytes.left(size));
        EXPECT_FALSE(readAttrPlgFile(folder.path(), untouched)) << size;
    }
    EXPECT_EQ(untouched.params, "");
}

TEST(PluginRecord, IsUsableWhereItIsMeantFor)
{
    support::writeProductFile("[Product]\nComponentType=2\n[Editions]\nBusiness=2\nHome=1\n");
    KPluginDistInfo info;
    info.appName = "VEK";
    info.version = "12.1.0.17";
    info.distribNumber = "B7";
    const struct
    {
        QString Attribute::*field;
        const char* text;
        bool isUsable;
    } cases[] = {
        {&Attribute::host, "common", true},
        {&Attribute::host, "vek", true},
        {&Attribute::host, "plix", false},
        {&Attribute::host, "plix; vek:12.1", true},
        {&Attribute::host, "vek:12.2", false},
        {&Attribute::host, "common:1.0.0.0-", true},
        {&Attribute::host, "vek:-12.0.9", false},
        {&Attribute::host, "vek:12.1.0.18-13", false},
        {&Attribute::host, "vek:12.2;vek:12.0-12.1", true},
        {&Attribute::host, "", false},
        {&Attribute::type, "", false},
        {&Attribute::expired, "2001-01-01 00:00:00", false},
        {&Attribute::expired, "soon", true},
        {&Attribute::expired, "2901-01-01 00:00:00", true},
        {&Attribute::include_dictnum, "A;b7", true},
        {&Attribute::include_dictnum, "A", false},
        {&Attribute::exclude_dictnum, "A;b7", false},
        {&Attribute::exclude_dictnum, "A", true},
        {&Attribute::auth, "Home;Business", true},
        {&Attribute::auth, "Home;business ", false},
        // Names and versions become folders that are emptied and written, so they can't lead elsewhere.
        {&Attribute::name, "", false},
        {&Attribute::name, "..", false},
        {&Attribute::name, "../chart", false},
        {&Attribute::name, "/chart", false},
        {&Attribute::name, "a\\chart", false},
        {&Attribute::version, "1.0/../../x", false},
        {&Attribute::version, "", false},
    };
    for (const auto& c : cases) {
        Attribute attribute = complete();
        attribute.*c.field = c.text;
        EXPECT_EQ(info.isAttributeUsable(attribute, false), c.isUsable) << c.text;
    }
    info.appName = "notes";
    EXPECT_FALSE(info.isAttributeUsable(complete(), false));
    EXPECT_TRUE(info.isAttributeUsable(complete(), true));
}

TEST(PluginRecord, ACopyStaysUntouchedOnAJourney)
{
    setZone("UTC");
    const QTemporaryDir folder;
    support::writeFile(folder.filePath("a"), "");
    Attribute attribute = complete();
    attribute.files = QStringList{"a"};
    ASSERT_TRUE(writeAttrPlgFile(folder.path(), attribute));
    ASSERT_TRUE(readAttrPlgFile(folder.path(), attribute));
    for (const char* zone : {"UTC", "EAST-10", "WEST+10"}) {
        setZone(zone);
        EXPECT_TRUE(isUntouchedCopy(folder.path(), attribute)) << zone;
    }
}

TEST(KPluginContext, TellsByNameAndTakesNothingByName)
{
    KPluginContext context;
    context.setNeedUpgrade(true);
    context.setUpgradePath("/pool/chart");
    context.setPluginAttr(complete());
    EXPECT_FALSE(context.setProperty("needUpgrade", false));
    EXPECT_TRUE(context.property("needUpgrade").toBool());
    EXPECT_FALSE(context.property("hasOldPlugin").toBool());
    EXPECT_EQ(context.property("upgradePath"), "/pool/chart");
    EXPECT_EQ(context.property("pluginAttr").value<Attribute>().name, "chart");
}
