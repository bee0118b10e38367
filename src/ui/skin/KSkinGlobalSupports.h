#pragma once

#include "platform/Export.h"

#include <QObject>

#include <memory>

// Tells the user's other programs that something global has changed, and hears of it from them. What exactly
// has changed they read from where it is stored. Owned by the skin manager.
class CORVANE_EXPORT KSkinGlobalSupports : public QObject
{
    Q_OBJECT

public:
    // The one type there is.
    static constexpr int SkinChange = 0;

    explicit KSkinGlobalSupports(QObject* parent = nullptr);
    ~KSkinGlobalSupports() override;

    // Starts to listen. False when the type is unknown or listened to already.
    bool add(int type);
    bool remove(int type);
    bool contains(int type) const;
    // Tells everyone who listens to the type, this process too.
    bool activate(int type);

Q_SIGNALS:
    void eventSignal(int type, bool fromSelf);

private:
    void onEventActived(int type, bool fromSelf);

    struct Private;
    const std::unique_ptr<Private> d;
};
