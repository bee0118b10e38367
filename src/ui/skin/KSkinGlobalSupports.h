#pragma once

#include "platform/Export.h"

#include <QObject>

#include <memory>

// Notifies the user's other programs of global changes, and is notified of theirs. The programs read the new
// values where they are stored. Owned by the skin manager.
class CORVANE_EXPORT KSkinGlobalSupports : public QObject
{
    Q_OBJECT

public:
    static constexpr int SkinChange = 0; // the only type

    explicit KSkinGlobalSupports(QObject* parent = nullptr);
    ~KSkinGlobalSupports() override;

    // Starts listening for changes of that type. Returns false if the type is unknown or already added.
    bool add(int type);
    bool remove(int type);
    bool contains(int type) const;
    // Notifies all programs that listen for the type, including this one.
    bool activate(int type);

Q_SIGNALS:
    void eventSignal(int type, bool fromSelf);

private:
    void onEventActived(int type, bool fromSelf);

    struct Private;
    const std::unique_ptr<Private> d;
};
