#pragma once

#include "ui/controls/NuvoWidgetBase.h"

#include <QIcon>

#include <memory>

// Shows an icon, whose size follows the screen's scale and the user's font size.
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
    // Sets the icon without repainting. Call update() afterwards.
    void setIcon(const QIcon& icon);
    QSize iconSize() const;
    void setIconSize(const QSize& size);
    double painterOpacity() const;
    void setPainterOpacity(double opacity);
    bool adaptToFontScaling() const;
    void setAdaptToFontScaling(bool adapt);

    // Returns the icon mode that was set. Without one, the mode depends on whether the widget is enabled.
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
