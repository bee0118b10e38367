/*
 * Follows the folders of the cloud drive and the list of companies while users sign in, a company
 * changes its name and another account takes over. Requests go through the proxy, and the
 * service's results arrive later, so the tests poll in the event loop instead of reading once.
 * Whether `zarnEventObject` is called before or after the sign-in is part of what is tested.
 */
#include "CloudTest.h"

#include "services/cloud/KCachePathMaker.h"
#include "services/cloud/messages/CloudMessages.h"
#include "support/Files.h"
#include "support/ProductFile.h"
#include "support/SignIn.h"

#include <QDir>

using namespace vek::zarn;

namespace {

// Has to stay the first base of the fixture. Bases are constructed in the order of their
// declaration, so the product file is written before CloudTest's part of the fixture is set up.
struct WithDrive
{
    WithDrive() { support::writeProductFile("[Product]\nDriveMode=true\n"); }
};

// Receives the names of the companies whose folders the user can open.
class CompanyList : public QObject
{
    Q_OBJECT

public:
    QStringList names;
    // Tells an empty list from a missing answer, as `names` is empty in both cases.
    int answers = 0;

public Q_SLOTS:
    void onCompanies(bool, const QString&, const vek::zarn::GetCompanyInfoListResult& result)
    {
        names.clear();
        for (const auto& company : result.companies)
            names << QString::fromStdString(company.name);
        ++answers;
    }
};

// Tests the cloud drive with the real cloud service.
class DriveFoldersTest : private WithDrive, public support::CloudTest
{
protected:
    static void joinCompany(const QString& name)
    {
        // The id is the same in every call, so a second call with another name renames the company
        // instead of adding one.
        const QVariantMap company{{"kind", 3}, {"companyId", "34"}, {"companyName", name}};
        QMetaObject::invokeMethod(corvane::accountSdk()->getInternealSdk(), "changeAccount",
                                  Q_ARG(QVariantMap, company));
    }
    // Returns the folder with the folders of the companies. The service creates it.
    QString awaitCompanyRoot()
    {
        QString root;
        EXPECT_TRUE(waitFor([&] {
            root = folders.getEnterpriseDrivePathByUserId(cloud.queryLoginInfo("userID").toString());
            return !root.isEmpty();
        }));
        return root;
    }
    QStringList companies()
    {
        // Each request has a receiver of its own, so its first answer can't belong to an earlier
        // request.
        CompanyList list;
        cloud.asynCallEx("getCompanyInfoList", Q_ARG(GetCompanyInfoListArg, {}), &list, "onCompanies");
        EXPECT_TRUE(waitFor([&] { return list.answers == 1; }));
        return list.names;
    }

    const KCachePathMaker& folders = KCachePathMaker::getInstance();
};

} // namespace

TEST_F(DriveFoldersTest, DocumentsStayThatWereSavedBeforeTheServiceRan)
{
    // The other tests call `zarnEventObject` before the sign-in. Here it comes last, so the
    // document already lies in the folder that the proxy names, and that folder must still be the
    // personal drive afterwards.
    ASSERT_EQ(support::signIn("Ann"), "");
    const QString root = cloud.queryLoginInfo("syncFileRootPath").toString();
    support::writeFile(root + "/Plan.docx", "");
    cloud.zarnEventObject();
    awaitCompanyRoot();
    EXPECT_EQ(folders.getPersonalDrivePathByUserId(cloud.queryLoginInfo("userID").toString()), root);
}

TEST_F(DriveFoldersTest, ARenamedCompanyKeepsItsDocuments)
{
    cloud.zarnEventObject();
    ASSERT_EQ(support::signIn("Ann"), "");
    const QString root = awaitCompanyRoot();
    joinCompany("Harbour Works");
    ASSERT_TRUE(waitFor([&] { return QDir(root + "/Harbour Works/Team Doc").exists(); }));
    support::writeFile(root + "/Harbour Works/Team Doc/Plan.docx", "");
    // The document is written once, under the first name. It has to follow both renames, and only
    // the last name may remain in the list.
    for (const QString name : {"Harbour & Sons", "Harbour Group"}) {
        joinCompany(name);
        EXPECT_TRUE(waitFor([&] { return QFile::exists(root + '/' + name + "/Team Doc/Plan.docx"); }));
    }
    EXPECT_EQ(companies(), QStringList("Harbour Group"));
}

TEST_F(DriveFoldersTest, OffersOtherAccountsCompaniesOnlyIfTheyHaveFilesThere)
{
    cloud.zarnEventObject();
    ASSERT_EQ(support::signIn("Ann"), "");
    joinCompany("Harbour Works");
    ASSERT_TRUE(waitFor([&] { return companies() == QStringList("Harbour Works"); }));
    const QString rootOfAnn = awaitCompanyRoot();
    ASSERT_TRUE(corvane::accountService()->multiAccount()->showLoginPageDlg({}));
    ASSERT_EQ(support::fillSignInDialog("Ben"), "");
    EXPECT_TRUE(waitFor([&] { return companies().isEmpty(); }));
    // For a while the root may still be Ann's. A file written there would prove nothing about Ben,
    // so the test waits for a different one.
    ASSERT_TRUE(waitFor([&] { return awaitCompanyRoot() != rootOfAnn; }));
    support::writeFile(awaitCompanyRoot() + "/Harbour Works/Team Doc/Plan.docx", "");
    EXPECT_EQ(companies(), QStringList("Harbour Works"));
}

#include "DriveFoldersTest.moc"
