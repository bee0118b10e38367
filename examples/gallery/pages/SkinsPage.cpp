/*
 * Lets the user change the look of the skin and shows its current state. The constructor builds
 * the groups and calls showSkin(), which runs again on each inner_skinChanged signal and brings
 * the history and the boxes for accent, font and size in line with the skin. Changes go the other
 * way, through ownlook, corvane::chooseSkin() or m_skin itself. The download group registers the
 * sample skin, fetches it and applies it when the manager reports the end. The note reads the
 * theme whenever it is painted, so it shows whether the package is there.
 */
#include "GalleryServers.h"
#include "Host.h"
#include "OwnLook.h"
#include "Pages.h"
#include "pages/PageParts.h"

#include "platform/krt/dirs.h"
#include "platform/krt/settings.h"
#include "servers/PluginPackages.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoCheckBox.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/skin/KCompendSkinInfo.h"
#include "ui/skin/KSkin.h"
#include "ui/skin/KSkinDownloadMgr.h"
#include "ui/skin/SuiteSkin.h"

#include <QComboBox>
#include <QFontDatabase>
#include <QFormLayout>
#include <QLabel>
#include <QListWidget>
#include <QPainter>
#include <QProgressBar>
#include <QSignalBlocker>

// Changes the skin: downloads another one, changes the accent colour and the text, and adds a component's
// package.

namespace {

// Serves as the package's name, as its folder under addons and as the name of its icon.
constexpr char PackageName[] = "gallery_note";
constexpr char CountingKey[] = "ui_statistics";

// Hues that differ from the colours of messages.
const struct
{
    const char* title;
    // The entry with -1 must stay first, because nearestAccent() returns 0 for the skin's own
    // accent and leaves that entry out when it compares hues.
    int hue;
} Accents[] = {{"The skin's own", -1}, {"Teal", 180}, {"Indigo", 245}, {"Violet", 280}, {"Magenta", 315}};

const struct
{
    const char* title;
    double scale;
} TextSizes[] = {{"Small", 0.9}, {"Normal", 1}, {"Large", 1.15}, {"Very large", 1.3}};

// A note that uses the colours and the icon of the package.
class Note : public QWidget
{
public:
    Note() { setMinimumHeight(scaled(48)); }

private:
    void paintEvent(QPaintEvent*) override
    {
        // Returns the fallback for a name that the theme doesn't have, so the note can be painted
        // without the package.
        const auto color = [](const char* name, const QColor& fallback) {
            return KDrawHelper::getColorFromTheme("GalleryNote", name, fallback);
        };
        const bool isThere = KDrawHelper::hasThemeClass(QString("GalleryNote"));
        const QRect inside = rect().adjusted(scaled(12), 0, -scaled(12), 0);
        QPainter painter(this);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(color("border", palette().color(QPalette::Mid)));
        painter.setBrush(color("background", Qt::transparent));
        // The inset of half a pixel puts the middle of the thin outline on the pixels' centres, so
        // it isn't spread over two rows and stays inside the widget.
        painter.drawRoundedRect(QRectF(rect()).adjusted(0.5, 0.5, -0.5, -0.5), scaled(6), scaled(6));
        painter.setPen(color("text", palette().color(QPalette::Text)));
        const int iconSize = isThere ? scaled(24) : 0;
        if (isThere)
            KDrawHelper::loadIcon(PackageName)
                .paint(&painter, QRect(inside.left(), (height() - iconSize) / 2, iconSize, iconSize));
        // At a scale of 1 the text starts 12 pixels from the left edge, or 42 if the icon of 24
        // and its gap of 6 come first.
        painter.drawText(inside.adjusted(isThere ? iconSize + scaled(6) : 0, 0, 0, 0),
                         Qt::AlignVCenter | Qt::TextSingleLine,
                         isThere ? tr("A note in the package's colors, with its icon")
                                 : tr("This note has no colors and icon yet"));
    }
};

class SkinsPage : public QWidget
{
public:
    // The current skin must be a KSkin when the page is created. The page keeps a reference to it,
    // so that object must outlive the page.
    SkinsPage()
        : m_skin(*qobject_cast<KSkin*>(KDrawHelper::currentSkin()))
    {
        auto* layout = new QVBoxLayout(this);
        layout->setSpacing(scaled(12));
        // These functions create the widgets that showSkin() fills, so they must run before it.
        // Their order is the order on the page.
        for (QWidget* part :
             {createOwnLook(), createHistory(), createDownload(), createPackage(), createCounting()}) {
            part->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Maximum);
            layout->addWidget(part);
        }
        layout->addStretch();
        connect(&m_skin, &KSkin::inner_skinChanged, this, &SkinsPage::showSkin);
        showSkin();
    }

private:
    QWidget* createOwnLook()
    {
        m_accent = new QComboBox;
        for (const auto& accent : Accents)
            m_accent->addItem(tr(accent.title), accent.hue);
        m_family = new QComboBox;
        m_family->addItem(tr("The skin's own"), QString());
        for (const QString& family : QFontDatabase().families(QFontDatabase::Latin)) {
            // Symbol fonts have no letters.
            if (!QFontDatabase().isPrivateFamily(family) &&
                !QFontDatabase().writingSystems(family).contains(QFontDatabase::Symbol))
                m_family->addItem(family, family);
        }
        m_size = new QComboBox;
        for (const auto& size : TextSizes)
            m_size->addItem(tr(size.title), size.scale);
        // The activated signal comes only from the user's choice. When showSkin() selects entries,
        // the skin isn't changed again.
        connect(m_accent, QOverload<int>::of(&QComboBox::activated), this,
                [this] { ownlook::setAccentHue(m_skin, m_accent->currentData().toInt()); });
        for (QComboBox* box : {m_family, m_size})
            connect(box, QOverload<int>::of(&QComboBox::activated), this, [this] {
                // Font and size are set together, so a change in one box also passes on the
                // current value of the other.
                ownlook::setText(m_skin,
                                 {m_family->currentData().toString(), m_size->currentData().toDouble()});
            });

        auto* form = new QWidget;
        auto* rows = new QFormLayout(form);
        rows->setContentsMargins(0, 0, 0, 0);
        rows->setFieldGrowthPolicy(QFormLayout::FieldsStayAtSizeHint);
        for (QComboBox* box : {m_accent, m_family, m_size})
            box->setFixedWidth(scaled(280));
        rows->addRow(tr("&Accent:"), m_accent);
        rows->addRow(tr("&Font:"), m_family);
        rows->addRow(tr("Text &size:"), m_size);
        return group(tr("Your own look"), {form});
    }

