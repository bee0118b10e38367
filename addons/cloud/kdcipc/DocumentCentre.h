#pragma once

#include "CloudLink.h"

#include "services/cloud/KZarnIpcLoginCache.h"

#include <QMap>

// The program's connection to the document centre. Programs connect to its signals by their signatures. GUI
// thread only.
class DocumentCentre : public QObject
{
    Q_OBJECT

public:
    // Returns the object. The first call creates it and starts the process. It exists until the program ends.
    static DocumentCentre& instance();

    CloudLink link;
    KdcLoginCache login;
    KCompanyInfoCache company;

Q_SIGNALS:
    void signalLoginStatusChanged();
    // Emitted when a company has changed its rules. `change` contains "group", "key" and the values.
    void signalNotifyCompanySecConfigUpdate(const QMap<QString, QString>& change);

private:
    class Listener;

    DocumentCentre();
    void takeState(const vek::zarn::CloudState& state);
    void update(bool isFirstReport);

    // The state that the process has reported last. Before its first report, the state according to the
    // account add-on.
    struct State
    {
        KdcLoginCache login;
        KCompanyInfoCache company;
    } m_state;
    static State stateOfAccount();
    bool m_hasReport = false;
};
