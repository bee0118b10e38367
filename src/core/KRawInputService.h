#pragma once

#include "platform/Export.h"

#include <QObject>

#include <memory>

namespace corvane {

// An app that saves its work when the user is busy elsewhere. The numbers are the host's.
struct KSavingApp
{
    using AppType = int;
};

// Tells of key events anywhere on the desktop, for apps that ask. The keyboard is listened to only while one
// does, and nothing is kept of the keys. There is one in a process; it belongs to the thread that asked for
// it first, which hears the signal. Apps may come and go on any thread.
class CORVANE_EXPORT KRawInputService : public QObject
{
    Q_OBJECT

public:
    enum Rule : uint {
        EveryPress = 4,
        F5 = 8, // pressed or released
    };

    static KRawInputService& instance();

    void addSavingApp(uint rules, KSavingApp::AppType type);
    // All entries of that type.
    void removeSavingApp(KSavingApp::AppType type);

Q_SIGNALS:
    // Once for each entry whose rules fit.
    void keyEvent(int appType);

private:
    KRawInputService();
    ~KRawInputService() override;

    void updateWatch();

    struct Private;
    const std::unique_ptr<Private> d;
};

} // namespace corvane
