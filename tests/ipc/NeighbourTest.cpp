#include "support/GuiTest.h"

#include <QProcess>
#include <QRandomGenerator>

#include <map>
#include <memory>

// Tests with real processes that call each other.

namespace {

class NeighbourTest : public support::GuiTest
{
protected:
    static std::unique_ptr<QProcess> start(const QString& program, const QStringList& arguments)
    {
        auto process = std::make_unique<QProcess>();
        process->setProcessChannelMode(QProcess::ForwardedErrorChannel);
        process->start(QCoreApplication::applicationDirPath() + '/' + program, arguments);
        return process;
    }

    // Returns null if the process can't use the name.
    static std::unique_ptr<QProcess> startNeighbour(const QString& name)
    {
        auto process = start("neighbour", {name});
        process->waitForReadyRead(-1);
        return process->readAllStandardOutput().isEmpty() ? nullptr : std::move(process);
    }
};

} // namespace

TEST_F(NeighbourTest, ANameBelongsToOneProcessUntilItEnds)
{
    const auto first = startNeighbour("Next door");
    ASSERT_TRUE(first);
    EXPECT_FALSE(startNeighbour("next door"));
    first->kill(); // leaves its socket's file
    first->waitForFinished(-1);
    EXPECT_TRUE(startNeighbour("Next door"));
}

// Set the environment variable CORVANE_CALLS=10000 for a long test.
TEST_F(NeighbourTest, EveryCallHasOneAnswerAlsoWhenAProcessIsKilled)
{
    constexpr int clientsOfCaller = 10;
    const QByteArray calls = qEnvironmentVariable("CORVANE_CALLS", "200").toLatin1();
    std::map<QString, std::unique_ptr<QProcess>> neighbours;
    QStringList names;
    for (const QString name : {"left", "right"}) {
        names << name;
        neighbours[name] = startNeighbour(name);
        ASSERT_TRUE(neighbours[name]);
    }
    std::vector<std::unique_ptr<QProcess>> callers(10);
    for (auto& caller : callers)
        caller = start("callers", QStringList{QString::number(clientsOfCaller), calls} + names);

    // One of the twelve processes is killed during the calls.
    ASSERT_TRUE(waitFor([&] { return callers.front()->canReadLine(); }));
    const int victim = QRandomGenerator::global()->bounded(names.size() + int(callers.size()));
    const QString lostNeighbour = names.value(victim);
    QProcess* const lostCaller =
        victim < names.size() ? nullptr : callers[std::size_t(victim - names.size())].get();
    (lostCaller ? lostCaller : neighbours[lostNeighbour].get())->kill();

    for (const auto& caller : callers) {
        ASSERT_TRUE(waitFor([&] { return caller->state() == QProcess::NotRunning; }));
        int results = 0;
        for (const QByteArray& line : caller->readAllStandardOutput().split('\n')) {
            const QList<QByteArray> words = line.split(' ');
            if (words.size() != 3)
                continue;
            ++results;
            EXPECT_EQ(words[2], "0") << "of " << line.toStdString();
            if (words[0] != lostNeighbour) {
                EXPECT_EQ(words[1], calls) << "of " << line.toStdString();
            }
        }
        if (caller.get() != lostCaller) {
            EXPECT_EQ(results, clientsOfCaller);
        }
    }
    for (const auto& [name, neighbour] : neighbours) {
        neighbour->closeWriteChannel();
        EXPECT_TRUE(waitFor([&, &process = *neighbour] { return process.state() == QProcess::NotRunning; }));
        EXPECT_EQ(neighbour->exitStatus() == QProcess::NormalExit, name != lostNeighbour);
    }
}
