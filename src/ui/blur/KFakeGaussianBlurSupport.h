#pragma once

#include "ui/blur/GaussianBlur.h"

#include <QPointer>

// The frosted glass of one widget. KFakeGaussianBlurSupportStaticPrivate has a list of these objects and
// repaints their widgets.
class KFakeGaussianBlurSupport : public IKFakeGaussianBlurSupport
{
public:
    explicit KFakeGaussianBlurSupport(QWidget* widget);
    ~KFakeGaussianBlurSupport() override;

    void release() override;
    bool drawBackground(QPainter* painter, const QRect& rect, bool force) override;
    void setDelegate(IKFakeGaussianBlurDelegate* delegate) override;
    bool isEnabled() override;

    QWidget* widget() const { return m_widget; }
    // Repaints the part of the widget that is inside `screen`, a rectangle in screen coordinates. `switched`
    // is set if the effect has been turned on or off.
    void updateWidget(const QRect& screen, bool switched);

private:
    QPoint mapToGlobal(QPoint point) const;
    QPoint mapFromGlobal(QPoint point) const;
    bool draw(QPainter* painter, const QImage& image, const QRectF& target, const QRectF& source) const;

    const QPointer<QWidget> m_widget;
    IKFakeGaussianBlurDelegate* m_delegate = nullptr;
};
