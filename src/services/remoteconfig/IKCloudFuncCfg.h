#pragma once

#include <QVariant>

#include <functional>

namespace CloudFuncCfg {

// Answers what the remote configuration says of a cloud function, as soon as it is there. From any thread.
class IKCloudFuncCfg
{
public:
    using Callback = std::function<void(const QVariant& answer)>;

    enum Result {
        NoClient = 0, // nobody will answer
        Answered = 1, // the callback has run
        Queued = 2,   // it runs on the GUI thread
    };

    // Whether the function is on: the module's first child has a switch of that name, and the product may
    // switch all of them off.
    virtual int queryFuncSwitch(const Callback& callback, qint64 moduleId, const QString& name,
                                bool defaultValue) = 0;
    // One of its values. Objects and arrays come as JSON text, and with an empty name all values as one
    // object.
    virtual int queryFuncValue(const Callback& callback, qint64 moduleId, const QString& name,
                               const QVariant& defaultValue) = 0;

protected:
    ~IKCloudFuncCfg() = default;
};

} // namespace CloudFuncCfg
