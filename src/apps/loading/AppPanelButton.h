#pragma once

#include <QPushButton>

// The button of an AppPanel. The panel's theme class defines its colours: "button-background",
// "button-hover-background", "button-click-background", "button-text" and "button-radius".
class AppPanelButton : public QPushButton
{
    Q_OBJECT

public:
    AppPanelButton(const QString& themeClass, QWidget* parent);
    ~AppPanelButton() override;

    void setThemeClass(const QString& themeClass);
    // Sets the width to that of the text.
    void fitText();

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QColor ground() const;

    QString m_themeClass;
};
