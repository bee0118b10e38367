#pragma once

#include "ui/controls/NuvoWidgetBase.h"

#include <QIcon>

#include <memory>

// Shows one icon, in a size that follows the screen and the user's font.
class CORVANE_EXPORT NuvoIconWidget : public NuvoWidgetBase
{
    Q_OBJECT
    Q_PROPERTY(QIcon icon READ icon WRITE setIcon)
    Q_PROPERTY(QSize iconSize READ iconSize WRITE setIconSize)
    Q_PROPERTY(bool adaptToFontScaling READ adaptToFontScaling WRITE setAdaptToFontScaling)

public:
    explicit NuvoIconWidget(QWidget* parent = nullptr);
    ~NuvoIconWidget() override;

    QIcon icon() const;
    // Doesn't repaint: callers that animate icons do so themselves.
    void setIcon(const QIcon& icon);
    QSize iconSize() const;
    void setIconSize(const QSize& size);
    double painterOpacity() const;
    void setPainterOpacity(double opacity);
    bool adaptToFontScaling() const;
    void setAdaptToFontScaling(bool adapt);

    // The mode follows whether the widget is enabled until one is set.
    QIcon::Mode explicitIconMode() const;
    void setExplicitIconMode(QIcon::Mode mode);
    QIcon::Mode actualIconMode() const;

    QSize adaptedIconSize() const;
    QSize sizeHint() const override;

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    void updateLayout();

    class Private;
    const std::unique_ptr<Private> d;
};
