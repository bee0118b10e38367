#pragma once

#include "ui/draw/VuviZiDelayInit.h"
#include "ui/draw/style/INuvoStyleOptionDrawer.h"
#include "ui/skin/ThemedWidget.h"
#include "ui/windows/KFrameDialog.h"

#include <memory>

class KStyleOptionLiteWidget;
class NuvoCloseButton;
class QAbstractButton;

class CORVANE_EXPORT NuvoDialogBase : public KFrameDialog
{
public:
    using KFrameDialog::KFrameDialog;
};

// The toolkit's dialog. With Qt::FramelessWindowHint it draws its own shadow and background, can be moved by
// its empty places and has a close button in its corner. Derived classes build their contents in init(),
// which runs when the dialog is first shown.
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
    // The room that the dialog keeps round its contents for the shadow: the theme's until it is set.
    QMargins shadowContentsMargins();
    void setShadowContentsMargins(const QMargins& margins);
    int shadowMargin() const;
    void setShadowMargin(int margin);
    // Blends a translucent background over the shadow.
    bool shadowOverlappedMode() const;
    void setShadowOverlappedMode(bool overlapped);

    bool areaDragable() const;
    void setAreaDragable(bool dragable);
    // The dialog can be moved by this child too, though not by what lies in it.
    void addChildToDragArea(QWidget* child);
    void removeChildFromDragArea(QWidget* child);
    bool isChildWithinDragArea(const QWidget* child) const;

    bool defaultCloseBtnVisible() const;
    void setDefaultCloseBtnVisible(bool visible);
    // From the top right corner of the contents.
    QPoint defaultCloseBtnGaps() const;
    void setDefaultCloseBtnGaps(const QPoint& gaps);

    // The dialog without its shadow.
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
    // Whether the contents fill the whole window, as while it is maximised.
    virtual bool needFullStrentch() const;
    // Whether the window is moved by that place, in the dialog's coordinates.
    virtual bool isDragPosition(const QPoint& position) const;
    // Where the window manager doesn't move windows.
    virtual void moveWithMouse(const QPoint& position);

    // Where the desktop doesn't blend windows, the edge's smooth pixels take the border's colour.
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
    // The toolkit's buttons call these by name.
    Q_INVOKABLE void setDefault(QAbstractButton* button);
    Q_INVOKABLE void setMainDefault(QAbstractButton* button);

    QList<QAbstractButton*> ownButtons() const;
    QMargins room() const;
    void adoptMainDefault();
    void chooseFirstDefault();
    bool followMouse(const QMouseEvent& event);
    void resetWindowShape();
    bool isCutToOutline() const;

    struct Private;
    const std::unique_ptr<Private> d;
};
