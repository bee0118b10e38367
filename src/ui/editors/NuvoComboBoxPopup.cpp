/*
 * Manages a popup whose stacked layout holds up to three pages, the list, a text for an empty box
 * and a loading page, each created when it is first needed. updateCurrentView chooses the page; it
 * runs when the popup is shown, when loading changes and, through one queued call, after the rows
 * change. Everything about rows goes through a filter if there is one and otherwise straight to
 * the box. The themed and the Qt look differ in shadow, translucency, margins and painting, which
 * therefore switch together.
 */
#include "ui/editors/NuvoComboBoxPopupPrivate.h"

#include "platform/krt/product.h"
#include "ui/draw/KDrawHelperBackground.h"
#include "ui/draw/style/KStyleOptionLiteComboBox.h"
#include "ui/editors/NuvoComboBoxListDelegate.h"
#include "ui/editors/NuvoComboBoxListView.h"
#include "ui/editors/NuvoComboBoxPopupViews.h"
#include "ui/gestures/KxGesture.h"
#include "ui/gestures/NuvoGestureSupport.h"
#include "ui/windows/NuvoShadowBorder.h"

#include <QAbstractProxyModel>
#include <QAccessible>
#include <QApplication>
#include <QPainter>
#include <QScopeGuard>

using namespace KDrawHelper;

namespace {

const QMargins UsualMargins(4, 4, 4, 4);
constexpr int UsualRadius = 8;

} // namespace

NuvoComboBoxPopup::Private::Private(NuvoComboBoxPopup* popup)
    : popup(popup)
    , supports(popup)
{
    blockRelease.setSingleShot(true);
}

NuvoComboBoxPopup::NuvoComboBoxPopup(NuvoComboBox* comboBox)
    : VuviZiDelayInit<QFrame>(comboBox, Qt::Popup | Qt::FramelessWindowHint)
    , d(std::make_unique<Private>(this))
{
    // A popup is a window, and windows don't inherit the font and palette of their parent without
    // this attribute.
    setAttribute(Qt::WA_WindowPropagation);
    // The look is set before the signal is connected, so this change doesn't call the slot during
    // construction.
    if (krt::product::isClassicUI())
        d->supports.setUseQtStyle(true);
    setContentsMargins(getMarginsFromTheme(themeClassName(), UsualMargins));
    connect(&d->supports, &NuvoThemeSupports::styleDrawingMethodChanged, this,
            &NuvoComboBoxPopup::onStyleDrawingMethodChanged);
}

NuvoComboBoxPopup::~NuvoComboBoxPopup()
{
    // The base class deletes the view only after the private data is gone. Its destroyed signal
    // would then still reach onViewDestroyed, which writes to that data.
    if (d->view)
        d->view->disconnect(this);
}

// The parent is the only link to the box. It can be null, so callers check it unless they rely on
// a box.
NuvoComboBox* NuvoComboBoxPopup::comboBox() const
{
    return qobject_cast<NuvoComboBox*>(parentWidget());
}

NuvoThemeSupports* NuvoComboBoxPopup::themeSupports() const
{
    return &d->supports;
}

QRect NuvoComboBoxPopup::clientRect() const
{
    return rect();
}

QString NuvoComboBoxPopup::Private::partThemeClass(const QString& suffix) const
{
    return NuvoComboBox::resolvePartThemeClass(popup->comboBox(), suffix, supports.getCleanSurfaceFlag());
}

QString NuvoComboBoxPopup::themeClassName() const
{
    // A class set on the popup itself takes precedence over the one derived from the box.
    const QString own = property("themeClassName").toString();
    return own.isEmpty() ? d->partThemeClass(QStringLiteral("_Popup")) : own;
}

void NuvoComboBoxPopup::setThemeName(const QString& themeClass)
{
    if (NuvoComboBoxListView* const list = d->listView())
        list->setThemeName(themeClass);
}

void NuvoComboBoxPopup::resetFocusReason(Qt::FocusReason reason)
{
    NuvoComboBox* const box = comboBox();
    if (!box)
        return;
    // Only focus that came by Tab or Shift+Tab turns the border on; any other reason, such as a
    // click, turns it off.
    box->onFocusBorderStateChanged(reason == Qt::TabFocusReason || reason == Qt::BacktabFocusReason);
    if (d->view)
        d->view->viewport()->update();
}

// Contents.

