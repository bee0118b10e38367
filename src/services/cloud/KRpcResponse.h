#pragma once

#include <QMap>
#include <QMetaType>
#include <QString>

// The result of a call with string arguments.
struct KRpcResponse
{
    QMap<QString, QString> result;
    int code = 0; // 0 on success
};
Q_DECLARE_METATYPE(KRpcResponse)
