#pragma once

#include "platform/Export.h"

#include <QObject>

#include <memory>

namespace platform {

// A name under which the user's processes tell each other that something has happened. Everyone who listens
// hears of each call, the caller too. Owned by who listens; needs the event loop of its thread.
class CORVANE_EXPORT Broadcast : public QObject
{
    Q_OBJECT
public:
    explicit Broadcast(const QString& name, QObject* parent = nullptr);
    ~Broadcast() override;

    // False when nothing can be sent or heard; the reason went to platform::report.
    bool isOpen() const;
    // False when not even the caller itself can be told.
    bool send();

Q_SIGNALS:
    void received(bool fromSelf);

private:
    void receive();

    struct Private;
    std::unique_ptr<Private> d;
};

} // namespace platform
