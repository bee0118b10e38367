#pragma once

#include "cloud/CloudTest.h"
#include "core/Capabilities.h"
#include "platform/krt/kcc.h"
#include "services/account/AccountInterfaces.h"
#include "support/ProductFile.h"
#include "support/SignIn.h"

#include <QVariantMap>

namespace support {

// Writes the product file. Must be constructed before the program, which reads the file only once.
struct SecurityProduct
{
    explicit SecurityProduct(const QByteArray& more)
    {
        writeProductFile("[Value/SkipSetupPluginVerifier]\ntests=\"kwebdocscontrol:dll\"\n" + more);
    }
};

// Tests with a program whose user belongs to a company, unless the test changes that.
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
            // The document centre has its own record of the sign-in.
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
    // Sets a rule of the company for this user.
    static void setRule(const QString& action, const QVariant& value)
    {
        krt::kcc::setValue(krt::kcc::vekCloudPerfix() + "CompanyAccessConfig/action/" + action, value,
                           {0, userId()});
    }
};

} // namespace support
