#pragma once

#include "ui/draw/DesignPixels.h"
#include "ui/editors/NuvoComboBox.h"
#include "ui/editors/NuvoComboBoxPopup.h"
#include "ui/skin/NuvoThemeSupports.h"

#include <QElapsedTimer>
#include <QPointer>
#include <QStackedLayout>
#include <QTimer>

class NuvoComboBoxListView;
class NuvoComboBoxPopupEmptyView;
class NuvoComboBoxPopupLoadingView;
class NuvoMenuGestureFilter;
class NuvoShadowBorder;

// Private members of NuvoComboBoxPopup, shared by its source files.
class NuvoComboBoxPopup::Private
{
public:
    explicit Private(NuvoComboBoxPopup* popup);

    NuvoComboBoxListView* listView() const;
    void ensureLayout();
    void ensureItemView();
    void ensureEmptyView();
    void ensureLoadingView();
    void updateItemView();
    void nameView() const;
    void bindModel();
    void ensureShadow();
    void updateShadow();
    void updateTranslucency();
    QString partThemeClass(const QString& suffix) const;
    void scrollWithFinger();
    bool isOfPan(const QEvent* mouseEvent) const;

    NuvoComboBoxPopup* const popup;
    NuvoThemeSupports supports;
    QPointer<NuvoShadowBorder> shadow;
    QStackedLayout* layout = nullptr;
    QAbstractItemView* view = nullptr;
    NuvoComboBoxPopupEmptyView* emptyView = nullptr;
    NuvoComboBoxPopupLoadingView* loadingView = nullptr;
    QPointer<QAbstractItemModel> model;
    std::shared_ptr<NuvoMenuGestureFilter> gestureFilter;

    // The place where the click that opened the popup began. The click's release chooses an item only if the
    // mouse has been moved.
    QPoint pressPosition;
    QTimer blockRelease;
    QElapsedTimer sinceOpened;
    bool ignoresRelease = false;

    int screenPolicy = 0;
    bool isBoundToScreen = false;
    bool isLoading = false;
    bool isUpdatePending = false;
};
