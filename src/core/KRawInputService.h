#pragma once

#include "platform/Export.h"

#include <QObject>

#include <memory>

namespace corvane {

// An app that saves its work while the user is busy elsewhere. The host defines the values of AppType.
struct KSavingApp
{
    using AppType = int;
};

// Reports key events anywhere on the desktop to apps that need them. Listens to the keyboard only while there
// are such apps, and stores no keys. Belongs to the thread that first calls instance(), which gets the
// signal. Adding and removing apps is thread-safe.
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
    // Removes all entries of that type.
    void removeSavingApp(KSavingApp::AppType type);

Q_SIGNALS:
    // Emitted once for each entry with a matching rule.
    void keyEvent(int appType);

private:
    KRawInputService();
    ~KRawInputService() override;

    void updateWatch();

    struct Private;
    const std::unique_ptr<Private> d;
};

} // namespace corvane
