#pragma once

#include "cloud/CloudTest.h"
#include "core/Capabilities.h"
#include "platform/krt/kcc.h"
#include "services/account/AccountInterfaces.h"
#include "support/ProductFile.h"
#include "support/SignIn.h"

#include <QVariantMap>

namespace support {

// What the product says in these tests. The library reads it once, so it is there before the program.
struct SecurityProduct
{
    explicit SecurityProduct(const QByteArray& more)
    {
        writeProductFile("[Value/SkipSetupPluginVerifier]\ntests=\"kwebdocscontrol:dll\"\n" + more);
    }
};

// A program of the suite whose user works for a company, unless a test says otherwise.
class SecurityTest : private SecurityProduct, public CloudTest
{
protected:
    explicit SecurityTest(const QByteArray& product = {})
        : SecurityProduct(product)
    {}

    void signInAs(const QString& name, const QVariantMap& account = {{"kind", 2}, {"companyId", "34"}},
                  bool isNew = true)
    {
        ASSERT_EQ(signIn(name, Password, isNew), "");
        ASSERT_TRUE(waitFor([this] {
            KZarnIpcLoginCache login;
            cloud.getUserLoginInfo(&login);
            // The document centre has a record of its own.
            return corvane::isSupported(corvane::DomainConfigurationV7) ? cloud.isLogined()
                                                                        : login.userID == userId();
        }));
        change(account);
    }
    static void change(const QVariantMap& account)
    {
        QMetaObject::invokeMethod(corvane::accountSdk()->getInternealSdk(), "changeAccount",
                                  Q_ARG(QVariantMap, account));
    }
    static QString userId() { return corvane::currentAccount()->userId(); }
    // What the company says of this user.
    static void setRule(const QString& action, const QVariant& value)
    {
        krt::kcc::setValue(krt::kcc::vekCloudPerfix() + "CompanyAccessConfig/action/" + action, value,
                           {0, userId()});
    }
};

} // namespace support
