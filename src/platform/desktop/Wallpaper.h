#pragma once

#include "platform/Export.h"

#include <QAbstractNativeEventFilter>
#include <QImage>
#include <QObject>

namespace platform {

// Gives access to the desktop's background image, which covers all screens, if the window system lets
// programs read it.
class CORVANE_EXPORT Wallpaper : public QObject, private QAbstractNativeEventFilter
{
    Q_OBJECT

public:
    // Emits its signal when the image changes. GUI thread only.
    explicit Wallpaper(QObject* parent = nullptr);
    ~Wallpaper() override;

    // Returns the image, or null if there is none. If its longer side exceeds longestSide, the image is
    // scaled down to that length. Thread-safe.
    static QImage picture(int longestSide);

Q_SIGNALS:
    void changed();

private:
    bool nativeEventFilter(const QByteArray& eventType, void* message, long* result) override;

    const quint32 m_property;
};

} // namespace platform
