#pragma once

#include "core/KCoreApplication.h"
#include "platform/krt/kcc.h"
#include "runtime/threads/KThreadTiming.h"
#include "services/remoteconfig/KTessel.h"
#include "services/remoteconfig/KTesselData.h"
#include "support/EventLoopTest.h"
#include "support/LocalServers.h"
#include "support/ProductFile.h"

#include <QJsonDocument>
#include <QPointer>

// Tests with a program that gets its remote configuration from the test servers, through the named add-on.
class FeatureTest : public support::EventLoopTest
{
protected:
    void start(const QString& addOn, const QByteArray& product = {})
    {
        support::writeProductFile(servers.productText() + product);
        // With "both", the default project uses the first add-on, and the others use the second.
        const char* const all = "60,119,128";
        krt::kcc::setValue("vekoffice/common/comb_switch", QString(R"({"ktessel":[%1],"khexfold":[%2]})")
                                                               .arg(addOn == "ktessel" ? all
                                                                    : addOn == "both"  ? "60"
                                                                                       : "",
                                                                    addOn == "khexfold" ? all
                                                                    : addOn == "both"   ? "119,128"
                                                                                        : ""));
        application =
            std::make_unique<KCoreApplication>(m_argumentCount, m_arguments, "tests", "Divive", "6.0.0");
    }
    // Starts the program and waits for the server's data.
    void startAndWait(const QString& addOn)
    {
        start(addOn);
        ASSERT_TRUE(waitFor([this] { return tessel()->hasInitFinished() && tessel()->getData(60, 1001); }));
    }
    void serve(const QByteArray& features)
    {
        servers.on("GET", "/features", "", [=](const servers::Request&) {
            return servers::Answer{200, features, "application/json"};
        });
    }
    KTessel* tessel() const { return application->getTessel(); }
    QString values(qint64 id, qint64 projectId = 60) const
    {
        const auto data = tessel()->getData(projectId, id);
        return data ? data->valuesToJsonString() : "none";
    }

    support::LocalServers servers;
    std::unique_ptr<KCoreApplication> application;
    int m_argumentCount = 2; // with 1, the program starts with its start-up milestone

private:
    char m_programName[6] = "tests";
    char m_option[9] = "/preview";
    char* m_arguments[3] = {m_programName, m_option, nullptr};
};

// Records what a watch reports.
class Hearer : public QObject
{
    Q_OBJECT

public:
    QStringList heard;
    std::function<void()> onProject = [] {};

public Q_SLOTS:
    void hear(qint64 projectId, qint64 id) { heard << QString("%1/%2").arg(projectId).arg(id); }
    void hearProject(qint64 projectId)
    {
        heard << QString::number(projectId);
        onProject();
    }
};
