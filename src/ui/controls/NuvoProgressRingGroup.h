#pragma once

#include "ui/controls/NuvoProgressGroup.h"

#include <memory>

class NuvoThemeSupports;

// A ring that turns while work is going on, with a text beside or below it.
class CORVANE_EXPORT NuvoProgressRingGroup : public NuvoProgressGroup
{
    Q_OBJECT
    Q_PROPERTY(int spacing READ spacing WRITE setSpacing)
    Q_PROPERTY(QString text READ text WRITE setText)
    Q_PROPERTY(LayoutDirection layoutDirection READ layoutDirection WRITE setLayoutDirection)

public:
    enum SubControlType { ProgressRing, ContentLabel };

    explicit NuvoProgressRingGroup(QWidget* parent = nullptr, LayoutDirection direction = Horizontal);
    ~NuvoProgressRingGroup() override;

    NuvoThemeSupports* themeSupport() const;
    // Applies the theme class. The ring gets the class "Progress_Of_<themeClass>" and the text the class
    // "Label_Of_<themeClass>", if the theme has these classes.
    bool applyThemeClass(const QString& themeClass, bool reapply = false);
    QString themeClassName() const;

    // Returns the spacing in screen pixels. Set -1 for the theme's.
    int spacing() const;
    void setSpacing(int spacing);
    QString text() const;
    void setText(const QString& text);
    void setLayoutDirection(LayoutDirection direction) override;
    void setContentsMargins(const QMargins& margins);
    void setContentsMargins(int left, int top, int right, int bottom);

    // Sets `progress` to the position of the roaming shape, so that another indicator can continue there.
    // Returns false if there is no ring yet.
    bool roamingProgress(double& progress) const;
    QWidget* subControl(int type) const override;

Q_SIGNALS:
    void themeClassChanged();

protected:
    virtual QString defaultComponentThemeClass(SubControlType type) const;
    bool event(QEvent* event) override;

private Q_SLOTS:
    void onSizeTypeChanged();
    void onFontScalingFactorChanged();
    void onThemeClassChanged();

private:
    class Private;
    const std::unique_ptr<Private> d;
};
