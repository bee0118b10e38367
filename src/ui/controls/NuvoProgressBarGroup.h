#pragma once

#include "ui/controls/NuvoProgressGroup.h"

#include <QIcon>

#include <memory>

// A progress bar and a small button whose icon says what a click does to the work.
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

    // The parts get the classes "Progress_Of_" and "Button_Of_" this one, where the theme knows them.
    bool applyThemeClass(const QString& themeClass, bool reapply = false);
    QString themeClassName() const;

    // Set in design pixels, read in those of the screen.
    int spacing() const;
    void setSpacing(int spacing);
    QIcon buttonIcon() const;
    // An icon of the program's own. There is no button without one.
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
