#include "services/remoteconfig/KOperationStrategyProxy.h"
#include "platform/krt/kcc.h"
#include "plugins/manager/KPluginManager.h"
#include "support/HostTest.h"
#include "support/LoggedLines.h"

namespace {

class Strategy : public QObject
{
    Q_OBJECT

public:
    Q_INVOKABLE bool Invoke(const KOperationStrategyRequestContext& context)
    {
        group = context.group;
        *static_cast<int*>(context.args[0].data()) += 1;
        return context.msg != 0;
    }
    Q_INVOKABLE bool Query(const KOperationStrategyRequestContext& context)
    {
        return !context.args[0].data();
    }

    int group = -1;
};

class HostServicesTest : public support::HostTest
{};

TEST_F(HostServicesTest, StrategiesAreAskedWithTheCallersOwnVariables)
{
    Strategy strategy;
    KPluginManager::registerPluginInstanceObject("koperationstrategy", &strategy);
    KOperationStrategyProxy* const proxy = application.operationStrategyProxy();
    int number = 41;
    EXPECT_TRUE(proxy->Invoke(KOperationStrategyMsgType(1023), Q_ARG(int, number)));
    EXPECT_EQ(number, 42);
    EXPECT_EQ(strategy.group, 1);
    EXPECT_FALSE(proxy->Invoke(KOperationStrategyMsgType(0), Q_ARG(int, number)));
    const QGenericArgument nothing("int", nullptr);
    EXPECT_FALSE(proxy->Invoke(KOperationStrategyMsgType(1), nothing));
    EXPECT_TRUE(proxy->Query(KOperationStrategyMsgType(1), nothing));
    KPluginManager::unRegisterPluginInstanceObject("koperationstrategy");
}

TEST_F(HostServicesTest, LogsValuesThatCannotBeStored)
{
    EXPECT_FALSE(krt::kcc::setValue("vekoffice/lost", QVariant::fromValue<void*>(this)));
    EXPECT_THAT(support::loggedLines(),
                ::testing::Contains(::testing::HasSubstr("can't store vekoffice/lost")));
}

} // namespace

#include "KOperationStrategyProxyTest.moc"
