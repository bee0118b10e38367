#pragma once

#include "ui/windows/KFrameWidget.h"

#include <memory>

class NuvoBoxShadow;

// A window that shows a box shadow around another window, its host, and follows it. If enabled, the user can
// resize the host by the shadow. Owned by its parent.
class CORVANE_EXPORT NuvoOuterShadow : public KFrameWidget
{
    Q_OBJECT

public:
    NuvoOuterShadow(QWidget* parent, QWidget* host);
    ~NuvoOuterShadow() override;

    // Takes ownership of `shadow`. Without one, a default shadow is created.
    void setShadow(NuvoBoxShadow* shadow);
    // Moves the shadow to its host. Usually called automatically.
    void resetGeometry();
    // Returns whether the host is maximised.
    bool isMaximized() const;
    bool resizeEnabled() const;
    void setResizeEnabled(bool enabled);

    void setVisible(bool visible) override;

protected:
    // Returns the region that the shadow leaves free for its host. `host` is the host's rectangle.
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
