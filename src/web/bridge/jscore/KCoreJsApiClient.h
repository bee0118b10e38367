#pragma once

#include "platform/Export.h"

#include <QObject>

#include <memory>

class IKJSLocalHandler;
class IMAVJSCore;

// Loads the JavaScript core and gives the program access to it. Created and owned by the application object.
// To handle the core's requests itself or to register more native objects, a program can return a subclass
// from KCoreApplication::GetJsApiClient().
class CORVANE_EXPORT KCoreJsApiClient : public QObject
{
    Q_OBJECT

public:
    explicit KCoreJsApiClient(QObject* parent = nullptr);
    ~KCoreJsApiClient() override;

    // Loads the core and registers the native objects that pages find by name. If the core isn't available,
    // the next call tries again.
    void InitMavJsCore();
    // Returns the core, or null before InitMavJsCore() has loaded it.
    IMAVJSCore* GetMavJsCore() const;
    // Returns the object that handles the core's requests to the program. The client keeps its ownership.
    virtual IKJSLocalHandler* GetLocalHandler();

protected:
    // Called once when the core has been loaded.
    virtual void InitJsapiRoot();

private:
    struct Private;
    std::unique_ptr<Private> d;
};
