#pragma once

#include "ui/popups/NuvoWidgetContainerWindow.h"

// A short message that appears over a widget and fades away after a while. It can have a button or a link.
// Without one, the mouse reaches what is behind it.
class CORVANE_EXPORT NuvoToastWidget : public NuvoWidgetContainerWindow
{
    Q_OBJECT
    Q_PROPERTY(QString text READ text WRITE setText)
    Q_PROPERTY(QString operationButtonText READ operationButtonText WRITE setOperationButtonText)
    Q_PROPERTY(QString themeClass READ themeClassName WRITE setThemeClassName)
    Q_PROPERTY(int spacing READ spacing WRITE setSpacing)
    Q_PROPERTY(int showUpDuration READ showUpDuration WRITE setShowUpDuration)
    Q_PROPERTY(int showStayDuration READ showStayDuration WRITE setShowStayDuration)
    Q_PROPERTY(int showStayDurationWithCloseBtn READ showStayDurationWithCloseBtn WRITE
                   setShowStayDurationWithCloseBtn)
    Q_PROPERTY(bool autoHide READ isAutoHide WRITE setAutoHide)
    Q_PROPERTY(bool iconVisible READ isIconVisible WRITE setIconVisible)
    Q_PROPERTY(bool operationButtonVisible READ isOperationButtonVisible WRITE setOperationButtonVisible)
    Q_PROPERTY(bool hoverStayModeEnabled READ isHoverStayModeEnabled WRITE setHoverStayModeEnabled)
    Q_PROPERTY(QIcon icon READ icon WRITE setIcon)
    Q_PROPERTY(QSize iconSize READ iconSize WRITE setIconSize)
    Q_PROPERTY(MessageType messageType READ messageType WRITE setMessageType)
    Q_PROPERTY(OpButtonType operationButtonType READ operationButtonType WRITE setOperationButtonType)
    Q_PROPERTY(FadeType fadeType READ fadeType WRITE setFadeType)
    Q_PROPERTY(QPoint fadeMoveOffset READ fadeMoveOffset WRITE setFadeMoveOffset)

public:
    enum MessageType {
        MessageType_None,
        MessageType_Info,
        MessageType_Error,
        MessageType_Warning,
        MessageType_Success,
        MessageType_Loading
    };
    Q_ENUM(MessageType)
    enum OpButtonType { OpButtonType_PushButton, OpButtonType_Link };
    Q_ENUM(OpButtonType)
    enum IconType {
        IconType_None,
        IconType_Information,
        IconType_Warning,
        IconType_Error,
        IconType_Question,
        IconType_Success,
        IconType_Waiting
    };
    // The animation. With FadeType_CubicMove, the toast also slides.
    enum FadeType { FadeType_Linear, FadeType_CubicMove };
    Q_ENUM(FadeType)

    explicit NuvoToastWidget(QWidget* parent = nullptr, Qt::WindowFlags flags = Qt::Tool,
                             QStyle* style = nullptr);
    ~NuvoToastWidget() override;

    // Shows a toast that deletes itself. Durations are in milliseconds, -1 stands for the default. With
    // closesWithParent, the toast closes when the parent is hidden.
    static void showLiteToast(QWidget* parent, const QString& text, MessageType type = MessageType_None,
                              bool autoHide = true, bool closesWithParent = false, int showUpDuration = -1,
                              int showStayDuration = -1, int showOffDuration = -1,
                              Qt::Alignment alignment = Qt::AlignCenter);
    // Shows a toast that deletes itself. `duration` is the time in milliseconds for which it stays and fades
    // away. A toast without autoHide gets a close button. Returns false if there is neither `text` nor
    // `icon`.
    static bool showTip(QWidget* parent, const QString& text, const QIcon& icon = QIcon(), int duration = -1,
                        Qt::WindowFlags flags = Qt::Tool, bool autoHide = true, int iconSize = -1,
                        Qt::Alignment alignment = Qt::AlignCenter, QStyle* style = nullptr,
                        bool closesWithParent = false);

