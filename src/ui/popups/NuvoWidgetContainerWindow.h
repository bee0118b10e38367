#pragma once

#include "ui/controls/NuvoWidgetBase.h"
#include "ui/draw/VuviZiDelayInit.h"
#include "ui/draw/style/INuvoStyleOptionDrawer.h"
#include "ui/skin/ThemedWidget.h"

#include <QIcon>

#include <memory>

class KStyleOptionLiteWidget;
class NuvoCloseButton;
class NuvoContentLabel;
class QBoxLayout;

namespace KDrawHelper {
struct KDrawBackGroundExArgs;
}

// The base of what floats above a window: popups, toasts and message bars. It paints a panel with a shadow
// around it, both inside its own rectangle, and shows one content in it: the caller's widget, or an icon and
// a text. Buttons lie in the panel's upper right corner. It also works as a child widget.
class CORVANE_EXPORT NuvoWidgetContainerWindow : public VuviZiDelayInit<ThemedWidget<NuvoWidgetBase>>,
                                                 public INuvoStyleOptionDrawer
{
    Q_OBJECT
    Q_INTERFACES(INuvoStyleOptionDrawer)
    Q_PROPERTY(QString themeClass READ themeClassName WRITE applyThemeClass)
    Q_PROPERTY(QIcon icon READ defaultIcon WRITE setDefaultIcon)
    Q_PROPERTY(QSize iconSize READ defaultIconSize WRITE setDefaultIconSize)
    Q_PROPERTY(bool wordWrap READ wordWrap WRITE setWordWrap)
    Q_PROPERTY(QString text READ defaultText WRITE setDefaultText)
    Q_PROPERTY(int spacing READ spacing WRITE setSpacing)
    Q_PROPERTY(int iconTextSpacing READ iconTextSpacing WRITE setIconTextSpacing)
    Q_PROPERTY(bool contentShrinkable READ defaultContentShrinkable WRITE setDefaultContentShrinkable)
    Q_PROPERTY(bool closeButtonVisible READ defaultCloseBtnVisible WRITE setDefaultCloseBtnVisible)
    Q_PROPERTY(double windowOpacity READ windowOpacity WRITE setWindowOpacity)
    Q_PROPERTY(QPoint anchorOffset READ anchorOffset WRITE setAnchorOffset)
    Q_PROPERTY(double painterOpacity READ painterOpacity WRITE setPainterOpacity)

public:
    ~NuvoWidgetContainerWindow() override;

    // Hides the content before and keeps it as a child.
    void setContentWidget(QWidget* widget);
    QWidget* contentWidget() const;

    // The icon and the text that are shown without a widget of the caller's.
    virtual QString defaultText() const;
    virtual void setDefaultText(const QString& text);
    QIcon defaultIcon() const;
    void setDefaultIcon(const QIcon& icon);
    QSize defaultIconSize() const;
    void setDefaultIconSize(const QSize& size);
    // The text wraps in this width.
    int defaultTextAreaWidth() const;
    void setDefaultTextAreaWidth(int width);
    int iconTextSpacing() const;
    void setIconTextSpacing(int spacing);
    bool wordWrap() const;
    void setWordWrap(bool wrap);
    bool defaultContentShrinkable() const;
    void setDefaultContentShrinkable(bool shrinkable);

    bool defaultCloseBtnVisible() const;
    void setDefaultCloseBtnVisible(bool visible);

    int spacing() const;
    void setSpacing(int spacing);
    int borderRadius() const;
    void setBorderRadius(int radius);
    // A negative one leaves it to the theme, 0 removes the shadow.
    int shadowThickness() const;
    void setShadowThickness(int thickness);
    bool hasShadow() const;

    // How far the place beside the anchor is moved.
    QPoint anchorOffset() const;
    void setAnchorOffset(const QPoint& offset);
    bool isAnchorEnabled() const;
    bool isAnchorVisible() const;
    // The window that this one stays above: that of the widget.
    QWidget* immutableRelatedWindow() const;
    void setImmutableRelatedWindow(QWidget* widget);

    // A child widget fades by what it paints, a window as a whole. opacityProperty names the property that
    // does it.
    double windowOpacity() const;
    void setWindowOpacity(double opacity);
    double painterOpacity() const;
    void setPainterOpacity(double opacity);
    QString opacityProperty() const;

    void styledDraw(const QStyleOption* option, QPainter* painter) const override;

Q_SIGNALS:
    void aboutToShow();
    void aboutToHide();
    void firstShown();
    void defaultCloseBtnClicked();
    void defaultContentSizeChanged();
    // The last moment to set a content widget before the first show.
    void contentWidgetToBeDisplay();

protected:
    NuvoWidgetContainerWindow(QWidget* parent, Qt::WindowFlags flags, QStyle* style = nullptr);

    // The subclass's own name of a property: of "background", "border" and other colours and hints, and of
    // the empty name, which stands for what it puts before them.
    virtual QString specificThemeProperty(const QString& name) const = 0;
    // Makes the layout and installs it.
    virtual QBoxLayout* createMainLayout(QWidget* parent) = 0;

    void init() override;
    // Puts the window at its anchor before it shows.
    virtual void prepareContentAnchor();
    virtual void tryAdjustSelfSize();
    virtual void doAnchorOffsetChange();
    virtual QWidget* relatedWindowWidget(const QObject* object) const;
    virtual QRect relatedWindowRect(const QObject* object, bool withFrame) const;
    virtual bool isTypeEqualWithRelatedWindow(const QObject* object) const;
    virtual bool isReadyShowWithAnchor() const;
    // True while a subclass animates the opacity: the one that was set before stays remembered.
    virtual bool isOpacityInnerManaging() const;

    virtual void initStyleOption(KStyleOptionLiteWidget& option) const;
    virtual void draw(const KStyleOptionLiteWidget* option, QPainter* painter) const;
    virtual void drawBackground(QPainter* painter, const KStyleOptionLiteWidget* option,
                                const QRect& rect) const;
    virtual void prepareDrawBackGroundArgs(const KStyleOptionLiteWidget* option,
                                           KDrawHelper::KDrawBackGroundExArgs& args) const;
    virtual QColor getThemeBackgroundColor(const QString& themeClass) const;
    virtual QColor getThemeBorderColor(const QString& themeClass) const;
    virtual int borderWrapType() const;
    // What the window shows, without its shadow. It is cut to that where shadows can't be.
    virtual QRegion outline() const;

    // The room round the panel.
    virtual QMargins shadowMarginsHint() const;
    virtual QRect contentRectHint() const;
    // In design pixels; negative sizes mean no limit.
    virtual int buttonGroupSpacingHint() const;
    virtual QSize buttonGroupMinimumSizeHint() const;
    virtual QSize buttonGroupMaximumSizeHint() const;
    // As it is where lines run from left to right.
    virtual QPoint buttonGroupPositionHint() const;
    QPoint buttonGroupPositionInside(const QMargins& contentsMargins) const;

    // The content's place in the main layout.
    virtual int contentIndexHint() const;
    // May make a content of its own instead of the icon and the text.
    virtual void ensureDefaultContent();
    virtual void updateButtonGroup();
    // Lets the main layout end that far from the buttons. True when that changes it.
    bool keepClearOfButtons(int distance);
    void ensureMainLayout();
    void ensureContentWidget();
    void ensureButtonGroup();
    void ensureCloseButton();
    void rebuildMainLayout();
    void adjustDefaultContentSize();
    // Screen readers call the window by its text, unless its owner has named it.
    void updateAccessibleName(const QString& text);

    QBoxLayout* mainLayout() const;
    NuvoContentLabel* defaultContent() const;
    NuvoCloseButton* closeButton() const;
    QWidget* buttonGroup() const;
    QWidget* anchor() const;
    void setAnchor(QWidget* anchor);
    // Hears of the anchor's events from now on, and no longer of the last one's.
    void showAtAnchor(QWidget* anchor);
    // What the window is placed at: its anchor, or else its related window or its parent.
    QWidget* placementReference() const;
    bool wasShown() const;
    // The opacity that setWindowOpacity was asked for last.
    double requestedOpacity() const;

    // A content widget or an anchor whose class the theme knows dresses the window in its own colours.
    QColor getThemeSurfaceColor(const QString& property, const QColor& fallback) const;
    int getThemeSurfaceHint(const QString& property, int fallback) const;
    void preparePainterOpacity(QPainter* painter) const;
    void cutToOutline();
    bool isCutToOutline() const;
    void fillBehindOutline(QPainter* painter, const KStyleOptionLiteWidget* option) const;

    bool eventFilter(QObject* watched, QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void showEvent(QShowEvent* event) override;
    void hideEvent(QHideEvent* event) override;

protected Q_SLOTS:
    virtual void onThemeMarginsChanged(const QMargins& margins);
    void onThemeContentsMarginsChanged(const QMargins& margins) override { onThemeMarginsChanged(margins); }
    void onThemePropertiesRefresh() override;
    virtual void onBtnClose();
    virtual void onCloseButtonVisibleChanged();
    void onUpdateLayout();

private:
    void drawShadow(QPainter* painter, const KStyleOptionLiteWidget* option, const QRect& panel) const;

    class Private;
    const std::unique_ptr<Private> d;
};