NuvoComboBoxListView* NuvoComboBoxPopup::Private::listView() const
{
    // Null if there is no view yet or if it is of another class. Callers use this to skip what
    // only the default list can do.
    return qobject_cast<NuvoComboBoxListView*>(view);
}

void NuvoComboBoxPopup::Private::ensureLayout()
{
    if (layout)
        return;
    layout = new QStackedLayout(popup);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(0);
}

QAbstractItemView* NuvoComboBoxPopup::itemView()
{
    d->ensureItemView();
    return d->view;
}

void NuvoComboBoxPopup::Private::ensureItemView()
{
    if (view)
        return;
    NuvoComboBox* const box = popup->comboBox();
    // setItemView stores the new list in view, which the lines below rely on.
    popup->setItemView(new NuvoComboBoxListView(box, popup));
    view->setTextElideMode(Qt::ElideMiddle);
    if (!box)
        return;
    // Setting a model resets the view, its root index and its selection, so this happens only if
    // the model differs, and before the root index is set.
    if (view->model() != popup->rows())
        view->setModel(popup->rows());
    view->setRootIndex(popup->rowOf(box->rootModelIndex()));
    if (auto* const list = listView())
        list->setModelColumn(box->modelColumn());
    view->setIconSize(box->iconSize());
    bindModel();
    // The box owns the delegate, since views don't take ownership of theirs.
    auto* const delegate = new NuvoComboBoxListDelegate(box);
    delegate->setDisplayCheckStateIcon(box->isCheckStateVisible());
    view->setItemDelegate(delegate);
}

// Takes ownership of the view and deletes the one before it. Null or the present view changes
// nothing.
void NuvoComboBoxPopup::setItemView(QAbstractItemView* view)
{
    if (!view || view == d->view)
        return;
    d->ensureLayout();
    if (QAbstractItemView* const previous = d->view) {
        // Disconnected before it is deleted, so that its end isn't reported to onViewDestroyed.
        previous->disconnect(this);
        d->layout->removeWidget(previous);
        delete previous;
    }
    d->view = view;
    view->setParent(this);
    // With this policy the layout ignores the size hint of the view, so the list doesn't determine
    // the size of the popup.
    view->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Ignored);
    // Keys arrive at the view but mouse events at its viewport, so both are filtered.
    view->installEventFilter(this);
    view->viewport()->installEventFilter(this);
    // Qt would send a pan to the innermost widget that grabs it, not to the popup.
    NuvoGestureSupport::ungrabGesture(view->viewport(), KxGesture::Pan);
    view->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    // The default list manages its vertical bar itself; any other view gets Qt's.
    if (!d->listView())
        view->setVerticalScrollBarPolicy(Qt::ScrollBarAsNeeded);
    // Without tracking, the mouse would be reported only while a button is down, and rows couldn't
    // react to the pointer.
    view->setMouseTracking(true);
    view->setSelectionMode(QAbstractItemView::SingleSelection);
    view->setEditTriggers(QAbstractItemView::NoEditTriggers);
    view->setFrameStyle(QFrame::NoFrame);
    view->setLineWidth(0);
    connect(view, &QObject::destroyed, this, &NuvoComboBoxPopup::onViewDestroyed);
    d->layout->addWidget(view);
    if (NuvoComboBox* const box = comboBox(); box && view->selectionModel())
        connect(view->selectionModel(), &QItemSelectionModel::currentChanged, box,
                &NuvoComboBox::_q_emitHighlighted, Qt::UniqueConnection);
    d->bindModel();
}

void NuvoComboBoxPopup::onViewDestroyed()
{
    // The view can also be deleted from outside. With the pointer cleared, the next ensureItemView
    // creates a new list.
    d->view = nullptr;
}

QAbstractProxyModel* NuvoComboBoxPopup::filter() const
{
    // Null makes the rows of the popup identical to the items of the box.
    return nullptr;
}

// Without a filter this needs a box, so callers have to check for one first.
QAbstractItemModel* NuvoComboBoxPopup::rows() const
{
    QAbstractProxyModel* const filter = this->filter();
    return filter ? filter : comboBox()->model();
}

int NuvoComboBoxPopup::rowCount() const
{
    const QAbstractProxyModel* const filter = this->filter();
    return filter ? filter->rowCount(rowOf(comboBox()->rootModelIndex())) : comboBox()->count();
}

// Translates an item of the box to its row in the popup; itemOf does the reverse. If a filter lets
// only the item at 3 through, rowOf turns 3 into 0 and itemOf turns 0 into 3. An item that was
// filtered out has an invalid row.
QModelIndex NuvoComboBoxPopup::rowOf(const QModelIndex& item) const
{
    const QAbstractProxyModel* const filter = this->filter();
    return filter ? filter->mapFromSource(item) : item;
}

