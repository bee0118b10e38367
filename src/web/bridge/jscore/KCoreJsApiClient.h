#pragma once

#include "platform/Export.h"

#include <QObject>

#include <memory>

class IKJSLocalHandler;
class IMAVJSCore;

// The program's hold on the JavaScript core. The application object makes it and is its parent; a program may
// return one of its own there, to answer the core itself or to register more.
class CORVANE_EXPORT KCoreJsApiClient : public QObject
{
    Q_OBJECT

public:
    explicit KCoreJsApiClient(QObject* parent = nullptr);
    ~KCoreJsApiClient() override;

    // Loads the core and gives it what pages find by name. While there is no core, the next call tries again.
    void InitMavJsCore();
    // Null before that.
    IMAVJSCore* GetMavJsCore() const;
    // What the core asks the program. It stays the client's.
    virtual IKJSLocalHandler* GetLocalHandler();

protected:
    // Called once, when the core is there.
    virtual void InitJsapiRoot();

private:
    struct Private;
    std::unique_ptr<Private> d;
};
