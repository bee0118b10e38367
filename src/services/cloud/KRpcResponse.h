#pragma once

#include <QMap>
#include <QMetaType>
#include <QString>

// The answer to a call with texts.
struct KRpcResponse
{
    QMap<QString, QString> result;
    int code = 0; // 0 is success
};
Q_DECLARE_METATYPE(KRpcResponse)
