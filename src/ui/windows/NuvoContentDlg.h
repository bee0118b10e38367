#pragma once

#include "ui/windows/NuvoContentDlgProps.h"
#include "ui/windows/NuvoDialog.h"

class NuvoButton;
class NuvoContentDlgButton;
class NuvoLabel;
class QBoxLayout;
class QFrame;
class QVBoxLayout;

// The dialog for messages and questions: a title with an icon, a text that scrolls if it is long, a check box
// and up to three buttons. It can contain the caller's own widgets. exec() returns the result of the pressed
// button, which by default is 1 for OK, 0 for Cancel and 2 for closing the dialog. The dialog is modal also
// with show(), unless setModal(false) is called before.
class CORVANE_EXPORT NuvoContentDlg : public NuvoDialog
{
    Q_OBJECT
    Q_PROPERTY(QString themeClass READ getThemeClassName WRITE setThemeClassName)
    Q_PROPERTY(QString mainTitleText READ mainTitleText WRITE setMainTitleText)
    Q_PROPERTY(QString title READ title WRITE setTitle)
    Q_PROPERTY(QString content READ getContent WRITE setContent)
    Q_PROPERTY(QString checkbox READ checkBoxText WRITE setCheckBoxText)
    Q_PROPERTY(bool mainTitleIconVisible READ isMainTitleIconVisible WRITE setMainTitleIconVisible)
    Q_PROPERTY(bool mainTitleTextVisible READ isMainTitleTextVisible WRITE setMainTitleTextVisible)
    Q_PROPERTY(bool titleTextVisible READ isTitleVisible WRITE setTitleVisible)
    Q_PROPERTY(bool titleIconVisible READ isTitleIconVisible WRITE setTitleIconVisible)
    Q_PROPERTY(bool closeBtnVisible READ isCloseBtnVisible WRITE setCloseBtnVisible)
    Q_PROPERTY(bool contentVisible READ isContentVisible WRITE setContentVisible)
    Q_PROPERTY(bool checkBoxVisible READ isCheckBoxVisible WRITE setCheckBoxVisible)
    Q_PROPERTY(bool titleSelectable READ isTitleSelectable WRITE setTitleSelectable)
    Q_PROPERTY(bool contentSelectable READ isContentSelectable WRITE setContentSelectable)
    Q_PROPERTY(bool adaptiveContentHeight READ isAdaptiveContentHeight WRITE setAdaptiveContentHeight)
    Q_PROPERTY(bool usingCompactMode READ usingCompactMode WRITE setCompactMode)
    Q_PROPERTY(QSize titleIconSize READ titleIconSize WRITE setTitleIconSize)

public:
    enum IconType {
        NoIcon,
        InformationIcon,
        WarningIcon,
        ErrorIcon,
        QuestionIcon,
        SuccessIcon,
        WaitingIcon,
    };
    enum BtnType { LeftButton, MiddleButton, RightButton };
    enum FrameSizeType { UsualFrame, SmallFrame, MediumFrame, LargeFrame };
    enum CheckBoxPosition { CheckBoxBesideButtons, CheckBoxBelowButtons };

    explicit NuvoContentDlg(QWidget* parent = nullptr, IconType iconType = InformationIcon);
    ~NuvoContentDlg() override;

    QString getThemeClassName() const;
    void setThemeClassName(const QString& themeClass);

    QString title() const;
    QString getTitle() const;
    void setTitle(const QString& text);
    bool isTitleVisible() const;
    void setTitleVisible(bool visible);
    bool isTitleIconVisible() const;
    void setTitleIconVisible(bool visible);
    void setTitleIcon(const QIcon& icon);
    void setTitleIcon(IconType type, bool unused = false);
    QSize titleIconSize() const;
    void setTitleIconSize(const QSize& size);
    void setTitleIconSize(int width, int height);
    void setTitleIconWidth(int width);
    void setTitleIconHeight(int height);
    void setTitleFontBold(bool bold);
    bool isTitleSelectable() const;
    void setTitleSelectable(bool selectable);
    // Returns the text of the main title, which is below the title.
    QString mainTitleText() const;
    void setMainTitleText(const QString& text);
    bool isMainTitleTextVisible() const;
    void setMainTitleTextVisible(bool visible);
    bool isMainTitleIconVisible() const;
    void setMainTitleIconVisible(bool visible);
    void setMainTitleIcon(const QIcon& icon);
    void setMainTitleIcon(IconType type);

