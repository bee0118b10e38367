#pragma once

#include "platform/Export.h"
#include "ui/draw/VuviZiDelayInit.h"

#include <QFrame>
#include <QModelIndex>

#include <memory>

class NuvoComboBox;
class NuvoThemeSupports;
class QAbstractItemView;
class QAbstractProxyModel;

// The popup of a combo box. It shows the items, or that there are no items, or that they are still loading.
// It is below the box, or above it if there is more space. Created and owned by the box.
class CORVANE_EXPORT NuvoComboBoxPopup : public VuviZiDelayInit<QFrame>
{
    Q_OBJECT

public:
    explicit NuvoComboBoxPopup(NuvoComboBox* comboBox);
    ~NuvoComboBoxPopup() override;

    // Returns the view, which the popup owns. Creates a list if no other view has been set.
    QAbstractItemView* itemView();
    void setItemView(QAbstractItemView* view);

    // Returns the view's model: the box's own, or the filter.
    QAbstractItemModel* rows() const;
    int rowCount() const;
    // Returns the row for an item of the box. If the filter hides the item, the index is invalid.
    QModelIndex rowOf(const QModelIndex& item) const;
    // Returns the box's item that a row shows.
    QModelIndex itemOf(const QModelIndex& row) const;

    bool isLoading() const;
    void setLoading(bool loading);
    QString loadingText() const;
    void setLoadingText(const QString& text);
    QString placeholderText() const;
    void setPlaceholderText(const QString& text);

    // Returns NuvoComboBox::PopupBoundToScreenPolicy.
    int boundToScreenPolicy() const;
    void setBoundToScreenPolicy(int policy);
    bool needBoundToScreen() const;
    void setBoundToScreen(bool bound);

    // Updates whether the box and its current item show the focus.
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
    // Returns the filter between the box's items and the view, or null if the view shows all items.
    virtual QAbstractProxyModel* filter() const;
    // Handles the keys that close the popup. Returns whether the key was one of them.
    bool onViewKey(const QKeyEvent* event);

    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void showEvent(QShowEvent* event) override;
    void hideEvent(QHideEvent* event) override;

protected Q_SLOTS:
    void init() override;
    void onStyleDrawingMethodChanged(bool useQtStyle);
    // Moves the popup to its place at the box.
    void updatePosition();
    void onRowsChanged();

private Q_SLOTS:
    void onViewDestroyed();

private:
    // The box opens the popup, and reports the click to it. The release of this click must not choose an
    // item.
    friend class NuvoComboBox;
    void noteOpened();
    void noteOpeningPress(const QPoint& globalPosition);
    void followModel();
    void updateCurrentView();
    void updateViewContentsMargins();

    void onViewMouseMove(const QWidget* watched, const QPoint& position);
    bool onViewMouseRelease(const QPoint& position);
    void choose(const QModelIndex& row);
    int contentHeight() const;
    int contentWidth() const;

    class Private;
    const std::unique_ptr<Private> d;
};
