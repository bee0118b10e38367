/*
 * Declares the widget that shows a composite menu item. Its public part answers questions about
 * state and reports user input as signals, while building and changing the row is left to the
 * befriended action class.
 */
#pragma once

#include "ui/controls/NuvoWidget.h"
#include "ui/popups/MenuRow.h"

// The row of a NuvoCompositeMenuAction, which owns it and fills it.
class CORVANE_EXPORT NuvoCompositeActionWidget : public MenuRow<NuvoCompositeActionWidget, NuvoWidget>
{
    Q_OBJECT

public:
    explicit NuvoCompositeActionWidget(QWidget* parent);
    ~NuvoCompositeActionWidget() override;

    QAction* action() const override;
    bool isCheckable() const override;
    bool isChecked() const override;
    QString description() const override;
    void press() override;
    QSize sizeHint() const override;

Q_SIGNALS:
    void clicked();
    void sigChecked(bool checked);
    void sigSwitched(bool on);
    void sigMouseHover();
    void sigMouseLeave();

protected:
    // build() reads both spacings after construction, so overrides in a subclass take effect.
    virtual int horizontalSpacing() const;
    virtual int verticalSpacing() const;

    void drawBackground(const KStyleOptionLiteWidget* option, QPainter* painter) const override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;

protected Q_SLOTS:
    void onSwitchToggled(bool on);

private:
    // The action calls the private methods below and also reaches into d to change single parts.
    friend class NuvoCompositeMenuAction;

    void build(QAction* action);
    void ensureTagIcon();
    void setCheckable(bool checkable);
    void setChecked(bool checked);
    void updateIconSpacer();
    void tellScreenReaders();

    class Private;
    // Private is incomplete here, so the destructor has to be defined in a source file that sees
    // its definition.
    const std::unique_ptr<Private> d;
};
