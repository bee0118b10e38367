#pragma once

#include "platform/Export.h"

#include <QAbstractNativeEventFilter>
#include <QImage>
#include <QObject>

namespace platform {

// The picture behind all windows and over all screens, as far as the window system shows it to programs.
class CORVANE_EXPORT Wallpaper : public QObject, private QAbstractNativeEventFilter
{
    Q_OBJECT

public:
    // Tells of changes while it lives. Belongs to the GUI thread.
    explicit Wallpaper(QObject* parent = nullptr);
    ~Wallpaper() override;

    // Reduced to that length of the longer side, where it is longer; null where there is none to be had. For
    // any thread.
    static QImage picture(int longestSide);

Q_SIGNALS:
    void changed();

private:
    bool nativeEventFilter(const QByteArray& eventType, void* message, long* result) override;

    const quint32 m_property;
};

} // namespace platform
