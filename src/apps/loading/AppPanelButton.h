#pragma once

#include <QPushButton>

// The one button of a panel, in the colours of the panel's theme class: "button-background", "-hover-" and
// "-click-background", "button-text" and "button-radius".
class AppPanelButton : public QPushButton
{
    Q_OBJECT

public:
    AppPanelButton(const QString& themeClass, QWidget* parent);
    ~AppPanelButton() override;

    void setThemeClass(const QString& themeClass);
    // As wide as its text wants it.
    void fitText();

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QColor ground() const;

    QString m_themeClass;
};
