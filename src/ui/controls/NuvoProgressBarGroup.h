#pragma once

#include "ui/controls/NuvoProgressGroup.h"

#include <QIcon>

#include <memory>

// A progress bar with a small button, for example to cancel the work.
class CORVANE_EXPORT NuvoProgressBarGroup : public NuvoProgressGroup
{
    Q_OBJECT
    Q_PROPERTY(int spacing READ spacing WRITE setSpacing)
    Q_PROPERTY(QIcon buttonIcon READ buttonIcon)
    Q_PROPERTY(ButtonIconType buttonIconType READ buttonIconType WRITE setButtonIconType)

public:
    enum ButtonIconType { Cancel, Continue, Retry, Suspend, Custom };
    Q_ENUM(ButtonIconType)
    enum SubControlType { ProgressBar, Button };

    explicit NuvoProgressBarGroup(QWidget* parent = nullptr);
    ~NuvoProgressBarGroup() override;

    // Applies the theme class. If the theme has them, the bar gets "Progress_Of_<themeClass>" and the button
    // "Button_Of_<themeClass>".
    bool applyThemeClass(const QString& themeClass, bool reapply = false);
    QString themeClassName() const;

    // Returns the spacing in screen pixels. setSpacing() expects design pixels.
    int spacing() const;
    void setSpacing(int spacing);
    QIcon buttonIcon() const;
    // Sets the program's own icon. If it is null, there is no button.
    void setButtonIcon(const QIcon& icon);
    ButtonIconType buttonIconType() const;
    void setButtonIconType(ButtonIconType type);
    static QString buttonIconName(ButtonIconType type);

    QWidget* subControl(int type) const override;

Q_SIGNALS:
    void buttonClicked();

protected:
    virtual QString defaultComponentThemeClass(SubControlType type) const;
    bool event(QEvent* event) override;

private:
    class Private;
    const std::unique_ptr<Private> d;
};
