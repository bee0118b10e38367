#pragma once

#include "platform/Export.h"
#include "ui/draw/VuviZiDelayInit.h"

#include <QFrame>
#include <QModelIndex>

#include <memory>

class NuvoComboBox;
class NuvoThemeSupports;
class QAbstractItemView;

// The window in which a combo box shows its items, or says that there are none or that they are on their way.
// It lies below the box, or above it where there is more room. The box creates and owns it.
class CORVANE_EXPORT NuvoComboBoxPopup : public VuviZiDelayInit<QFrame>
{
    Q_OBJECT

public:
    explicit NuvoComboBoxPopup(NuvoComboBox* comboBox);
    ~NuvoComboBoxPopup() override;

    // A list of its own until another view is set. The popup owns either.
    QAbstractItemView* itemView();
    void setItemView(QAbstractItemView* view);

    bool isLoading() const;
    void setLoading(bool loading);
    QString loadingText() const;
    void setLoadingText(const QString& text);
    QString placeholderText() const;
    void setPlaceholderText(const QString& text);

    // 0 cuts a popup off at the edges of the screen, 1 moves it into the screen.
    int boundToScreenPolicy() const;
    void setBoundToScreenPolicy(int policy);
    bool needBoundToScreen() const;
    void setBoundToScreen(bool bound);

    // Whether the box and its current item show the focus.
    void resetFocusReason(Qt::FocusReason reason);
    void setThemeName(const QString& themeClass);
    QString themeClassName() const;
    NuvoThemeSupports* themeSupports() const;
    QRect clientRect() const;

    bool eventFilter(QObject* watched, QEvent* event) override;

Q_SIGNALS:
    void itemSelected(const QModelIndex& index);
    void resetToolTip();

protected:
    NuvoComboBox* comboBox() const;
    virtual void updateControlStyle(bool useQtStyle);
    // Handles the keys that close the popup. Returns whether this was one of them.
    bool onViewKey(const QKeyEvent* event);

    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void showEvent(QShowEvent* event) override;
    void hideEvent(QHideEvent* event) override;

protected Q_SLOTS:
    void init() override;
    void onStyleDrawingMethodChanged(bool useQtStyle);

private Q_SLOTS:
    void onViewDestroyed();
    void onSourceModelChanged();
    void updatePosition();

private:
    // The box opens the popup and tells how, since a release that belongs to the opening click picks nothing.
    friend class NuvoComboBox;
    void noteOpened();
    void noteOpeningPress(const QPoint& globalPosition);
    void followModel();
    void updateCurrentView();
    void updateViewContentsMargins();

    void onViewMouseMove(const QWidget* watched, const QPoint& position);
    bool onViewMouseRelease(const QPoint& position);
    int contentHeight() const;
    int contentWidth() const;

    class Private;
    const std::unique_ptr<Private> d;
};
