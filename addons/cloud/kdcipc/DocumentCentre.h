#pragma once

#include "CloudLink.h"

#include "services/cloud/KZarnIpcLoginCache.h"

#include <QMap>

// This program's side of the document centre. Programs connect to its signals by signature. GUI thread.
class DocumentCentre : public QObject
{
    Q_OBJECT

public:
    // Made, and the process started, by the first question. It stays as long as the program.
    static DocumentCentre& instance();

    CloudLink link;
    KdcLoginCache login;
    KCompanyInfoCache company;

Q_SIGNALS:
    void signalLoginStatusChanged();
    // A company has changed what its people may do: "group", "key" and the values.
    void signalNotifyCompanySecConfigUpdate(const QMap<QString, QString>& change);

private:
    class Listener;

    DocumentCentre();
    void takeState(const vek::zarn::CloudState& state);
};