    QString getContent() const;
    void setContent(const QString& text);
    bool isContentVisible() const;
    void setContentVisible(bool visible);
    void setContentAlignment(Qt::Alignment alignment);
    bool isContentSelectable() const;
    void setContentSelectable(bool selectable);
    // Sets whether links in the text open in the browser. This creates the dialog's contents, so set your own
    // widgets first.
    void setContentLabelLinkClickable(bool clickable);

    QString checkBoxText() const;
    void setCheckBoxText(const QString& text);
    bool isCheckBoxVisible() const;
    void setCheckBoxVisible(bool visible);
    bool isChecked() const;
    void setChecked(bool checked);
    // Call before the dialog is first shown.
    void setCheckBoxPosition(CheckBoxPosition position);
    void setSpecialCheckBoxPropPrefix(const QString& prefix);

    void setButtonText(BtnType type, const QString& text);
    bool isButtonVisible(BtnType type) const;
    void setButtonVisible(BtnType type, bool visible);
    void setOnlyButton(BtnType type);
    void setButtonEnable(BtnType type, bool enable);
    void setButtonIcon(BtnType type, const QIcon& icon);
    void setButtonQtspyname(BtnType type, const QString& name);
    int getButtonResult(BtnType type) const;
    void setButtonResult(BtnType type, int result);
    NuvoThemeSupports::SizeType sizeType(BtnType type) const;
    void setSizeType(BtnType type, NuvoThemeSupports::SizeType sizeType);
    void setDrawDefaultButton(BtnType type, bool draw);
    NuvoButton* getButton(BtnType type) const;
    // Sets the button that Return presses. A negative type stands for none.
    void setDefaultButton(int type);
    // Sets `type` to the button that closed the dialog. Returns false if no button did.
    bool gainDoneBtnType(BtnType& type) const;

    bool isCloseBtnVisible() const;
    void setCloseBtnVisible(bool visible);
    void setCloseButtonIcon(const QIcon& icon);
    void setCloseButtonQtspyname(const QString& name);
    int getCloseButtonResult() const;
    void setCloseButtonResult(int result);

    // Sets the caller's own widget for the title. Call before the dialog is first shown.
    void setCustomTitleWidget(QWidget* widget, Qt::Alignment alignment = Qt::Alignment());
    // Adds the caller's own widget to the content, at the end if `index` is -1. Call before the dialog is
    // first shown.
    void setCustomContentWidget(QWidget* widget, int index = -1, Qt::Alignment alignment = Qt::Alignment());
    // Sets the caller's own widget for the bottom row. Call before the dialog is first shown.
    void setCustomButtomWidget(QWidget* widget, Qt::Alignment alignment = Qt::Alignment());
    // Gives the widget the font and colour of the dialog's text, and renews them when the skin changes.
    void setStyleByDefaultContentStyle(QWidget* widget);

    // Sets the size without the shadow.
    void setFrameSize(FrameSizeType type);
    void setCustomFrameSize(const QSize& size);
    // Sets the width without the shadow.
    void setFixedWidth(int width);
    // Sets the height without the shadow. A text that doesn't fit scrolls.
    void setFixedHeight(int height);
    void setFixedSize(const QSize& size);
    void setFixedSize(int width, int height);
    bool isAdaptiveContentHeight() const;
    void setAdaptiveContentHeight(bool adaptive);
    bool usingCompactMode() const;
    void setCompactMode(bool compact);
    void setCustomContentWidgetMargins(const QMargins& margins);
    // Sets whether the dialog has no middle button.
    void setAutosaveMode(bool autosave);
    // Sets whether the user can move the dialog by its title only.
    void setTitleHitTest(bool enable);
    void setFixedTitleHitTestSize(const QSize& size);

