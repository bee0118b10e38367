/*
 * Lets the user pick where a file is saved and keeps the choice in a KSaveFilePathParame that
 * callers read and write by reference. Picking the local or cloud item opens the file dialog; its
 * answer goes into the parameters first and then into a hidden extra item that displays the
 * folder. If the dialog gives no folder, the box is set again from the stored parameters. Index
 * changes made by the code run through the same slot as the user's, so the slot has to ignore the
 * extra item. Separate static functions check a path and report an invalid one.
 */
#include "ui/editors/KSaveLocationComboBox.h"

#include "core/KCfdInputBoxBase.h"
#include "platform/krt/product.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/PlainText.h"
#include "ui/draw/style/KStyleOptionLiteComboBox.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/theme/VuviZiRes.h"
#include "ui/windows/NuvoContentDlg.h"

#include <QAbstractItemDelegate>
#include <QDir>
#include <QHBoxLayout>
#include <QLabel>
#include <QListView>
#include <QStandardPaths>
#include <QTextDocument>

namespace {

// The values are the items' positions, so they must match the order in which initUI() and
// initExportLocationCombobox() add the items.
enum Entry { BesideSource, LocalFolder, CloudFolder, ChosenFolder };

using Parameters = KCfdInputBoxBase::Parameters;

// Returns the account whose drive the folder is, or an empty string. Such a folder has the account's number
// in its name.
QString ownerOf(const QString& folderName)
{
    const QString number = folderName.section('_', 0, 0);
    const bool isNumber = !number.isEmpty() && std::all_of(number.begin(), number.end(), [](QChar letter) {
        return letter >= '0' && letter <= '9';
    });
    // "1234_files" gives "1234", while "files" and "0_files" give an empty string. A number too
    // large for 64 bits converts to 0 and therefore counts as no account, too.
    return isNumber && number.toULongLong() != 0 ? number : QString();
}

} // namespace

class KSaveLocationComboBox::Private
{
public:
    Parameters dialogParameters(bool inCloud) const
    {
        const QString title = KSaveLocationComboBox::tr("ok");
        QString folder = parameters.localMachineDirPath;
        if (folder.isEmpty())
            folder = QStandardPaths::writableLocation(QStandardPaths::DesktopLocation);
        Parameters input{
            {"Title", title},
            {"ConfirmButton", title},
            {"InitialDir", inCloud ? sourceFolder : folder},
            {"Index", "2"},
            {"Filter", " |*.xxx"},
            {"AppName", QCoreApplication::applicationName()},
            {"AllowMultiSel", "0"},
            {"IsCloudCmdTag", "0"},
            {"IsOpenDirDialog", "1"},
            {"IsShowRecentTab", "0"},
            {"IsShowCloudTab", "1"},
            {"AllowSelRoot", "1"},
            {"IsReturnCloudMetaData", "1"},
            {"BusinessFrom", businessSource},
        };
        if (inCloud)
            input.insert("CloudAsInitialDir", "1");
        return input;
    }

    KSaveFilePathParame parameters;
    QString sourceFolder;
    QString businessSource;
};

KSaveLocationComboBox::KSaveLocationComboBox(QWidget* parent)
    : NuvoComboBox(parent, NuvoThemeSupports::ST_Large)
    , d(std::make_unique<Private>())
{
    VuviZiRes::ensureRes();
    itemDelegate()->setProperty("themeClassName", "NuvoComboBox_Item");
    setProperty("themeClassName", "NuvoComboBox");
    initUI();
    initExportLocationCombobox();
    // Connected after the items have been added, so that filling the box can't run the slot and
    // open a dialog or reset the parameters.
    connect(this, qOverload<int>(&NuvoComboBox::currentIndexChanged), this,
            &KSaveLocationComboBox::onSavePathTypeChangeSlot);
}

KSaveLocationComboBox::~KSaveLocationComboBox() = default;

void KSaveLocationComboBox::initUI()
{
    setArrowIcon(KDrawHelper::loadIcon("combobox_fill_arrow_s_16"), QSize());
    setFixedSize(scaledForText(240), scaledForText(30));
    addItem(tr("Same location of source file"));
    addItem(tr("Custom save location"));
    addItem(krt::product::getVEKDriveDisplayName());
}