QModelIndex NuvoComboBoxPopup::itemOf(const QModelIndex& row) const
{
    const QAbstractProxyModel* const filter = this->filter();
    return filter ? filter->mapToSource(row) : row;
}

void NuvoComboBoxPopup::Private::ensureEmptyView()
{
    if (emptyView)
        return;
    ensureLayout();
    emptyView = new NuvoComboBoxPopupEmptyView(popup->comboBox(), popup);
    layout->addWidget(emptyView);
}

void NuvoComboBoxPopup::Private::ensureLoadingView()
{
    if (loadingView)
        return;
    ensureLayout();
    loadingView = new NuvoComboBoxPopupLoadingView(popup->comboBox(), popup);
    layout->addWidget(loadingView);
}

bool NuvoComboBoxPopup::isLoading() const
{
    return d->isLoading;
}

void NuvoComboBoxPopup::setLoading(bool loading)
{
    // The page is chosen again even if the value is the same.
    d->isLoading = loading;
    updateCurrentView();
}

QString NuvoComboBoxPopup::loadingText() const
{
    return d->loadingView ? d->loadingView->text() : QString();
}

void NuvoComboBoxPopup::setLoadingText(const QString& text)
{
    // The page is created even if nothing is loading, because it is what stores the text.
    d->ensureLoadingView();
    d->loadingView->setText(text);
}

QString NuvoComboBoxPopup::placeholderText() const
{
    return d->emptyView ? d->emptyView->text() : QString();
}

void NuvoComboBoxPopup::setPlaceholderText(const QString& text)
{
    // An empty text isn't worth creating the page for, but it does clear the text of an existing
    // one.
    if (!text.isEmpty())
        d->ensureEmptyView();
    if (d->emptyView)
        d->emptyView->setText(text);
}

void NuvoComboBoxPopup::Private::bindModel()
{
    // The box is tested first because rows needs it. A model that is already bound is left alone,
    // so this can be called at any time without connecting twice.
    if (!popup->comboBox() || popup->rows() == model)
        return;
    // Changes of the old model must no longer update the popup.
    if (model)
        model->disconnect(popup);
    model = popup->rows();
    connect(model, &QAbstractItemModel::modelReset, popup, &NuvoComboBoxPopup::onRowsChanged);
    connect(model, &QAbstractItemModel::rowsRemoved, popup, &NuvoComboBoxPopup::onRowsChanged);
    connect(model, &QAbstractItemModel::rowsInserted, popup, &NuvoComboBoxPopup::onRowsChanged);
}

void NuvoComboBoxPopup::followModel()
{
    d->bindModel();
    // A new model doesn't announce the rows it already has, so the update is requested here.
    onRowsChanged();
}

// Updates a visible popup once for several changes of the model. A hidden one is updated when it is shown.
void NuvoComboBoxPopup::onRowsChanged()
{
    if (!isVisible() || d->isUpdatePending)
        return;
    // Ten insertions in a row queue a single call. The flag is cleared before the update, so a
    // change made during it queues another one.
    d->isUpdatePending = true;
    QMetaObject::invokeMethod(
        this,
        [this] {
            d->isUpdatePending = false;
            updateCurrentView();
        },
        Qt::QueuedConnection);
}

