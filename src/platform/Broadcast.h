#pragma once

#include "platform/Export.h"

#include <QObject>

#include <memory>

namespace platform {

// Notifies the user's processes that something has happened. Every object with the same name receives each
// call, including those in the process that sends it. Owned by the caller. The thread needs an event loop.
class CORVANE_EXPORT Broadcast : public QObject
{
    Q_OBJECT
public:
    explicit Broadcast(const QString& name, QObject* parent = nullptr);
    ~Broadcast() override;

    // Returns whether calls can be sent and received. If not, the reason was passed to platform::report.
    bool isOpen() const;
    // Notifies all objects with this name. Returns false if not even this process can be notified.
    bool send();

Q_SIGNALS:
    void received(bool fromSelf);

private:
    void receive();

    struct Private;
    std::unique_ptr<Private> d;
};

} // namespace platform