    QWidget* createHistory()
    {
        m_history = named(tr("Recent skins"), new QListWidget);
        m_history->setFixedHeight(scaled(96));
        auto* forget = new NuvoButton(tr("F&orget the others"));
        // The name is taken out as a string of its own before the skin changes. This matters
        // because showSkin() clears the list, which deletes the item.
        connect(m_history, &QListWidget::itemActivated, this, [](const QListWidgetItem* item) {
            corvane::chooseSkin(item->data(Qt::UserRole).toString());
        });
        connect(forget, &NuvoButton::clicked, this, [this] {
            m_skin.clearCurrentUserSkinHistory();
            // Fills the list again without relying on a signal from the skin.
            showSkin();
        });
        return group(tr("Recent skins: double-click to apply"), {m_history, inOneLine({forget})});
    }

    QWidget* createDownload()
    {
        m_get = new NuvoButton(tr("&Download and apply"));
        m_progress = named(tr("Download"), new QProgressBar);
        m_state = new QLabel;
        m_state->setWordWrap(true);
        const bool isOffered = areLocalServersUsed();
        m_get->setEnabled(isOffered);
        m_state->setText(isOffered ? tr("Ready to download") : needsServers());
        KSkinDownloadMgr* const downloads = m_skin.getSkinDownloadMgr();
        connect(m_get, &NuvoButton::clicked, this, &SkinsPage::download);
        // The first argument is ignored, so the bar follows each download that this manager
        // reports.
        connect(downloads, &KSkinDownloadMgr::progressChanged, this, [this](int, int percent) {
            m_progress->setValue(percent);
            m_state->setText(tr("%1% downloaded").arg(percent));
        });
        connect(downloads, &KSkinDownloadMgr::downloadFinished, this, [this] {
            m_progress->setValue(100);
            m_get->setEnabled(true);
            m_state->setText(corvane::chooseSkin(servers::SampleSkin) ? tr("Applied")
                                                                      : tr("The skin couldn't be applied."));
        });
        connect(downloads, &KSkinDownloadMgr::downloadFailed, this, [this] {
            m_get->setEnabled(true);
            m_state->setText(tr("The skin couldn't be downloaded."));
        });
        return group(tr("Download another skin: %1").arg(skinTitle(servers::SampleSkin)),
                     {inOneLine({m_get}), m_progress, m_state});
    }

