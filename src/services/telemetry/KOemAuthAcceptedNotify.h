#pragma once

#include <QObject>

#include <functional>
#include <memory>

// Tells when the user agrees to the suite's privacy protocol, in whichever program, and then stops watching.
// Lives on the GUI thread; owned by who wants to know.
class KOemAuthAcceptedNotify : public QObject
{
    Q_OBJECT
public:
    explicit KOemAuthAcceptedNotify(std::function<void(bool isAccepted)> callback);
    ~KOemAuthAcceptedNotify() override;

Q_SIGNALS:
    // Something has changed where the answer is kept.
    void changed();

private Q_SLOTS:
    void onChanged();

private:
    struct Private;
    std::unique_ptr<Private> d;
};
