/*
 * Fills a combo box with the chain of places from the computer down to the shown one, which comes
 * last and is selected. m_places runs parallel to the entries, so that the index of an activated
 * entry leads back to its place, which placeChosen() then reports. setPlace() and
 * setAlternateText() each rebuild both from scratch, and add() extends both together.
 */
#include "filedialog/controls/KFolderSelCombo.h"

#include "filedialog/CloudDriveRoots.h"
#include "filedialog/KFileDialogEx.h"
#include "ui/draw/DesignPixels.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QDir>
#include <QKeyEvent>

namespace {

// In design pixels.
constexpr int UsualWidth = 220;
constexpr int NarrowestWidth = 140;

} // namespace

KFolderSelCombo::KFolderSelCombo(int id, QWidget* parent)
    : NuvoComboBox(parent, NuvoThemeSupports::ST_Small)
{
    setObjectName(QString::number(id));
    // Larger texts get more width if there is room.
    setMaximumWidth(scaledForText(UsualWidth));
    // On small screens, the buttons beside it need the room.
    setMinimumWidth(scaled(NarrowestWidth));
    // Unlike currentIndexChanged(), activated() is emitted only for the user's choice, so filling
    // the list in setPlace() reports nothing.
    connect(this, QOverload<int>::of(&NuvoComboBox::activated), this,
            [this](int index) { Q_EMIT placeChosen(m_places.value(index)); });
}

void KFolderSelCombo::add(const DialogPlace& place, const QString& icon, const QString& text)
{
    m_places.append(place);
    addItem(KDrawHelper::loadIcon(icon), text);
}

void KFolderSelCombo::setPlace(const DialogPlace& shown)
{
    clear();
    m_places.clear();
    add(DialogPlace::computer(), "filedialog_place_computer", KFileDialogEx::tr("Computer"));
    // Collected by walking upwards until a place that isn't a folder. Prepending puts the
    // outermost folder first.
    QVector<DialogPlace> folders;
    for (DialogPlace place = shown; place.kind() == DialogPlace::Folder; place = place.parent())
        folders.prepend(place);
    for (const DialogPlace& folder : qAsConst(folders)) {
        const QString name = cloudDriveIsShareFolder(folder.path()) ? KFileDialogEx::tr("ShareFolder")
                                                                    : QDir(folder.path()).dirName();
        // A root has no directory name, so "/" is shown by its path.
        add(folder, "filedialog_place_folder", name.isEmpty() ? folder.path() : name);
    }
    if (shown == DialogPlace::recent())
        add(shown, "filedialog_place_recent", KFileDialogEx::tr("Recent"));
    // If no folder or recent entry was added, this selects the computer at index 0.
    setCurrentIndex(count() - 1);
}

void KFolderSelCombo::setAlternateText(const QString& text)
{
    clear();
    m_places.clear();
    add({}, "combobox_stroke_search", text);
    setCurrentIndex(0);
}

// Keys only open the list, and the wheel does nothing, because the dialog goes to a chosen place immediately.

void KFolderSelCombo::keyPressEvent(QKeyEvent* event)
{
    const int key = event->key();
    if (key == Qt::Key_Down || key == Qt::Key_Up || key == Qt::Key_Space || key == Qt::Key_F4)
        showPopup();
    else
        event->ignore();
}

void KFolderSelCombo::wheelEvent(QWheelEvent* event)
{
    event->ignore();
}

#include "moc_KFolderSelCombo.cpp"