// The first item shows the chosen folder. The user can't choose it.
void KSaveLocationComboBox::initExportLocationCombobox()
{
    // count() is 3 after initUI(), so the new item lands at ChosenFolder. Calling the two
    // functions in the other order would break the positions.
    insertItem(count(), QString());
    setItemEnable(ChosenFolder, false);
    if (auto* const list = qobject_cast<QListView*>(view()))
        list->setRowHidden(ChosenFolder, true);
}

void KSaveLocationComboBox::setSavePathParame(KSaveFilePathParame parameters)
{
    d->parameters = std::move(parameters);
    loadLastUsrOptions();
}

KSaveFilePathParame& KSaveLocationComboBox::getSaveFileParameRef()
{
    // The reference is valid as long as the box exists. Changes made through it don't update the
    // displayed item.
    return d->parameters;
}

void KSaveLocationComboBox::setSourceDirPath(const QString& path)
{
    d->sourceFolder = path;
    // Drops one trailing separator, so "/work/" becomes "/work" where the separator is a slash.
    // The size check keeps a lone "/" intact.
    if (path.size() > 1 && path.endsWith(QDir::separator()))
        d->sourceFolder.chop(1);
}

void KSaveLocationComboBox::setBizSource(const QString& source)
{
    d->businessSource = source;
}

// Leaves the wheel to the widget that contains the box.
void KSaveLocationComboBox::wheelEvent(QWheelEvent* event)
{
    QWidget::wheelEvent(event);
}

void KSaveLocationComboBox::onSavePathTypeChangeSlot(int index)
{
    // ChosenFolder matches neither branch. showFolder() selects it, and reacting to that would
    // open the dialog again.
    if (index == BesideSource) {
        d->parameters.reset();
        setToolTip(QString());
    } else if (index == LocalFolder || index == CloudFolder) {
        chooseFolder(index == CloudFolder);
    }
}

void KSaveLocationComboBox::chooseFolder(bool inCloud)
{
    const std::unique_ptr<KCfdInputBoxBase> dialog = loadCloudFileDialogProxy();
    if (!dialog)
        return loadLastUsrOptions();
    // exec() runs an event loop in which the box can be destroyed. Its members must not be touched
    // after that, so this pointer is checked first.
    const QPointer<KSaveLocationComboBox> alive = this;
    Parameters output;
    dialog->setParams(0, 0, d->dialogParameters(inCloud), output, false);
    dialog->setPalette(KDrawHelper::getPaletteFromTheme("FileDialog"));
    dialog->setModal(true);
    dialog->exec(this, 1, {});
    if (!alive)
        return;

    const QString cloudFolder = output.value("CloudFilePath");
    const QString localFolder = output.value("OpenFileNames");
    // The cloud folder wins if the dialog returns both.
    if (!cloudFolder.isEmpty()) {
        d->parameters.setCloudDirPath(cloudFolder);
        d->parameters.setOutputParam(output);
        // The parameters are complete before showFolder() changes the index, so that other
        // receivers of currentIndexChanged read the new place.
        d->parameters.savePathType = KSaveFilePathParame::CloudFolder;
        showFolder(cloudFolder);
    } else if (!localFolder.isEmpty()) {
        d->parameters.setLocalMachineDirPath(localFolder);
        d->parameters.savePathType = KSaveFilePathParame::LocalFolder;
        showFolder(d->parameters.localMachineDirPath);
    } else {
        loadLastUsrOptions();
    }
}

void KSaveLocationComboBox::loadLastUsrOptions()
{
    KSaveFilePathParame& parameters = d->parameters;
    const bool hasFolder = parameters.savePathType == KSaveFilePathParame::LocalFolder ||
                           parameters.savePathType == KSaveFilePathParame::CloudFolder;
    // A cloud folder is shown without checking that it exists. A local one has to exist on disk;
    // otherwise the choice falls back to the source file's folder.
    if (hasFolder && parameters.isCloudPath) {
        showFolder(parameters.cloudDirPath);
        return;
    }
    if (hasFolder && !parameters.localMachineDirPath.isEmpty() &&
        QDir(parameters.localMachineDirPath).exists()) {
        showFolder(parameters.localMachineDirPath);
        return;
    }
    if (hasFolder)
        parameters.reset();
    // If this changes the index, for example after a cancelled dialog, the slot runs and resets
    // the parameters and the tooltip as well.
    setCurrentIndex(BesideSource);
}

