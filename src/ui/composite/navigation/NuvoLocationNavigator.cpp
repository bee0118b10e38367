/*
 * Shows a path as a row of folder buttons with arrows between them, followed by an empty space
 * whose click asks for the path to be edited as text. setPath() stores the path, readPath() splits
 * it into items and gives each a button, and organize() decides which of them fit. The first
 * hiddenCount items are hidden, and the overflow button lists them in a menu. Buttons and menu
 * entries both emit sigNavigationRequested() with the folder's path and ID; the bar does not
 * change its own path then. A new width, font or theme needs only organize().
 */
#include "ui/composite/navigation/NuvoLocationNavigator.h"

#include "ui/composite/navigation/DirectedButton.h"
#include "ui/composite/navigation/NuvoButtonGroupItem.h"
#include "ui/controls/FocusOrder.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/PlainText.h"
#include "ui/draw/style/KStyleOptionLiteButton.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/popups/NuvoMenu.h"

#include <QDir>
#include <QFileInfo>
#include <QHBoxLayout>
#include <QPointer>

namespace {

// The widest text that organize() allows for a name, however much room there is.
constexpr int LongestName = 256;
// The limit below which elide() does not narrow a name, so that its beginning stays readable.
constexpr int ShortestName = 50;
constexpr int TailWidth = 24;
// The names of the properties in which a menu action carries its folder to
// onExtendedMenuTriggered().
constexpr char PathProperty[] = "LocNavPath";
constexpr char IdProperty[] = "LocNavId";

// A folder of the path.
struct NuvoLocNavItem
{
    QString name;
    // Empty for the computer itself, which has no path.
    QString path;
    // The IDs from the top folder down to this one, joined with backslashes. Empty for web
    // addresses and local folders.
    QString id;
};

class NuvoLocNavButton : public NuvoButtonGroupItem
{
public:
    explicit NuvoLocNavButton(QWidget* parent)
        : NuvoButtonGroupItem(parent)
    {
        // A click navigates and does not select, so the checkable state set by the base class is
        // turned off.
        setCheckable(false);
        setIconVisible(false);
        // Set after setIconVisible(), which may recompute the margins.
        setContentsMargins(Scaling::dpiScaledMargins(4, 4, 4, 4));
        setAlignment(Qt::AlignLeft | Qt::AlignVCenter);
    }

    const NuvoLocNavItem& item() const { return m_item; }
    void setItem(const NuvoLocNavItem& item)
    {
        m_item = item;
        // Screen readers get the full name, even if the visible one is cut.
        setAccessibleName(item.name);
        elide(LongestName);
    }
    void elide(int width)
    {
        const QString shown =
            fontMetrics().elidedText(m_item.name, Qt::ElideRight, qMax(width, scaled(ShortestName)));
        // An ampersand in a folder's name is part of the name and must not turn into a shortcut.
        // It is handled after the name is cut, so that the comparison below sees plain names.
        setText(withoutMnemonic(shown));
        setToolTip(shown == m_item.name ? QString() : plainToolTip(m_item.name));
    }

private:
    NuvoLocNavItem m_item;
};

// An arrow from a folder to the one inside it.
class NuvoLocConnectorButton : public DirectedButton
{
public:
    explicit NuvoLocConnectorButton(QWidget* parent)
        : DirectedButton(parent, NuvoThemeSupports::ST_Custom)
    {
        // The arrow is only decoration: it takes neither the focus nor clicks.
        setFocusPolicy(Qt::NoFocus);
        setAttribute(Qt::WA_TransparentForMouseEvents);
        applyThemeClass(QStringLiteral("NuvoButton_Status"));
        setIcon(KDrawHelper::loadIcon("dialogbox_stroke_nextpage", this));
        setIconSize(QSize(scaled(16), scaled(16)));
        setContentsMargins(Scaling::dpiScaledMargins(1, 4, 1, 4));
    }
};

// The empty place after the path, on which only the focus ring is visible.
class TailSpace : public NuvoButton
{
public:
    using NuvoButton::NuvoButton;

