#pragma once

#include "ui/controls/NuvoLabel.h"

// A label that works like a link, for the mouse and the keyboard. Its colours are those of its theme class
// unless the program sets others. Underline, bold, italic and strike-out can be on always or only while the
// mouse is over the label.
class CORVANE_EXPORT NuvoClickableLabel : public NuvoLabel
{
    Q_OBJECT
    Q_PROPERTY(bool stateActive READ isStateActive WRITE setStateActive)
    Q_PROPERTY(bool hoverCursorMode READ isHoverCursorMode WRITE setHoverCursorMode)
    Q_PROPERTY(bool leftButtonClickOnly READ isLeftButtonClickOnly WRITE setLeftButtonClickOnly)
    Q_PROPERTY(StyleMode underlineMode READ underlineMode WRITE setUnderlineMode)
    Q_PROPERTY(QColor normalColor READ normalColor WRITE setNormalColor)
    Q_PROPERTY(QColor hoverColor READ hoverColor WRITE setHoverColor)
    Q_PROPERTY(QColor activeColor READ activeColor WRITE setActiveColor)
    Q_PROPERTY(QColor disableColor READ disableColor WRITE setDisableColor)

public:
    enum StyleMode { StyleOff, StyleOnAlways, StyleOnWhenHover };
    Q_ENUM(StyleMode)

    explicit NuvoClickableLabel(QWidget* parent = nullptr);
    ~NuvoClickableLabel() override;

    StyleMode underlineMode() const;
    void setUnderlineMode(StyleMode mode);
    StyleMode boldMode() const;
    void setBoldMode(StyleMode mode);
    StyleMode italicMode() const;
    void setItalicMode(StyleMode mode);
    StyleMode strikeOutMode() const;
    void setStrikeOutMode(StyleMode mode);
    // Returns whether the text is underlined at the moment.
    bool hasUnderline() const;
    bool isBold() const;
    bool isItalic() const;
    bool isStrikeOut() const;

    // Returns the colour that was set. It has priority over the theme's.
    QColor normalColor() const;
    void setNormalColor(const QColor& color);
    QColor hoverColor() const;
    void setHoverColor(const QColor& color);
    QColor activeColor() const;
    void setActiveColor(const QColor& color);
    QColor disableColor() const;
    void setDisableColor(const QColor& color);

    // Returns whether the text changes its look under the mouse. Clicks work in any case.
    bool isStateActive() const;
    void setStateActive(bool active);
    bool isHoverCursorMode() const;
    void setHoverCursorMode(bool pointingHand);
    bool isLeftButtonClickOnly() const;
    void setLeftButtonClickOnly(bool leftOnly);
    bool isMouseDown() const;
    bool isMouseHovering() const;

Q_SIGNALS:
    void labelPressed();
    void labelClicked();
    // Emitted after a mouse click, when the label no longer looks pressed.
    void labelClickFinished();

protected:
    QColor currentTextColor(const QString& themeClass, const QColor& fallback) const override;
    QColor disabledTextColor(const QString& themeClass, const QColor& fallback) const override;

    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void keyReleaseEvent(QKeyEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;
    void enterEvent(QEvent* event) override;
    void leaveEvent(QEvent* event) override;
    void changeEvent(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

protected Q_SLOTS:
    void onThemePropertiesRefresh() override;
    void onFontScalingFactorChanged() override;

private:
    class Private;
    const std::unique_ptr<Private> d;
};
