#pragma once

#include "ui/popups/NuvoPopupWidget.h"

// A tool tip with an arrow, a title and a text that wraps. It ignores the mouse. By default, it appears only
// while its anchor's window is active.
class CORVANE_EXPORT NuvoToolTip : public NuvoPopupWidget
{
    Q_OBJECT

public:
    enum StyleMode { White, Dark };
    Q_ENUM(StyleMode)
    enum ActivatePolicy { OnlyInActiveWindow, AlwaysActivate };
    Q_ENUM(ActivatePolicy)

    // The parent is the anchor until another one is set.
    explicit NuvoToolTip(QWidget* parent = nullptr);
    ~NuvoToolTip() override;

    QWidget* anchorWidget() const;
    void setAnchorWidget(QWidget* anchor);
    ActivatePolicy activatePolicy() const;
    void setActivatePolicy(ActivatePolicy policy);
    StyleMode styleMode() const;
    void setStyleMode(StyleMode mode);
    // Sets the maximum width of the panel without its shadow.
    void setMaximumWidth(int width);

    void popup(QWidget* anchor = nullptr, bool centerAlign = false, bool innerAnchoring = false,
               bool delayed = false) override;
    QString title() const override;
    void setTitle(const QString& title) override;
    QString defaultText() const override;
    void setDefaultText(const QString& text) override;

protected:
    QWidget* titleWidget() const override;
    QWidget* defaultContentWidget() const override;
    void ensureDefaultContent() override;
    void showEvent(QShowEvent* event) override;

protected Q_SLOTS:
    void onThemePropertiesRefresh() override;
    void onDelayShow() override;
    void onSkinChanged();

private:
    bool canBeActivated(const QWidget* anchor) const;
    void fitContents();

    class Private;
    const std::unique_ptr<Private> d;
};