    QSize sizeHint() const override { return QSize(scaled(TailWidth), 0); }
    // Keeps the space from being squeezed away. organize() reserves the same width.
    QSize minimumSizeHint() const override { return sizeHint(); }

protected:
    void draw(const KStyleOptionLiteButton* option, QPainter* painter) const override
    {
        drawFocusBorder(painter, option);
    }
};

struct Path
{
    QVector<NuvoLocNavItem> items; // from the top folder to the current one
    // True if the walk upwards met the root. The root itself is not among the items, so a path
    // equal to the root has none.
    bool startsBelowRoot = false;
};

Path pathWithIds(const QString& path, const QString& idPath, const QString& root)
{
    QStringList names = path.split('\\');
    const QStringList ids = idPath.split('\\');
    // If there are more names than IDs, the third name contains separators. Join its parts.
    const int surplus = names.size() - ids.size();
    // For "A\B\C\D\E" with four IDs, the surplus is 1. The third name becomes "C\D", which leaves
    // A, B, C\D and E, one for each ID.
    if (surplus > 0 && ids.size() >= 3)
        names = names.mid(0, 2) + QStringList(names.mid(2, surplus + 1).join('\\')) + names.mid(3 + surplus);
    Path result;
    // Walks from the current folder upwards and prepends, so the items end up with the top folder
    // first.
    for (int count = names.size(); count > 0; --count) {
        const QString itemPath = names.mid(0, count).join('\\');
        result.startsBelowRoot = !root.isEmpty() && itemPath.compare(root, Qt::CaseInsensitive) == 0;
        if (result.startsBelowRoot)
            break;
        // Names and IDs are matched from their ends. With 2 names and 3 IDs, the last name gets
        // all 3 IDs and the first name gets 2.
        const int idCount = qMax(0, ids.size() - (names.size() - count));
        if (!names[count - 1].isEmpty())
            result.items.prepend({names[count - 1], itemPath, ids.mid(0, idCount).join('\\')});
    }
    return result;
}

bool isWebAddress(const QString& path)
{
    return path.startsWith("http://", Qt::CaseInsensitive) ||
           path.startsWith("https://", Qt::CaseInsensitive);
}

// Returns the folders of a web address, starting with the host.
Path pathOfWebFolder(const QString& address, const QString& root)
{
    const auto withoutSlash = [](QString path) {
        while (path.endsWith('/'))
            path.chop(1);
        return path;
    };
    const QString end = withoutSlash(root);
    // The position after "//", where the host begins. The scheme is thus never taken for a folder.
    const int host = address.indexOf("//") + 2;
    Path result;
    for (QString current = withoutSlash(address); current.size() > host;) {
        result.startsBelowRoot = !end.isEmpty() && current == end;
        if (result.startsBelowRoot)
            break;
        const int nameStart = qMax(host, current.lastIndexOf('/') + 1);
        result.items.prepend({current.mid(nameStart), current, QString()});
        current = withoutSlash(current.left(nameStart));
    }
    return result;
}

Path pathOfFolder(const QString& folder, const QString& root)
{
    Path result;
    // Makes a relative path absolute and removes a trailing slash and "..", so that each cut at
    // the last slash yields one folder.
    QString current = QDir::cleanPath(QFileInfo(folder).absoluteFilePath());
    // "/home/user" gives "user" and "home". The loop stops at "/", for which readPath() adds an
    // item of its own.
    while (!result.startsBelowRoot && current.size() > 1) {
        result.startsBelowRoot = !root.isEmpty() && current == QDir::cleanPath(root);
        if (result.startsBelowRoot)
            break;
        const int slash = current.lastIndexOf('/');
        result.items.prepend({current.mid(slash + 1), current, QString()});
        current.truncate(qMax(1, slash));
    }
    return result;
}

} // namespace