    using QWidget::show;
    // Shows the toast at `anchor`, or at the preset anchor if that is null. Qt::AlignLeft and Qt::AlignTop
    // place it at the anchor's left or top edge. Qt::AlignRight and Qt::AlignBottom place it beyond the right
    // or bottom edge: use setAnchorOffset() to move it back.
    void show(QWidget* anchor, Qt::Alignment alignment = Qt::AlignCenter);
    void presetShowAnchor(QWidget* anchor, Qt::Alignment alignment = Qt::AlignCenter);

    QString text() const;
    void setText(const QString& text);
    QIcon icon() const;
    void setIcon(const QIcon& icon);
    QSize iconSize() const;
    void setIconSize(const QSize& size);
    // Sets one of the skin's icons.
    void setIconType(IconType type);
    bool isIconVisible() const;
    void setIconVisible(bool visible);
    // Returns the distance between icon and text.
    int spacing() const;
    void setSpacing(int spacing);
    void setThemeClassName(const QString& themeClass);
    // Sets the margins, which then have priority over the theme's.
    void setContentsMargins(const QMargins& margins);
    void setContentsMargins(int left, int top, int right, int bottom);
    void updateIconMargins();
    void updateIconSize();
    void updateSpacing();

    // Returns the type, which determines icon and colours.
    MessageType messageType() const;
    void setMessageType(MessageType type);
    QString operationButtonText() const;
    void setOperationButtonText(const QString& text);
    bool isOperationButtonVisible() const;
    void setOperationButtonVisible(bool visible);
    OpButtonType operationButtonType() const;
    void setOperationButtonType(OpButtonType type);

    bool isAutoHide() const;
    void setAutoHide(bool hide);
    bool needAutoCloseOnAnchorHide() const;
    void setAutoVisible(bool closeOnAnchorHide);
    bool isFlowAnchorWidget() const;
    void setFlowAnchorWidget(bool follow);
    // Returns whether the toast stays while the mouse is over it.
    bool isHoverStayModeEnabled() const;
    void setHoverStayModeEnabled(bool enabled);

    int showUpDuration() const;
    void setShowUpDuration(int duration);
    int showOffDuration() const;
    void setShowOffDuration(int duration);
    int showStayDuration(bool withCloseBtn = false) const;
    void setShowStayDuration(int duration);
    int showStayDurationWithCloseBtn() const;
    void setShowStayDurationWithCloseBtn(int duration);
    FadeType fadeType() const;
    void setFadeType(FadeType type);
    QPoint fadeMoveOffset() const;
    void setFadeMoveOffset(const QPoint& offset);

Q_SIGNALS:
    void operationButtonClicked();

protected:
    virtual int getOpButtonLeftMargin() const;
    virtual void moveWithAnchor();
    void assignShowUpAnimation();

    QString specificThemeProperty(const QString& name) const override;
    QBoxLayout* createMainLayout(QWidget* parent) override;
    void prepareContentAnchor() override;
    QColor getThemeBackgroundColor(const QString& themeClass) const override;
    QColor getThemeBorderColor(const QString& themeClass) const override;
    bool isOpacityInnerManaging() const override;
    QMargins shadowMarginsHint() const override;
    QPoint buttonGroupPositionHint() const override;
    void ensureDefaultContent() override;
    void updateButtonGroup() override;

    bool event(QEvent* event) override;
    bool eventFilter(QObject* watched, QEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void showEvent(QShowEvent* event) override;
    void hideEvent(QHideEvent* event) override;
    bool focusNextPrevChild(bool next) override;

protected Q_SLOTS:
    void onDelayHide();
    void onDelayClose();
    void onThemeMarginsChanged(const QMargins& margins) override;
    void onThemePropertiesRefresh() override;
    void onCloseButtonVisibleChanged() override;

private:
    QString componentThemeClass(const QString& prefix) const;
    void ensureOperationButton();
    void updateOperationButton();
    void updateMainLayoutContentsMargins();
    void updateMousePassage();
    void applyMargins();
    int stayDuration() const;
    void restartStay();
    void fade(double opacity, int duration);
    void slide(const QPoint& end, int duration);
    void startKeyboard();
    QWidget* firstButton() const;

    class WayIn;
    class Private;
    const std::unique_ptr<Private> d;
};
