#pragma once

#include "ui/windows/KFrameWidget.h"

#include <memory>

class NuvoBoxShadow;

// A window that shows a box shadow around another one, its host, and follows the host by itself. When it is
// told so, the user can resize the host by it. Whoever owns the host creates it.
class CORVANE_EXPORT NuvoOuterShadow : public KFrameWidget
{
    Q_OBJECT

public:
    NuvoOuterShadow(QWidget* parent, QWidget* host);
    ~NuvoOuterShadow() override;

    // Takes the shadow over; without one it makes its own.
    void setShadow(NuvoBoxShadow* shadow);
    // Follows the host, which mostly happens by itself.
    void resetGeometry();
    // The host, that is.
    bool isMaximized() const;
    bool resizeEnabled() const;
    void setResizeEnabled(bool enabled);

    void setVisible(bool visible) override;

protected:
    // What stays free for a host in that rectangle.
    virtual QRegion getClientRegion(const QRect& host) const;

    bool event(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private Q_SLOTS:
    void onDelayInit();

private:
    QRect hostArea() const;
    void resetShape();

    struct Private;
    const std::unique_ptr<Private> d;
};