class NuvoLocationNavigator::Private
{
public:
    // The width of a folder with the arrow before it; the first folder has no arrow. It depends on
    // the text the button shows at the moment, so elide() must be called first.
    int connectedWidth(int index) const
    {
        return buttons[index]->sizeHint().width() + (index > 0 ? connectors[index]->sizeHint().width() : 0);
    }

    QHBoxLayout* layout = nullptr;
    NuvoButton* overflow = nullptr;
    TailSpace* tail = nullptr;
    NuvoMenu* menu = nullptr;
    // The buttons, with the same indices as the items. Those after the last item are reused for longer paths.
    QVector<NuvoLocNavButton*> buttons;
    // The arrow at an index stands before the button with that index. The first one is never
    // shown.
    QVector<NuvoLocConnectorButton*> connectors;
    QVector<NuvoLocNavItem> items;
    // How many items, counted from the top folder, are only in the overflow menu. organize() sets
    // it.
    int hiddenCount = 0;
    QString path;
    QString idPath;
    QString root;
    QString computerName;
    QString driveName;
};

NuvoLocationNavigator::NuvoLocationNavigator(QWidget* parent)
    : NuvoWidget(parent)
    , d(std::make_unique<Private>())
{
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    d->layout = new QHBoxLayout(this);
    d->layout->setContentsMargins(Scaling::dpiScaledMargins(4, 2, 4, 2));
    d->layout->setSpacing(0);
    d->layout->setSizeConstraint(QLayout::SetNoConstraint); // folders that don't fit are hidden

    d->overflow = new NuvoButton(this, NuvoThemeSupports::ST_Small);
    d->overflow->applyThemeClass(QStringLiteral("NuvoButton_Status"));
    d->overflow->setIconSize(QSize(scaled(16), scaled(16)));
    d->overflow->setAccessibleName(tr("Folders above"));
    d->overflow->hide();
    connect(d->overflow, &NuvoButton::clicked, this, &NuvoLocationNavigator::onShowExtendNavItems);

    d->tail = new TailSpace(this, NuvoThemeSupports::ST_Custom);
    d->tail->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    // The text cursor hints that a click here starts editing.
    d->tail->setCursor(Qt::IBeamCursor);
    d->tail->setAccessibleName(tr("Edit the path"));
    connect(d->tail, &NuvoButton::clicked, this, &NuvoLocationNavigator::onTailSpaceClicked);
    d->layout->addWidget(d->overflow, 0, Qt::AlignVCenter);
    d->layout->addWidget(d->tail, 1);
    // The buttons get their fonts after these signals.
    themeSupports()->setAdaptToFontScaling(true);
    for (const auto change :
         {&NuvoThemeSupports::themePropertiesRefresh, &NuvoThemeSupports::fontScalingFactorChanged})
        connect(themeSupports(), change, this, &NuvoLocationNavigator::onDelayOrganizing,
                Qt::QueuedConnection);
}

NuvoLocationNavigator::~NuvoLocationNavigator() = default;

// Path.

QString NuvoLocationNavigator::currentPath() const
{
    return d->path;
}

void NuvoLocationNavigator::setCurrentPath(const QString& path)
{
    setPath(path, QString());
}

QString NuvoLocationNavigator::pathRoot() const
{
    return d->root;
}

void NuvoLocationNavigator::setPathRoot(const QString& root)
{
    d->root = root;
    if (root.isEmpty())
        d->path.clear();
}

QString NuvoLocationNavigator::rootPrefixName() const
{
    return d->driveName.isEmpty() ? tr("Drive") : d->driveName;
}

void NuvoLocationNavigator::setRootPrefixName(const QString& name)
{
    // An empty name is ignored and keeps the earlier one. A new name appears when a path is next
    // read.
    if (!name.isEmpty())
        d->driveName = name;
}

