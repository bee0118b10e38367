#pragma once

#include "services/domains/appconfig/network/KServerModel.h"

class QNetworkAccessManager;
class QNetworkRequest;

// Sends HTTP requests. One instance for each process, which is usable until the application is about to quit.
// GUI thread only.
class CORVANE_EXPORT KQtServerModel : public KServerModel
{
    Q_OBJECT

public:
    // Returns null if there is no application object.
    static KQtServerModel* getInstance();

    KServerReply* get(const ServerParam& param) override;
    KServerReply* post(const ServerParam& param) override;

public Q_SLOTS:
    void term();

private:
    KQtServerModel();

    QNetworkAccessManager* const m_network;
};
