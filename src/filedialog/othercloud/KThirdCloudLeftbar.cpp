/*
 * Shows a list of the other cloud providers that are switched on and reports the chosen one by its
 * source. The constructor reads providers() once, makes one entry for each source and fixes the
 * list's height to its rows. Entry IDs are positions in m_sources moved by FirstProvider, and a
 * choice is mapped back the same way.
 */
#include "filedialog/othercloud/KThirdCloudLeftbar.h"

#include "filedialog/controls/KNameSpaceList.h"
#include "platform/krt/onlineparams.h"

#include <QVBoxLayout>

namespace {

// With 1 as the start, "google" gets the ID 1 and "dropbox" 2 if both are on. The lambda in the
// constructor subtracts it again, so 2 leads to m_sources[1].
constexpr int FirstProvider = 1;

} // namespace

KThirdCloudLeftbar::KThirdCloudLeftbar(QWidget* parent)
    : QWidget(parent)
    , m_list(new KNameSpaceList(NavigationId::OtherClouds))
    , m_sources(providers())
{
    auto* const layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(m_list);
    NavigationEntries entries;
    for (const QString& source : m_sources) {
        NavigationEntry entry;
        entry.id = FirstProvider + entries.size();
        entry.text = nameOf(source);
        entry.icon = "filedialog_place_cloud";
        entries.append(entry);
    }
    m_list->setEntries(entries);
    m_list->setAccessibleName(tr("Other providers"));
    m_list->setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    // Adds up the frame and each row with the spacing above and below it. The scroll bar is off,
    // so rows beyond this height would be out of sight.
    int height = 2 * m_list->frameWidth();
    for (int row = 0; row < m_list->count(); ++row)
        height += m_list->sizeHintForRow(row) + 2 * m_list->spacing();
    m_list->setFixedHeight(height);
    // The dialog's other places decide the width. Lists would like to be wide.
    m_list->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
    setFocusProxy(m_list);
    connect(m_list, &KNameSpaceList::placeChosen, this,
            [this](int id) { Q_EMIT sig_showThirdCloudPage(m_sources.value(id - FirstProvider)); });
}

QStringList KThirdCloudLeftbar::providers()
{
    QStringList sources;
    for (const char* const source : {"google", "dropbox"}) {
        QVariant value;
        const bool isGiven =
            krt::onlineparams::getParam_extra("pc_3rdcloud", QString("%1_valid").arg(source), value);
        // A provider is on unless its parameter, such as "google_valid", is "off". A missing
        // parameter leaves it on.
        if (!isGiven || value.toString() != "off")
            sources.append(source);
    }
    return sources;
}

QString KThirdCloudLeftbar::nameOf(const QString& source)
{
    return source == "dropbox"  ? QObject::tr("Dropbox")
           : source == "google" ? QObject::tr("Google")
                                : QString();
}

QString KThirdCloudLeftbar::driveNameOf(const QString& source)
{
    return source == "google" ? "Google Drive" : nameOf(source);
}

void KThirdCloudLeftbar::uncheckAll()
{
    m_list->selectItemById(NavigationId::None);
}

#include "moc_KThirdCloudLeftbar.cpp"