QString NuvoLocationNavigator::localPCName() const
{
    return d->computerName.isEmpty() ? tr("This PC") : d->computerName;
}

void NuvoLocationNavigator::setLocalPCName(const QString& name)
{
    if (!name.isEmpty())
        d->computerName = name;
}

void NuvoLocationNavigator::setPath(const QString& path, const QString& idPath)
{
    // An empty path is read again each time, because it is shown under the computer's name, which
    // may have changed.
    if (path != d->path || idPath != d->idPath || path.isEmpty()) {
        d->path = path;
        d->idPath = idPath;
        readPath();
    }
    // Always needed, even for the same path, because new buttons start hidden and only organize()
    // shows them.
    organize(width());
}

void NuvoLocationNavigator::readPath()
{
    const char* icon = "location_localpath";
    Path path;
    // The order matters: IDs come first whatever the path looks like, and web addresses must be
    // recognised before the test for a slash, which they would pass too.
    if (!d->idPath.isEmpty()) {
        path = pathWithIds(d->path, d->idPath, d->root);
        icon = "location_cloudpath";
    } else if (isWebAddress(d->path)) {
        path = pathOfWebFolder(d->path, d->root);
    } else if (d->path.contains('/')) {
        path = pathOfFolder(d->path, d->root);
        // Above a local path that does not start below the root, the file system's top and the
        // computer are added, which pathOfFolder() leaves out.
        if (!path.startsBelowRoot) {
            path.items.prepend({rootPrefixName() + QStringLiteral(" (/)"), QStringLiteral("/"), QString()});
            path.items.prepend({localPCName(), QString(), QString()});
        }
    } else {
        path.items.append({d->path.isEmpty() ? localPCName() : d->path, QString(), QString()});
    }
    d->items = path.items;
    d->overflow->setIcon(KDrawHelper::loadIcon(path.startsBelowRoot ? "location_connectroot" : icon, this));

    // Buttons are only added, never removed. After a path of five folders, one of three leaves two
    // spare buttons, which organize() hides.
    while (d->buttons.size() < d->items.size()) {
        auto* const connector = new NuvoLocConnectorButton(this);
        auto* const button = new NuvoLocNavButton(this);
        connect(button, &NuvoLocNavButton::clicked, this, &NuvoLocationNavigator::onNavItemBtnClicked);
        for (QWidget* const widget : std::initializer_list<QWidget*>{connector, button}) {
            widget->hide();
            // Each widget goes directly before the tail, so the arrow ends up before its button
            // and the tail stays last.
            d->layout->insertWidget(d->layout->indexOf(d->tail), widget, 0, Qt::AlignVCenter);
        }
        d->connectors.append(connector);
        d->buttons.append(button);
    }
    // By default, Qt moves the focus in the order of creation, in which the tail comes before the
    // folder buttons although it stands after them.
    orderFocusAsLaidOut(this);
    for (int i = 0; i < d->items.size(); ++i)
        d->buttons[i]->setItem(d->items[i]);
}

