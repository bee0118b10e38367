#pragma once

#include "ui/draw/VuviZiDelayInit.h"
#include "ui/draw/style/INuvoStyleOptionDrawer.h"
#include "ui/skin/ThemedWidget.h"
#include "ui/windows/KFrameDialog.h"

#include <memory>

class KStyleOptionLiteWidget;
class NuvoCloseButton;
class QAbstractButton;

// The base class of NuvoDialog. Derive from NuvoDialog instead.
class CORVANE_EXPORT NuvoDialogBase : public KFrameDialog
{
public:
    using KFrameDialog::KFrameDialog;
};

// The toolkit's dialog. With Qt::FramelessWindowHint, it draws its own shadow and background, has a close
// button in its corner, and the user can move it by its empty places. Derived classes create their contents
// in init(), which is called when the dialog is first shown. It is 800 × 600 design pixels large. To fit it to
// its contents, call adjustSize() at the end of init(). The layout of a frameless dialog must leave room for
// the close button, for example with layout->setContentsMargins(shadowContentsMargins() + scaled(28)).
// Otherwise, the button covers the first field and looks as if it cleared it.
class CORVANE_EXPORT NuvoDialog : public VuviZiDelayInit<ThemedWidget<NuvoDialogBase>>,
                                  public INuvoStyleOptionDrawer
{
    Q_OBJECT
    Q_INTERFACES(INuvoStyleOptionDrawer)
    Q_PROPERTY(int borderRadius READ borderRadius WRITE setBorderRadius)
    Q_PROPERTY(QMargins shadowContentsMargins READ shadowContentsMargins WRITE setShadowContentsMargins)
    Q_PROPERTY(bool shadowOverlappedMode READ shadowOverlappedMode WRITE setShadowOverlappedMode)
    Q_PROPERTY(bool areaDragable READ areaDragable WRITE setAreaDragable)
    Q_PROPERTY(bool defaultCloseBtnVisible READ defaultCloseBtnVisible WRITE setDefaultCloseBtnVisible)
    Q_PROPERTY(QPoint defaultCloseBtnGaps READ defaultCloseBtnGaps WRITE setDefaultCloseBtnGaps)
    Q_PROPERTY(QSize frameSize READ frameSize WRITE setFrameSize)
    Q_PROPERTY(int borderWidth READ borderWidth)

public:
    explicit NuvoDialog(QWidget* parent = nullptr, Qt::WindowFlags flags = Qt::WindowFlags());
    ~NuvoDialog() override;

    int borderRadius() const;
    void setBorderRadius(int radius);
    int borderWidth() const;
    // Returns the margins for the shadow. By default, they are the theme's.
    QMargins shadowContentsMargins();
    void setShadowContentsMargins(const QMargins& margins);
    int shadowMargin() const;
    void setShadowMargin(int margin);
    // Returns whether a translucent background is blended with the shadow instead of replacing it.
    bool shadowOverlappedMode() const;
    void setShadowOverlappedMode(bool overlapped);

    bool areaDragable() const;
    void setAreaDragable(bool dragable);
    // Lets the user move the dialog by this child, but not by widgets inside it.
    void addChildToDragArea(QWidget* child);
    void removeChildFromDragArea(QWidget* child);
    bool isChildWithinDragArea(const QWidget* child) const;

    bool defaultCloseBtnVisible() const;
    void setDefaultCloseBtnVisible(bool visible);
    // Returns the distance of the close button from the top right corner of the contents.
    QPoint defaultCloseBtnGaps() const;
    void setDefaultCloseBtnGaps(const QPoint& gaps);

    // Returns the size without the shadow.
    QSize frameSize() const;
    void setFrameSize(const QSize& size, bool fixed = false);
    void moveFrame(const QPoint& position);

    void setVisible(bool visible) override;
    void styledDraw(const QStyleOption* option, QPainter* painter) const override;
    bool eventFilter(QObject* watched, QEvent* event) override;

Q_SIGNALS:
    void defaultCloseBtnClicked();

protected:
    void init() override;
    virtual void initStyleOption(KStyleOptionLiteWidget& option) const;
    virtual void draw(const KStyleOptionLiteWidget* option, QPainter* painter) const;
    virtual void drawBackground(const KStyleOptionLiteWidget* option, QPainter* painter,
                                const QRect& rect) const;
    virtual void drawShadow(const KStyleOptionLiteWidget* option, QPainter* painter, const QRect& rect) const;
    virtual double shadowColorMultiplier() const;
    virtual QMargins shadowMargins() const;
    virtual QPoint defaultCloseBtnTopRightOffset() const;
    // Returns whether the contents fill the whole window, as they do while it is maximised.
    virtual bool needFullStrentch() const;
    // Returns whether the dialog fills the window manager's frame, without its own shadow and round corners.
    bool isInWindowFrame() const;
    // Returns whether the user can move the window by dragging it at the position, which is in the dialog's
    // coordinates.
    virtual bool isDragPosition(const QPoint& position) const;
    // Called with the window's new position if the window manager doesn't move the window.
    virtual void moveWithMouse(const QPoint& position);

    // Fills the smooth pixels along the dialog's edge with the border's colour. Only does so without a
    // compositing manager.
    void fillBehindOutline(QPainter* painter, const QString& themeClass) const;

    void ensureCloseBtn();
    void ensureDisplayInit();
    bool hasDisplayInited() const;
    void reposDefaultCloseBtn();

    void keyPressEvent(QKeyEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void showEvent(QShowEvent* event) override;

protected Q_SLOTS:
    virtual void onBtnClose();

private:
    // Called by name from the toolkit's buttons.
    Q_INVOKABLE void setDefault(QAbstractButton* button);
    Q_INVOKABLE void setMainDefault(QAbstractButton* button);

    QList<QAbstractButton*> ownButtons() const;
    QMargins room() const;
    void fitToScreen();
    void adoptMainDefault();
    void chooseFirstDefault();
    bool followMouse(const QMouseEvent& event);
    void resetWindowShape();
    void followShadow();
    bool isCutToOutline() const;

    struct Private;
    const std::unique_ptr<Private> d;
};
