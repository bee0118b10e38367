#pragma once

#include "ui/controls/NuvoProgressGroup.h"

#include <memory>

class NuvoThemeSupports;

// A ring that turns while something is under way, with a text beside or below it.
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
    // The parts get the classes "Progress_Of_" and "Label_Of_" this one, where the theme knows them.
    bool applyThemeClass(const QString& themeClass, bool reapply = false);
    QString themeClassName() const;

    // In pixels of the screen; -1 stands for the theme's.
    int spacing() const;
    void setSpacing(int spacing);
    QString text() const;
    void setText(const QString& text);
    void setLayoutDirection(LayoutDirection direction) override;
    void setContentsMargins(const QMargins& margins);
    void setContentsMargins(int left, int top, int right, int bottom);

    // Where the ring is in its sweep, for an indicator that takes its place. False without a ring.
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