// Hides the folders that are farthest from the current one, which is always visible.
void NuvoLocationNavigator::organize(int width)
{
    const QMargins margins = d->layout->contentsMargins();
    const int room = width - margins.left() - margins.right() - d->tail->sizeHint().width();
    // The overflow button takes room only if something is hidden, so whether everything fits is
    // tested against the larger room.
    const int roomBesideMenu = room - d->overflow->sizeHint().width();
    const int last = d->items.size() - 1;
    int all = 0;
    for (int i = 0; i <= last; ++i) {
        // Names cut for an earlier, narrower width are restored before they are measured.
        d->buttons[i]->elide(scaled(LongestName));
        all += d->connectedWidth(i);
    }
    int first = 0;
    // Example: four folders of 100 each, a room of 250 and 220 beside the menu button. All need
    // 400, so it starts with the last one, adds the third for 200 and stops, since 300 exceeds
    // 220. The first two are hidden.
    if (last >= 0 && all > room) {
        int used = d->connectedWidth(last);
        for (first = last; first > 0 && used + d->connectedWidth(first - 1) <= roomBesideMenu; --first)
            used += d->connectedWidth(first - 1);
        // Not even the current folder fits alone, so its name is cut by the excess: 200 wide and
        // 30 too much gives 170.
        if (first == last && used > roomBesideMenu) {
            NuvoLocNavButton* const button = d->buttons[last];
            const int textWidth = button->fontMetrics().horizontalAdvance(button->item().name);
            button->elide(qMin(textWidth, scaled(LongestName)) - (used - roomBesideMenu));
        }
    }
    d->hiddenCount = first;
    d->overflow->setVisible(d->hiddenCount > 0);
    // Runs over all buttons, not only those with an item, so that spare ones are hidden. With no
    // items, last is -1 and nothing but the tail remains.
    for (int i = 0; i < d->buttons.size(); ++i) {
        const bool isShown = i >= first && i <= last;
        d->buttons[i]->setVisible(isShown);
        d->connectors[i]->setVisible(isShown && i > 0);
    }
}

void NuvoLocationNavigator::onDelayOrganizing()
{
    organize(width());
}

void NuvoLocationNavigator::resizeEvent(QResizeEvent* event)
{
    organize(width());
    NuvoWidget::resizeEvent(event);
}

QSize NuvoLocationNavigator::sizeHint() const
{
    // Does not depend on the path, so a long path does not make the window wider.
    return QSize(scaled(320), scaled(32));
}

QSize NuvoLocationNavigator::minimumSizeHint() const
{
    return QSize(scaled(120), scaled(32));
}

// Clicks. Slots may change the path or delete the bar.

void NuvoLocationNavigator::onNavItemBtnClicked()
{
    const int index = d->buttons.indexOf(static_cast<NuvoLocNavButton*>(sender()));
    // Spare buttons have no item behind them.
    if (index < 0 || index >= d->items.size())
        return;
    // A copy, because a slot that sets a new path replaces the items while the signal is still
    // being emitted.
    const NuvoLocNavItem item = d->items[index];
    Q_EMIT sigNavigationRequested(item.path, item.id);
}

void NuvoLocationNavigator::onShowExtendNavItems()
{
    if (!d->menu) {
        d->menu = new NuvoMenu(this, NuvoMenu::EffectDropShadow);
        d->menu->setProperty("item-text-offset", Scaling::dpiScaled(-5));
    }
    d->menu->clear();
    // The hidden folder nearest to the visible ones comes first and the top folder last.
    for (int i = d->hiddenCount - 1; i >= 0; --i) {
        QAction* const action = d->menu->addAction(withoutMnemonic(d->items[i].name));
        action->setProperty(PathProperty, d->items[i].path);
        action->setProperty(IdProperty, d->items[i].id);
    }
    const QRect anchor(d->overflow->mapToGlobal(QPoint()), d->overflow->size());
    if (d->menu->isEmpty())
        return;
    // Emit the signal after the menu has closed, because a slot may delete the bar together with the menu.
    const QPointer<NuvoLocationNavigator> alive(this);
    QAction* const chosen = d->menu->exec(anchor.bottomLeft() + QPoint(0, scaled(4)), anchor);
    // The chosen action is not touched if the bar is gone, as the menu is the bar's child and
    // would be gone too.
    if (alive)
        onExtendedMenuTriggered(chosen);
}

void NuvoLocationNavigator::onExtendedMenuTriggered(QAction* action)
{
    // Null if the menu was closed without a choice.
    if (action)
        Q_EMIT sigNavigationRequested(action->property(PathProperty).toString(),
                                      action->property(IdProperty).toString());
}

void NuvoLocationNavigator::onTailSpaceClicked()
{
    Q_EMIT sigFullEditRequested();
}

#include "moc_NuvoLocationNavigator.cpp"
