#pragma once

#include "services/domains/ServerParam.h"

#include <QObject>

class KServerReply;

// The way to the servers of online configurations. The caller owns the replies; null when nothing was sent.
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
