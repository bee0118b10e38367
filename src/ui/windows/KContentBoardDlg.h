#pragma once

#include "ui/windows/NuvoDialog.h"

class KContentBoardInnerBaseWidget;

// A dialog that one widget fills. The widget is cut to the dialog's round corners. The user can move the
// dialog by the widget's empty places.
class CORVANE_EXPORT KContentBoardDlg : public NuvoDialog
{
    Q_OBJECT

public:
    explicit KContentBoardDlg(QWidget* parent = nullptr, Qt::WindowFlags flags = Qt::FramelessWindowHint);
    ~KContentBoardDlg() override;

    // Puts `content` into the dialog and takes ownership of it. The previous content is hidden and keeps its
    // parent. Returns false if `content` is null.
    bool attachContentWidget(QWidget* content);
    QSize contentSize() const;
    // Sets the dialog's size so that the content gets the given size. Can be called before there is any
    // content.
    void setFixedContentSize(const QSize& size);
    void setBorderRadius(int radius);
    // Returns the colour that is painted over the dialog's background. Nothing is painted if it is invalid.
    QColor coverColor() const;
    void setCoverColor(const QColor& color);
    // Returns the parent of the content, or null if there is no content yet.
    KContentBoardInnerBaseWidget* contentParentWindow() const;

protected:
    QWidget* contentWidget() const;
    bool isDragPosition(const QPoint& position) const override;
    void drawBackground(const KStyleOptionLiteWidget* option, QPainter* painter,
                        const QRect& rect) const override;

    bool event(QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;

private:
    QMargins contentRoom();
    void syncGeometry();

    struct Private;
    const std::unique_ptr<Private> d;
};
