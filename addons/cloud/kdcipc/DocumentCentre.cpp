#include "DocumentCentre.h"

#include "CloudClient.h"

#include "services/cloud/LoginRecordFields.h"

using namespace vek::zarn;

static constexpr int PauseBeforeRestart = 1000;

class DocumentCentre::Listener : public CloudClientCobSvNull
{
public:
    explicit Listener(DocumentCentre& centre)
        : m_centre(centre)
    {}

    void stateChanged(std::function<void()> done, const CloudState& state) override
    {
        done();
        m_centre.takeState(state);
    }
    void companyConfigurationChanged(std::function<void()> done,
                                     const NotifyCompanyConfigChangedArg& change) override
    {
        done();
        QMap<QString, QString> values;
        for (const auto& [key, value] : change.values)
            values.insert(QString::fromStdString(key), QString::fromStdString(value));
        values["group"] = QString::fromStdString(change.group);
        values["key"] = QString::fromStdString(change.key);
        Q_EMIT m_centre.signalNotifyCompanySecConfigUpdate(values);
    }

private:
    DocumentCentre& m_centre;
};

DocumentCentre& DocumentCentre::instance()
{
    static auto* const centre = new DocumentCentre;
    return *centre;
}

DocumentCentre::DocumentCentre()
    : link(std::make_shared<Listener>(*this))
{
    connect(&link, &CloudLink::stateArrived, this, &DocumentCentre::takeState);
    connect(&link, &CloudLink::disconnected, this,
            [this] { QTimer::singleShot(PauseBeforeRestart, &link, [this] { link.run({}); }); });
    link.run({});
}

void DocumentCentre::takeState(const CloudState& state)
{
    const auto now = recordFrom<KdcLoginCache>(state.documentCentre);
    const bool isOther = now.isLogined != login.isLogined || now.userId != login.userId;
    login = now;
    company = recordFrom<KCompanyInfoCache>(state.company);
    if (isOther)
        Q_EMIT signalLoginStatusChanged();
}

#include "moc_DocumentCentre.cpp"
