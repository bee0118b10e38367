#pragma once

#include "platform/Export.h"

#include <QVariant>

#include <functional>

namespace CloudFuncCfg {

// Reads settings of cloud functions from the remote configuration, as soon as it is available. Thread-safe.
class CORVANE_EXPORT IKCloudFuncCfg
{
public:
    using Callback = std::function<void(const QVariant& answer)>;

    enum Result {
        NoClient = 0, // the callback won't be called
        Answered = 1, // the callback has been called
        Queued = 2,   // the callback will be called on the GUI thread
    };

    // Reads whether a function is enabled: the switch with that name in the module's first child. The product
    // can disable all functions.
    virtual int queryFuncSwitch(const Callback& callback, qint64 moduleId, const QString& name,
                                bool defaultValue) = 0;
    // Reads a value of a function. Objects and arrays are returned as JSON strings. If `name` is empty,
    // returns all values as one object.
    virtual int queryFuncValue(const Callback& callback, qint64 moduleId, const QString& name,
                               const QVariant& defaultValue) = 0;

protected:
    ~IKCloudFuncCfg() = default;
};

} // namespace CloudFuncCfg
