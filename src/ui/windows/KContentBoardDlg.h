#pragma once

#include "ui/windows/NuvoDialog.h"

class KContentBoardInnerBaseWidget;

// A dialog that is filled by one widget, cut to the dialog's round corners. It is moved by the free places of
// that widget, as long as the dialog can be dragged.
class CORVANE_EXPORT KContentBoardDlg : public NuvoDialog
{
    Q_OBJECT

public:
    explicit KContentBoardDlg(QWidget* parent = nullptr, Qt::WindowFlags flags = Qt::FramelessWindowHint);
    ~KContentBoardDlg() override;

    // The board takes it over; what it held before keeps its parent and is hidden. False for null.
    bool attachContentWidget(QWidget* content);
    QSize contentSize() const;
    // May come before the content.
    void setFixedContentSize(const QSize& size);
    void setBorderRadius(int radius);
    // Painted over the dialog's background; an invalid colour is none.
    QColor coverColor() const;
    void setCoverColor(const QColor& color);
    // What lies between the dialog and its content; null before there is one.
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