void NuvoComboBoxPopup::updateCurrentView()
{
    d->ensureLayout();
    NuvoComboBox* const box = comboBox();
    // Deleting a list would remove the focus, also from the field that is its focus proxy.
    const QPointer<QWidget> focused = QApplication::focusWidget();
    // The guard runs on every way out, including the early return for the list. It gives the focus
    // back only if the box had it and has lost it.
    const auto keepFocus = qScopeGuard([&] {
        if (focused && focused == box && !focused->hasFocus())
            focused->setFocus();
    });
    // Loading takes precedence, so rows that already exist stay out of sight until it ends.
    if (d->isLoading) {
        d->ensureLoadingView();
        d->layout->setCurrentWidget(d->loadingView);
        setAccessibleName(loadingText());
    } else if (box && rowCount() > 0) {
        // Does nothing if a view exists already, so one given to setItemView is kept.
        d->ensureItemView();
        d->updateItemView();
        d->layout->setCurrentWidget(d->view);
        setAccessibleName(QString());
        d->view->setFocus();
        // Opens with the current item of the box selected. The index has to be translated first
        // because the view shows rows, not items.
        d->view->selectionModel()->setCurrentIndex(rowOf(box->currentItem()),
                                                   QItemSelectionModel::ClearAndSelect);
        KStyleOptionLiteComboBox option;
        box->initStyleOption(option);
        // Styles with this hint open the popup like a menu, so the current row is centred; with
        // others the list scrolls just far enough to show it.
        const bool centres = style()->styleHint(QStyle::SH_ComboBox_Popup, &option, this);
        updatePosition();
        // Comes last because it needs the index made current above and the geometry that
        // updatePosition leaves.
        d->view->scrollTo(d->view->currentIndex(),
                          centres ? QAbstractItemView::PositionAtCenter : QAbstractItemView::EnsureVisible);
        return;
    } else if (box) {
        d->ensureEmptyView();
        d->layout->setCurrentWidget(d->emptyView);
        // The text of the page becomes the name of the popup, so that screen readers can announce
        // it; the list clears it again.
        setAccessibleName(placeholderText());
    }
    updatePosition();
}

void NuvoComboBoxPopup::Private::updateItemView()
{
    if (!view)
        return;
    const bool usesQtStyle = supports.useQtStyle();
    if (auto* const delegate = qobject_cast<NuvoComboBoxListDelegate*>(view->itemDelegate()))
        delegate->setUseQtStyle(usesQtStyle);
    // Puts back the frame and the margins, which Qt's look changes below.
    if (!usesQtStyle) {
        view->setFrameStyle(QFrame::NoFrame);
        view->setLineWidth(0);
        popup->setContentsMargins(getMarginsFromTheme(popup->themeClassName(), UsualMargins));
        return;
    }
    // Use the look of a plain list.
    const QListView reference(popup);
    // The values come from a temporary list. As a child of the popup it has the same style and
    // palette, and it is gone when the method returns.
    view->setFrameStyle(reference.frameShape());
    view->setLineWidth(reference.lineWidth());
    view->viewport()->setPalette(reference.viewport()->palette());
    if (auto* const list = qobject_cast<QListView*>(view))
        list->setSpacing(reference.spacing());
    view->setProperty("border-color", getColorFromTheme(QStringLiteral("KListView"), "line", QColor()));
    popup->setContentsMargins(0, 0, 0, 0);
}

void NuvoComboBoxPopup::updateViewContentsMargins()
{
    if (NuvoComboBoxListView* const list = d->listView())
        list->updateViewportContentsMargins();
}

// Look.

void NuvoComboBoxPopup::init()
{
    d->ensureShadow();
    d->scrollWithFinger();
}

void NuvoComboBoxPopup::Private::ensureShadow()
{
    // Only the themed look has this shadow, and a second call doesn't create another.
    if (supports.useQtStyle() || shadow)
        return;
    const QString themeClass = partThemeClass(QStringLiteral("_Popup_Shadow"));
    constexpr int thickness = 10;
    shadow = new NuvoShadowBorder(popup, popup, false, thickness);
    shadow->setProperty("themeClassName", themeClass);
    shadow->setPaintingMethod(NuvoShadowBorder::ThemeShadowBorder);
    shadow->setRetainZOrderToParent(true);
    shadow->setFundamentalStyle(NuvoShadowBorder::PopupShadow);
    shadow->setNeedShadowGrabToHostCorner(false);
    // Without a theme class the shadow is nearly black with an alpha of 0x3D, 61 of 255 or about
    // 24 %, and lies 4 scaled pixels lower than the popup.
    if (themeClass.isEmpty()) {
        shadow->setFundamentalShadowColor(QColor::fromRgba(0x3D0D0D0D));
        shadow->setFundamentalShadowWidth(scaled(32));
        shadow->setFundamentalShadowOffset(0, scaled(4));
    } else {
        shadow->setFundamentalShadowColor(getColorFromTheme(themeClass, QStringLiteral("shadow"), QColor()));
        shadow->setFundamentalShadowWidth(scaledHint(themeClass, QStringLiteral("blur")));
        shadow->setFundamentalShadowOffset(scaledHint(themeClass, QStringLiteral("offsetX")),
                                           scaledHint(themeClass, QStringLiteral("offsetY")));
    }
    updateTranslucency();
}

