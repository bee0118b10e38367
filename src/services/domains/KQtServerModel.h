#pragma once

#include "services/domains/KServerModel.h"

class QNetworkAccessManager;
class QNetworkRequest;

// Asks over HTTP. One serves the whole process, on the GUI thread, until the application is about to quit.
class CORVANE_EXPORT KQtServerModel : public KServerModel
{
    Q_OBJECT

public:
    // Null without an application object.
    static KQtServerModel* getInstance();

    KServerReply* get(const ServerParam& param) override;
    KServerReply* post(const ServerParam& param) override;

public Q_SLOTS:
    void term();

private:
    KQtServerModel();

    QNetworkAccessManager* const m_network;
};
