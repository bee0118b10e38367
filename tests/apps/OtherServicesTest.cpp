#include "apps/services/KRecentFileProxy.h"
#include "apps/services/KSearchCenterProxy.h"
#include "core/PluginFinder.h"
#include "platform/krt/dirs.h"
#include "services/cloud/KCloudAdapterProxy.h"
#include "support/HostTest.h"

#include <QTimer>

namespace {

using OtherServicesTest = support::HostTest;

const char* const Library = "./addons/samples/libotherservices.so";

class Search : public KSearchCenterProxy
{
public:
    explicit Search(const QString& library)
        : m_library(library)
    {}

protected:
    QString getDllPathName() override { return m_library; }
    QString getSearchCenterFactoryPropertyName() override { return "testsearch"; }
    QString getLogTag() const override { return "search"; }

private:
    const QString m_library;
};

} // namespace

TEST_F(OtherServicesTest, TheSearchCentreAnswersAndBeginsAnew)
{
    Search search(Library);
    EXPECT_FALSE(search.isInited());
    EXPECT_TRUE(search.existsMethod("find"));
    EXPECT_FALSE(search.existsMethod("lose"));
    QString input = "words";
    QString answer;
    QGenericArgument output = Q_ARG(QString, answer);
    EXPECT_TRUE(search.searchCenterCallProxy("find", Q_ARG(QString, input), output));
    EXPECT_EQ(answer, "find words");

    QTimer timer;
    EXPECT_TRUE(search.setConnect(SIGNAL(idChanged()), &timer, SLOT(start())));
    search.setSearcherId("one");
    EXPECT_TRUE(timer.isActive());
    EXPECT_EQ(search.getSearcherId(), "one");
    search.uninit();
    EXPECT_FALSE(search.isInited());
    EXPECT_EQ(search.getSearcherId(), "");
}

TEST_F(OtherServicesTest, WhatIsMissingAnswersNothing)
{
    Search nobody("");
    Search missing("./addons/none/libnone.so");
    for (Search* const search : {&nobody, &missing}) {
        EXPECT_FALSE(search->init() || search->existsMethod("find"));
        EXPECT_TRUE(search->isInited());
    }
    EXPECT_FALSE(KCloudAdapterProxy().callHandler());
}

TEST_F(OtherServicesTest, OtherDrivesAreReachedThroughTheirAddOn)
{
    static const struct : corvane::PluginFinder
    {
        bool findLibrary(const QString&, const QString&, QString& path) const override
        {
            path = krt::dirs::frameworks(Library);
            return true;
        }
    } finder;
    corvane::setPluginFinder(&finder);
    EXPECT_TRUE(KCloudAdapterProxy().callHandler());
}

TEST_F(OtherServicesTest, RecordsAreLoadedTheOldWayToo)
{
    class Recent : public KRecentFileProxy
    {
    public:
        void loadRecentRecords(RecordType type) override { loaded = type; }
        int loaded = 0;
    } recent;
    recent.loadRecentRecordsWithArgs(FolderRecord, {{"a", 1}});
    EXPECT_EQ(recent.loaded, FolderRecord);
}