    NuvoContentDlgButtonProp* getButtonProp(BtnType type) const;
    NuvoContentDlgCheckBoxProp* getCheckBoxProp() const;
    NuvoContentDlgCloseButtonProp* getCloseButtonProp() const;
    NuvoContentDlgContentProp* getContentProp() const;
    NuvoContentDlgTitleProp* getMainTitleProp() const;
    NuvoContentDlgTitleProp* getTitleProp() const;
    NuvoContentDlgButton* getDlgButton(BtnType type) const;
    NuvoCloseButton* getCloseButton() const;
    QFrame* getFrame() const;
    NuvoLabel* getContentLabel() const;
    QVBoxLayout* getMainLayout() const;
    static QString getResourcePath();
    static QIcon loadIcon(const QSize& size, const QString& name, const QString& hoverName,
                          const QString& pressedName, const QString& disabledName);

    void setVisible(bool visible) override;
    bool eventFilter(QObject* watched, QEvent* event) override;

public Q_SLOTS:
    int exec() override;
    virtual void onLeftButtonClicked();
    virtual void onMiddleButtonClicked();
    virtual void onRightButtonClicked();
    virtual void onCloseButtonClicked();
    virtual void onCheckerToggled(bool checked);
    void onContentLinkClicked(const QString& url);

Q_SIGNALS:
    // Emitted when the user clicks the check box. `rect` is its place on the screen.
    void checkerToggled(bool checked, const QRect& rect);
    void positionChanged(const QPoint& position);
    void customContentWidgetToBeDisplay();

protected:
    void init() override;
    virtual void initCtrls();
    virtual void initTitleArea();
    virtual void initContentTopSpacerArea();
    virtual void initContentArea();
    virtual void initContentButtomSpacerArea();
    virtual void initButtomArea();
    // Updates everything that depends on the skin.
    virtual void changeStyle();
    virtual void changeFrameStyle();
    virtual void changeMainTitleSytle();
    virtual void changeTitleStyle();
    virtual void changeContentStyle();
    virtual void changeButtonStyle();
    virtual void changeCheckBoxStyle();
    virtual void changeDefaultButtonStyle();
    virtual QString iconTypeToString(IconType type) const;
    virtual bool titleAreaHitTest(const QPoint& position) const;
    virtual bool contentAreaHitTest(const QPoint& position) const;
    bool isDragPosition(const QPoint& position) const override;
    void moveWithMouse(const QPoint& position) override;

    void resizeFrameSize(const QSize& size);
    void updateContent();
    void updateFixedHeight();
    void updateFrameSize();
    void updateContentContentsMargins();
    void updateCloseButton();
    void updateMainTitle();
    void updateSubTitle();
    void resetContentsMargins();
    void resetBottomLayoutMargins();
    void resetCheckBoxLayoutMargins();
    void adjustCheckBoxLayoutMargins();

    // Returns the size without the shadow. Invalid before the dialog is first shown.
    QSize getFrameAreaSize() const;
    QSize getTitleAreaSize() const;
    QSize getContentAreaSize() const;
    QSize getButtomAreaSize() const;
    QSize getContentTopSpacerAreaSize() const;
    QSize getContentButtomSpacerAreaSize() const;

    void closeEvent(QCloseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private Q_SLOTS:
    void onScrollBarRangeChanged(int minimum, int maximum);
    void onPositionChanged(const QPoint& position);
    void onSkinChanged();

private:
    static QIcon iconOf(IconType type, const QString& themeClass, const QWidget* widget);
    QString componentThemeClass(const QString& prefix, const QString& otherwise = QString()) const;
    void ensureFrame();
    void ensureCloseButton();
    void ensureCheckBox();
    NuvoContentDlgButtonProp& ensureButtonProp(BtnType type);
    NuvoContentDlgButton* ensureButton(BtnType type);
    void ensureButtonRow();
    void addButton(BtnType type);
    void addCheckBox();
    void orderFocus();
    void finish(int doneButton, int result);
    void applyContentStyle(QWidget* widget);
    void applyTitles();
    void updateRowMargins();
    int frameWidth() const;
    void keepOnScreen(const QSize& previousSize);
    void nameForScreenReaders();

    struct Private;
    const std::unique_ptr<Private> d;
};
