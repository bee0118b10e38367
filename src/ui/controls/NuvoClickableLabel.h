#pragma once

#include "ui/controls/NuvoLabel.h"

// A label that acts like a link: it answers the mouse and the keyboard and colours its text accordingly, as
// its theme class says or as set here. Each attribute of its font can be on always or under the mouse only.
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
    // As the text looks now.
    bool hasUnderline() const;
    bool isBold() const;
    bool isItalic() const;
    bool isStrikeOut() const;

    // These win over the theme's.
    QColor normalColor() const;
    void setNormalColor(const QColor& color);
    QColor hoverColor() const;
    void setHoverColor(const QColor& color);
    QColor activeColor() const;
    void setActiveColor(const QColor& color);
    QColor disableColor() const;
    void setDisableColor(const QColor& color);

    // Whether the text answers the mouse; clicks count in any case.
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
    // The label has left its pressed look; only after a click of the mouse.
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
