#pragma once

#include "ui/popups/NuvoWidgetContainerWindow.h"

#include <functional>

class NuvoButton;

// A message in a bar along the top edge of its parent. It can have a button and other widgets, and slides
// away when it is closed.
class CORVANE_EXPORT NuvoContentMsgBar : public NuvoWidgetContainerWindow
{
    Q_OBJECT
    Q_PROPERTY(IconType iconType READ iconType WRITE setIconType)
    Q_PROPERTY(AlignType alignType READ alignType WRITE setAlignType)
    Q_PROPERTY(QString operationButtonText READ defaultButtonText WRITE setDefaultButtonText)
    Q_PROPERTY(bool operationButtonVisible READ operationButtonVisible WRITE setOperationButtonVisible)

public:
    // The icon, which also determines the bar's colours.
    enum IconType { T_Null, T_Infomation, T_Warning, T_Critical, T_Question, T_Success, T_Waiting };
    Q_ENUM(IconType)
    enum AlignType { T_AlignDefault, T_AlignCenter };
    Q_ENUM(AlignType)
    enum ButtonType { T_FilledButton, T_TextButton };

    explicit NuvoContentMsgBar(QWidget* parent);
    ~NuvoContentMsgBar() override;

    // Shows a bar that deletes itself when closed. `callback` is called when the button is clicked. Durations
    // are in milliseconds; with values below 1, the bar doesn't slide. Returns false if `content` is empty.
    static bool showTip(QWidget* parent, IconType icon, const QString& content,
                        const QString& buttonText = QString(), const std::function<void()>& callback = {},
                        ButtonType buttonType = T_FilledButton, AlignType alignType = T_AlignDefault,
                        int showUpDuration = -1, int showOffDuration = -1);

    using QWidget::show;
    void show(QWidget* anchor);
    void presetShowAnchor(QWidget* anchor);
    void refreshGeometry();

    QString content() const;
    void setContent(const QString& text);
    IconType iconType() const;
    void setIconType(IconType type);
    AlignType alignType() const;
    void setAlignType(AlignType type);
    // Sets the margins, which then have priority over the theme's.
    void setContentsMargins(const QMargins& margins);
    void setContentsMargins(int left, int top, int right, int bottom);
    int showUpAnimationDuration() const;
    void setShowUpAnimationDuration(int duration);
    int showOffAnimationDuration() const;
    void setShowOffAnimationDuration(int duration);

    QString defaultButtonText() const;
    void setDefaultButtonText(const QString& text);
    bool addDefaultButton(const QString& text, ButtonType type = T_FilledButton);
    ButtonType dafaultButtonType() const;
    void setDefaultButtonType(ButtonType type);
    NuvoButton* defaultButton() const;
    bool removeDefaultButton();
    bool operationButtonVisible() const;
    void setOperationButtonVisible(bool visible);

    // Adds a widget beside the message.
    bool injectCustomWidget(QWidget* widget);
    // Removes the widget without hiding or deleting it.
    bool extractCustomWidget(QWidget* widget);
    bool replaceCustomWidget(QWidget* old, QWidget* widget);
    bool hasCustomWidget(QWidget* widget) const;

Q_SIGNALS:
    void defaultBtnClicked();

protected:
    virtual QString defaultButtonThemeClass() const;
    virtual QString defaultContentThemeClass() const;
    void alignWithAnchor();
    void assignShowAnimation();
    void resetLayoutStretch();

    void init() override;
    QString specificThemeProperty(const QString& name) const override;
    QBoxLayout* createMainLayout(QWidget* parent) override;
    void prepareContentAnchor() override;
    void tryAdjustSelfSize() override;
    void draw(const KStyleOptionLiteWidget* option, QPainter* painter) const override;
    QColor getThemeBackgroundColor(const QString& themeClass) const override;
    QPoint buttonGroupPositionHint() const override;
    void ensureDefaultContent() override;

    bool eventFilter(QObject* watched, QEvent* event) override;
    void showEvent(QShowEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

protected Q_SLOTS:
    void onThemeMarginsChanged(const QMargins& margins) override;
    void onThemePropertiesRefresh() override;
    void onBtnClose() override;
    void onMoveAnimEnd();

private:
    void updateDefaultContent();
    void updateMainLayoutContentsMargins();
    void ensureDefaultButton();
    void restyleDefaultButton();
    void updateButtonFont();

    class Private;
    const std::unique_ptr<Private> d;
};
