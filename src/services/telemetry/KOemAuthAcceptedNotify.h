#pragma once

#include <QObject>

#include <functional>
#include <memory>

// Calls a function when the user agrees to the suite's privacy protocol, in any program, and then stops
// watching. Owned by its creator. GUI thread only.
class KOemAuthAcceptedNotify : public QObject
{
    Q_OBJECT
public:
    explicit KOemAuthAcceptedNotify(std::function<void(bool isAccepted)> callback);
    ~KOemAuthAcceptedNotify() override;

Q_SIGNALS:
    // Called when the settings group with the user's answer has changed.
    void changed();

private Q_SLOTS:
    void onChanged();

private:
    struct Private;
    std::unique_ptr<Private> d;
};
