#pragma once

#include "services/domains/appconfig/ServerParam.h"

#include <QObject>

class KServerReply;

// Sends requests to the servers of online configurations. The caller takes ownership of the returned replies,
// which are null if nothing was sent.
class CORVANE_EXPORT KServerModel : public QObject
{
    Q_OBJECT

public:
    using QObject::QObject;

    virtual KServerReply* get(const ServerParam& param) = 0;
    virtual KServerReply* post(const ServerParam& param) = 0;

Q_SIGNALS:
    void requestFinished(const QByteArray& body, const ServerErrorInfo& error);
};