    void download()
    {
        KCompendSkinInfo info;
        info.name = servers::SampleSkin;
        info.skinId = "1";
        // The call of downloadSkin() passes only the name, so the name and the identifier are
        // written first.
        m_skin.writePluginSkinInfoData(&info);
        m_progress->setValue(0);
        // A negative result means that no download has started. The button then stays enabled for
        // another try; otherwise it is off until the manager reports success or failure.
        const bool isStarted = m_skin.getSkinDownloadMgr()->downloadSkin(info.name) >= 0;
        m_get->setEnabled(!isStarted);
        m_state->setText(isStarted ? tr("Downloading…")
                                   : tr("The list of skins is still loading. Try again in a moment."));
    }

    QWidget* createPackage()
    {
        auto* add = new NuvoCheckBox;
        add->setText(tr("A&dd the package \"%1\"").arg(PackageName));
        // Set before toggled is connected, so that a package that is already there isn't added
        // again.
        add->setChecked(m_skin.hasSubPackage(PackageName));
        auto* const note = new Note;
        connect(add, &NuvoCheckBox::toggled, this, [this, note](bool isAdded) {
            if (isAdded)
                m_skin.addSubPackage(PackageName, krt::dirs::frameworks() + "/addons/" + PackageName, {});
            else
                m_skin.removeSubPackage(PackageName);
            // The note asks for its colours only while painting, so it must be painted anew.
            note->update();
        });
        return group(tr("Colors and icons of your own"), {add, note});
    }

    QWidget* createCounting()
    {
        auto* count = new NuvoCheckBox;
        count->setText(tr("&Count the controls of each page after the next start"));
        count->setChecked(krt::KCommonSettings().value(CountingKey, false).toBool());
        // Two settings get the same value: ui_statistics and ui_statistics_save.
        connect(count, &NuvoCheckBox::toggled, this, [](bool isOn) {
            krt::KCommonSettings().setValue(CountingKey, isOn);
            krt::KCommonSettings().setValue(QString(CountingKey) + "_save", isOn);
        });
        auto* place = new QLabel(
            tr("The reports are saved in %1 when the gallery is closed.").arg(m_skin.getSkinConfigPath()));
        place->setWordWrap(true);
        place->setTextInteractionFlags(Qt::TextSelectableByMouse);
        return group(tr("Reports for developers"), {count, place});
    }

    void showSkin()
    {
        const QString current = m_skin.getSkinInfo().name;
        m_history->clear();
        QStringList names = m_skin.getCurrentUserSkinHistory();
        names.removeAll(QString());
        // The current skin gets a row even if the history lacks it. If the history holds an empty
        // name and "dark", and the current skin is "light", the list becomes "light", "dark".
        if (!names.contains(current))
            names.prepend(current);
        for (const QString& name : qAsConst(names)) {
            auto* item = new QListWidgetItem(skinTitle(name), m_history);
            item->setData(Qt::UserRole, name);
            if (name == current)
                m_history->setCurrentItem(item);
        }
        const ownlook::Text text = ownlook::text();
        // For a font that isn't in the list, findData() returns -1, and qMax() turns this into the
        // first entry, the skin's own.
        m_family->setCurrentIndex(qMax(0, m_family->findData(text.family)));
        m_size->setCurrentIndex(qMax(0, m_size->findData(text.scale)));
        m_accent->setCurrentIndex(nearestAccent(ownlook::accentHue(m_skin)));
    }

    // Returns the index of the accent with the smallest difference in hue: 200 is 20 away from
    // Teal and 45 from Indigo, so it gives 1. While nearest is 0 the next entry is taken without a
    // comparison, which keeps the -1 of the first entry out of the calculation. A negative hue
    // doesn't enter the loop and gives 0. On a tie the earlier entry stays.
    static int nearestAccent(int hue)
    {
        int nearest = 0;
        for (int i = 1; hue >= 0 && i < int(std::size(Accents)); ++i) {
            if (nearest == 0 || qAbs(Accents[i].hue - hue) < qAbs(Accents[nearest].hue - hue))
                nearest = i;
        }
        return nearest;
    }

    KSkin& m_skin;
    QComboBox* m_accent = nullptr;
    QComboBox* m_family = nullptr;
    QComboBox* m_size = nullptr;
    QListWidget* m_history = nullptr;
    NuvoButton* m_get = nullptr;
    QProgressBar* m_progress = nullptr;
    QLabel* m_state = nullptr;
};

QWidget* createPage()
{
    return new SkinsPage;
}

// Passes createPage as a function, because this object is initialised before main() has created
// the application that widgets need.
const Page page(PageGroup::Look, "skins", "Your own look",
                "Light or dark, your accent color, your font, and more skins", "KSkin, KSkinDownloadMgr",
                createPage);

} // namespace