void KSaveLocationComboBox::showFolder(const QString& path)
{
    setToolTip(plainToolTip(path));
    KStyleOptionLiteComboBox option;
    initStyleOption(option);
    // Eliding in the middle keeps both the start of the path and the last folder's name readable;
    // the tooltip has the full path.
    const QString text = QFontMetrics(option.font).elidedText(path, Qt::ElideMiddle, option.textRect.width());
    // Otherwise, the first slash would be at the end in layouts from right to left.
    const QString leftToRightMark(isRightToLeft() ? QChar(0x200E) : QString());
    setItemText(ChosenFolder, leftToRightMark + text);
    // Moving on from the local or cloud item matters: the index changes again when the user picks
    // the same item once more, and so the dialog opens again.
    setCurrentIndex(ChosenFolder);
}

// Invalid paths.

bool KSaveLocationComboBox::isWritablePath(const QString& path, bool requiresWritable)
{
    const QFileInfo named(path);
    // The path of an existing file stands for the folder that contains it. A path that doesn't
    // exist is neither file nor folder and is rejected.
    const QFileInfo folder(named.isFile() ? named.absolutePath() : path);
    return folder.isDir() && (!requiresWritable || folder.isWritable());
}

bool KSaveLocationComboBox::isValidExportPath(const QString& path, const QString& accountId,
                                              bool requiresWritable)
{
    // A ".." could lead from one account's folder into another's.
    const QString cleanPath = QDir::cleanPath(path);
    const QStringList names = cleanPath.split('/', Qt::SkipEmptyParts);
    const QString drive = krt::product::getVEKDriveDisplayName();
    const QString enterpriseDrive = krt::product::getVEKEnterpriseDriveDisplayName();
    // The account's folder is expected directly above the first folder with a drive's name. In
    // "/data/1234_files/Drive/reports", with "Drive" as the display name, the owner is "1234".
    const auto found = std::find_if(names.begin(), names.end(), [&](const QString& name) {
        return name == drive || name == enterpriseDrive;
    });
    const QString owner =
        found == names.end() || found == names.begin() ? QString() : ownerOf(*std::prev(found));
    // For a folder with an owner, just the account is compared; neither existence nor write access
    // is checked.
    return owner.isEmpty() ? isWritablePath(cleanPath, requiresWritable) : owner == accountId;
}

int KSaveLocationComboBox::showPathIsInValidMsgBox(QWidget* parent)
{
    // The parent may delete the dialog while exec() runs. The pointer is then null, and the delete
    // below does nothing.
    const QPointer<NuvoContentDlg> dialog = new NuvoContentDlg(parent, NuvoContentDlg::NoIcon);
    dialog->setThemeClassName("NuvoContentDlgRedTitle");
    dialog->setTitle(QObject::tr("Invalid output path"));
    dialog->setTitleIcon(NuvoContentDlg::ErrorIcon, true);
    dialog->setButtonText(NuvoContentDlg::LeftButton, QObject::tr("To modify"));
    dialog->setButtonResult(NuvoContentDlg::LeftButton, 1);
    dialog->setOnlyButton(NuvoContentDlg::LeftButton);
    dialog->setContentAlignment(Qt::AlignLeft | Qt::AlignVCenter);
    dialog->setContent(QObject::tr("[Save location] path is invalid or does not match the current account "
                                   "number. Please select again.Path and try again"));
    const int result = dialog->exec();
    delete dialog;
    return result;
}

QWidget* KSaveLocationComboBox::genInvalidToastWidget(QWidget* parent)
{
    auto* const widget = new QWidget(parent);
    auto* const icon = new QLabel;
    icon->setFixedSize(Scaling::dpiScaledSize(16, 16));
    icon->setPixmap(KDrawHelper::loadIcon("warning_icon").pixmap(icon->size(), QIcon::Normal, QIcon::Off));

    auto* const message = new NuvoLabel;
    message->applyThemeClass("KxPdfDialog");
    message->setCustomTextPropName("error-01");
    message->setPixelSize(scaled(12));
    message->setText(tr("The path is invalid. Please change the path"));

    // The layout belongs to the widget, so adding the icon and the message makes them its
    // children, and they are deleted with it.
    auto* const layout = new QHBoxLayout(widget);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(0);
    layout->addStretch();
    layout->addWidget(icon);
    layout->addSpacing(scaled(3));
    layout->addWidget(message);
    layout->addStretch();
    // The text must be set before its width is read. Of the 30 units added, the icon takes 16 and
    // the gap 3, which leaves 11 for the stretches on both sides.
    widget->setFixedSize(scaled(30) + message->sizeHint().width(), scaledForText(30));
    return widget;
}

#include "moc_KSaveLocationComboBox.cpp"