// The themed look has rounded corners, so the window must be translucent or they would be filled.
// The shadow of the system is off because the popup brings its own. Qt hides a visible window when
// its flags change.
void NuvoComboBoxPopup::Private::updateTranslucency()
{
    const bool isThemed = !supports.useQtStyle();
    popup->setWindowFlag(Qt::NoDropShadowWindowHint, isThemed);
    popup->setAttribute(Qt::WA_TranslucentBackground, isThemed);
}

void NuvoComboBoxPopup::Private::updateShadow()
{
    if (supports.useQtStyle())
        delete shadow;
    updateTranslucency();
}

void NuvoComboBoxPopup::onStyleDrawingMethodChanged(bool useQtStyle)
{
    updateControlStyle(useQtStyle);
}

// The argument isn't needed, because the steps read the look from the theme supports, which must
// have changed before.
void NuvoComboBoxPopup::updateControlStyle(bool /*useQtStyle*/)
{
    d->updateShadow();
    d->updateItemView();
    if (NuvoComboBoxListView* const list = d->listView())
        list->updateFloatingScrollBar();
}

void NuvoComboBoxPopup::paintEvent(QPaintEvent* /*event*/)
{
    QPainter painter(this);
    QStyleOptionFrame frame;
    initStyleOption(&frame);
    const NuvoComboBox* const box = comboBox();
    if (d->supports.useQtStyle() && box) {
        QStyleOptionComboBox option;
        option.initFrom(box);
        option.subControls = QStyle::SC_All;
        option.activeSubControls = QStyle::SC_None;
        option.editable = box->isEditable();
        // If the style opens combo boxes like menus, the frame needs a menu panel beneath it. A
        // popup with a mask gets none.
        if (box->style()->styleHint(QStyle::SH_ComboBox_Popup, &option, box) && mask().isEmpty()) {
            QStyleOption panel;
            panel.initFrom(this);
            style()->drawPrimitive(QStyle::PE_PanelMenu, &panel, &painter, this);
        }
        style()->drawControl(QStyle::CE_ShapedFrame, &frame, &painter, this);
        return;
    }
    const QString themeClass = themeClassName();
    KDrawBackGroundExArgs look;
    // showEvent gives the shadow the same radius with the same fallback of 8; the two must agree
    // or the shadow would not follow the corners.
    look.radius = scaledHint(themeClass, QStringLiteral("borderRadius"), UsualRadius);
    // Without a theme class the popup is white, with a border of 0x1E, 30 of 255 or about 12 %
    // alpha, that grows to about 24 % under the mouse.
    if (themeClass.isEmpty()) {
        KDrawBackGroundColorArgs& colors = look.colorArgs;
        colors.useColorArgs = true;
        colors.bgNormal = Qt::white;
        colors.borderNormal = QColor::fromRgba(0x1E0D0D0D);
        colors.borderHover = QColor::fromRgba(0x3D0D0D0D);
        colors.borderDown = QColor::fromRgba(0xFF0A6CFF);
        colors.renderHints = 1;
        colors.radius = look.radius;
    }
    drawBackGround(&painter, rect(), themeClass, &frame, look);
}

void NuvoComboBoxPopup::showEvent(QShowEvent* event)
{
    // The box is painted differently while the popup is open, so it needs a repaint here and again
    // in hideEvent.
    if (NuvoComboBox* const box = comboBox())
        box->update();
    // The model of the box may have been replaced while the popup was hidden.
    d->bindModel();
    if (d->shadow)
        d->shadow->setRadius(scaledHint(themeClassName(), QStringLiteral("borderRadius"), UsualRadius));
    QWidget::showEvent(event);
    updateCurrentView();
    // Follows updateCurrentView, which may only just have created the view.
    d->nameView();
    Q_EMIT resetToolTip();
}

// Gives the list the box's name for screen readers.
void NuvoComboBoxPopup::Private::nameView() const
{
    NuvoComboBox* const box = popup->comboBox();
    // A name that the view already has is kept.
    if (!box || !view || !view->accessibleName().isEmpty())
        return;
    const QAccessibleInterface* const accessible = QAccessible::queryAccessibleInterface(box);
    if (accessible && accessible->isValid())
        view->setAccessibleName(accessible->text(QAccessible::Name));
}

void NuvoComboBoxPopup::hideEvent(QHideEvent* event)
{
    if (NuvoComboBox* const box = comboBox()) {
        // Otherwise initStyleOption would still find the arrow pressed after the popup has closed.
        box->setArrowState(QStyle::State_None);
        box->update();
    }
    QWidget::hideEvent(event);
}

#include "moc_NuvoComboBoxPopup.cpp"
