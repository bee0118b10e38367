/*
 * Opens the suite's file dialog with different parameters and reports what was chosen. The buttons
 * for opening, saving and choosing a folder all lead to run(), which merges fixed values, checked
 * options and the button's own values, shows the dialog and writes the result to m_results. A
 * second kind of button starts another gallery process instead, for product values that can't
 * change in a running program. The pictures bypass run(): pictureOf() prepares the dialog
 * directly, lists a temporary sample folder and grabs the window without showing it.
 */
#include "OwnCloudPage.h"
#include "Pages.h"

#include "apps/services/KRecentFileProxy.h"
#include "core/KCoreApplication.h"
#include "filedialog/FileDialogWindow.h"
#include "filedialog/KFileDialogEx.h"
#include "filedialog/KslInputBox.h"
#include "filedialog/controls/KDrawBrowserWnd.h"
#include "filedialog/controls/KGradientCtrl.h"
#include "pages/PageParts.h"
#include "pages/WindowPictures.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/ksafe.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoCheckBox.h"
#include "ui/theme/NuvoSkin.h"
#include "ui/theme/VuviZiRes.h"

#include <QCoreApplication>
#include <QEventLoop>
#include <QFileInfo>
#include <QFileSystemModel>
#include <QLabel>
#include <QTemporaryDir>
#include <QTimer>

// Shows the file dialog: buttons that open it, its options, and images of it.

namespace {

using krt::ksafe::KProcess;

// Alternates names and patterns, separated by bars, with semicolons between the patterns of one
// name. An entry must add both parts, or all later pairs would shift.
const char Filters[] = "Documents|*.docx;*.vek|Spreadsheets|*.xlsx|Texts|*.txt|All files|*.*";

// A check box that changes a setting of the dialog.
struct Option
{
    // The fields are plain pointers, so they must point to literals or other text that lives as
    // long as the page. The key and value reach the dialog only while the box is checked.
    const char* text;
    const char* key;
    const char* value;
};

// The value is what a checked box sends, which isn't always "1": "Don't follow links" has to
// switch something off and sends "0".
const QVector<Option> OpenOptions = {
    {"Photos from the phone", "IsShowPhonePicBtn", "1"},
    {"Images from the store", "IsShowResourceClipBtn", "1"},
    {"Image effects", "IsShowSetPicEffectBtn", "1"},
    {"Only cloud files", "IsHideLocalTab", "1"},
    {"Always on top", "WndStyleTopMost", "1"},
    {"Don't follow links", "DereferenceLinks", "0"},
};
const QVector<Option> SaveOptions = {
    {"Ask before replacing a file", "IsConfirmOverwrite", "1"},
    {"Encryption", "ShowEncryptBtn", "1"},
    {"Open the file after saving", "OpenSavedFileText", "Open the file after saving"},
    {"Older formats", "MaintainCmptInit", "1"},
    {"Only choose a folder", "IsOpenSaveFileDialog", "1"},
    {"Encryption with the account", "ShowSaveAccountEncryptDocCheck", "true"},
};

// Other settings, with their values.
const QVector<QPair<const char*, const char*>> Choices = {
    {"IsOpenSavedFile", "Open it after saving"},
    {"IsMaintainCompatibility", "Keep it readable for older programs"},
    {"PhonePicTriggered", "Get photos from the phone"},
    {"ResourceClipTriggered", "Get images from the store"},
};

class FileDialogPage : public QWidget
{
public:
    FileDialogPage()
    {
        VuviZiRes::ensureRes();
        m_results->setWordWrap(true);
        m_results->setTextInteractionFlags(Qt::TextSelectableByMouse);
        auto* const more = new NuvoButton("More");
        more->getThemeSupports()->setFocusFrameEnabled(true);
        more->setArrowType(Qt::DownArrow);
        more->setCheckable(true);
        QWidget* const options = createOptions();
        // Matches the button More, which starts unchecked. From then on, its toggled signal passes
        // the checked state straight to setVisible().
        options->hide();
        connect(more, &NuvoButton::toggled, options, &QWidget::setVisible);
        auto* const layout = new QVBoxLayout(this);
        layout->setSpacing(scaled(12));
        // The second argument is the type that run() passes on: 1 for opening and 0 for saving.
        auto* const open = button("Open a file…", 1, {});
        auto* const save = button("Save a file…", 0, {});
        layout->addWidget(inOneLine({open, save, more}));
        layout->addWidget(m_results);
        layout->addWidget(options);
        // Takes the picture during construction, so the page isn't ready until both pictures have
        // been listed and grabbed.
        layout->addWidget(picture(true, open), 0, Qt::AlignLeft);
        layout->addWidget(picture(false, save), 0, Qt::AlignLeft);
        layout->addStretch();
    }

private:
    QWidget* createOptions()
    {
        auto* const options = new QWidget;
        auto* const layout = new QVBoxLayout(options);
        layout->setContentsMargins(0, 0, 0, 0);
        layout->addWidget(inOneLine({button("Open several files…", 1, {{"AllowMultiSel", "1"}}),
                                     button("Choose a folder…", 1, {{"IsOpenDirDialog", "1"}})}));
        QWidget* const boxes =
            inOneLine({optionBoxes("When opening", OpenOptions), optionBoxes("When saving", SaveOptions)});
        layout->addWidget(boxes);
        m_ownCloud->setText("Use the gallery's own page for cloud files");
        // Starts with the product's value, which is also one of those that the button "A company's
        // cloud" below passes to the gallery it opens.
        m_ownCloud->setChecked(krt::kcmc::support("ThirdCloudDisk"));
        layout->addWidget(m_ownCloud);
        layout->addWidget(group("Open another gallery with",
                                {another("Compact fields", {"Support/FileDialogLayout=true"}),
                                 another("Cloud drive", {"Product/DriveMode=true"}),
                                 another("A company's cloud", {"Support/ThirdCloudDisk=true",
                                                               "Support/FileDlgCheckCloudDiskEntry=true"}),
                                 another("Formats for teams", {"Support/EnableSupportTeamSecurity=true"})},
                                Qt::Horizontal));
        layout->addWidget(group("Places", {addedPlace()}));
        return options;
    }

    QWidget* optionBoxes(const QString& title, const QVector<Option>& options)
    {
        QList<QWidget*> boxes;
        for (const Option& option : options) {
            auto* const box = new NuvoCheckBox;
            box->setText(option.text);
            // One side must be a QLatin1String: comparing two plain character pointers would
            // compare addresses instead of texts. This is the only option that starts checked.
            box->setChecked(option.key == QLatin1String("IsConfirmOverwrite"));
            // The boxes of both groups go into one list, and run() reads all of it whatever the
            // type. A checked option for saving is therefore also sent when opening.
            m_options.append({box, option});
            boxes.append(box);
        }
        return group(title, boxes);
    }

    NuvoButton* button(const QString& text, int type, const KslInputBox::Parameters& more)
    {
        auto* const button = new NuvoButton(text);
        button->getThemeSupports()->setFocusFrameEnabled(true);
        // Captures copies, because the click comes after this method has returned. The button's
        // text also serves as the dialog's title.
        connect(button, &NuvoButton::clicked, this, [=] { run(text, type, more); });
        return button;
    }

    // Creates the controls that add a folder to the dialog's places under another name.
    QWidget* addedPlace()
    {
        auto* const row = new QWidget;
        auto* const layout = new QHBoxLayout(row);
        layout->setContentsMargins(0, 0, 0, 0);
        auto* const add = new NuvoButton("Add a place…");
        add->getThemeSupports()->setFocusFrameEnabled(true);
        layout->addWidget(add);
        // Adds three controls for a folder: the place itself and the buttons that rename and
        // remove it. They are inserted from position 1, directly after the button "Add a place…",
        // so the newest place comes first and older ones move to the right.
        const auto show = [=](const QString& folder) {
            auto* const place =
                new KGradientCtrl(ControlId::AddedPlace, "filedialog_place_folder", QDir(folder).dirName());
            auto* const rename = new NuvoButton("Rename");
            auto* const remove = new NuvoButton("Remove");
            int position = 1;
            for (QWidget* const part : QWidgetList{place, rename, remove})
                layout->insertWidget(position++, part);
            connect(rename, &NuvoButton::clicked, place, &KGradientCtrl::startEditing);
            connect(remove, &NuvoButton::clicked, place, &KGradientCtrl::startFadeOut);
            // Removing takes two steps: the click starts the fading, and the controls are deleted
            // only when it has ended. As the place itself sends this signal, it is deleted with
            // deleteLater().
            connect(place, &KGradientCtrl::fadedOut, row, [=] {
                for (QWidget* const part : QWidgetList{place, rename, remove})
                    part->deleteLater();
            });
        };
        connect(add, &NuvoButton::clicked, row, [=] {
            const QString folder = KDrawBrowserWnd::browse(this);
            // An empty path means that no folder was chosen, so nothing is added.
            if (!folder.isEmpty())
                show(folder);
        });
        layout->addStretch();
        // The folder needn't exist, since only the last part of its path is used, as the place's
        // name.
        show("/Photographs");
        return row;
    }

    // Creates a button that opens another gallery with these product values, which a program reads only
    // once.
    NuvoButton* another(const QString& text, const QStringList& values)
    {
        auto* const button = new NuvoButton(text);
        button->getThemeSupports()->setFocusFrameEnabled(true);
        connect(button, &NuvoButton::clicked, this, [values] {
            QStringList arguments{"filedialog"};
            // Repeats the option for each value, so two values give: filedialog --product first
            // --product second.
            for (const QString& value : values)
                arguments << "--product" << value;
            // Only the first value decides whether the new process gets its own variables. The
            // list must therefore not be empty, and a value of the Product group has to come
            // first.
            const bool isOfProduct = values.first().startsWith("Product/");
            KProcess::StartDetach(QCoreApplication::applicationFilePath(), arguments, {}, nullptr,
                                  isOfProduct ? variablesFor(values.first()) : KProcess::Variables());
        });
        return button;
    }

    // Returns the variables for a gallery that has its own cloud service and settings, because the cloud
    // service must use the same product value. Nobody is signed in there.
    static KProcess::Variables variablesFor(const QString& value)
    {
        // Falls back to the temporary folder if the system gives no runtime folder.
        const QString shared = qEnvironmentVariable("XDG_RUNTIME_DIR", QDir::tempPath());
        const QString own = shared + "/gallery-drive";
        QDir().mkpath(own + "/config/corvane");
        // Leaves access to the owner alone, as is expected of a runtime folder. The permission to
        // execute is needed to enter it.
        QFile::setPermissions(own, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
        // The value "Product/DriveMode=true" becomes the section [Product] with the line
        // DriveMode=true. Everything after the first slash belongs to the line. The file is closed
        // when this method returns, and so is complete before the new process starts.
        QFile product(own + "/config/corvane/product.ini");
        if (product.open(QFile::WriteOnly))
            product.write(
                QString("[%1]\n%2\n").arg(value.section('/', 0, 0), value.section('/', 1)).toUtf8());
        KProcess::Variables variables{{"XDG_RUNTIME_DIR", own}, {"XDG_CONFIG_HOME", own + "/config"}};
        const QString display = qEnvironmentVariable("WAYLAND_DISPLAY");
        // A relative name such as wayland-0 is looked up in the runtime folder, which is a
        // different one for the new process. It is therefore made absolute with the old folder. An
        // absolute path already works, and an unset variable stays unset.
        if (!display.isEmpty() && !QDir::isAbsolutePath(display))
            variables["WAYLAND_DISPLAY"] = shared + '/' + display;
        return variables;
    }

    // Shows the dialog for one button and reports the outcome. The parameters are inserted from
    // general to specific, and a later insert replaces an earlier value for the same key.
    void run(const QString& title, int type, const KslInputBox::Parameters& more)
    {
        // The title is the button's text without the ellipsis: "Open a file…" becomes "Open a
        // file".
        KslInputBox::Parameters input = {{"Title", QString(title).remove("…")},
                                         {"Filters", Filters},
                                         {"Index", "1"},
                                         {"DefaultFilterIndex", "1"},
                                         {"DefaultExt", "docx"},
                                         {"AppName", "vek"},
                                         {"InfoColFrom", "gallery"},
                                         {"IsShowCloudTab", "1"},
                                         {"IsShowThirdCloud", "1"}};
        // Only saving suggests a name. When opening, the field starts without one from here.
        if (type == 0)
            input.insert("InitialName", "Letter");
        for (const auto& [box, option] : qAsConst(m_options)) {
            if (box->isChecked())
                input.insert(option.key, option.value);
        }
        // The option for older formats needs a second parameter with its text, so this must follow
        // the loop that reads the boxes.
        if (input.contains("MaintainCmptInit"))
            input.insert("MaintainCmptOptionText", "Keep it readable for older programs");
        // Comes last among the merged values, so the button's own parameters win over the checked
        // options.
        for (auto value = more.cbegin(); value != more.cend(); ++value)
            input.insert(value.key(), value.value());

        KslInputBox::Parameters output;
        KslInputBox dialog;
        OwnCloudHost host;
        const bool isOwnCloud = m_ownCloud->isChecked();
        if (isOwnCloud)
            input.insert("IsShowLumioEducationTab", "1");
        // Gets the addresses of host, input and output, so input is complete by now, and all three
        // must exist until the dialog has finished. The output is read further below.
        dialog.init(&host, nullptr, &input, &output, false);
        // Hands back one object through two references, since OwnCloudPage is both the widget to
        // show and the control that the dialog talks to. The compiler adjusts the pointer for each
        // base, so neither may be cast from the other without a conversion.
        const auto createCloudPage = [this](QWidget*, QWidget*& page, IPluginExControlBase*& control, bool&) {
            auto* const cloud = new OwnCloudPage(m_folder.filePath("Documents"));
            page = cloud;
            control = cloud;
        };
        // Blocks until the dialog is closed. An empty list means that nothing was chosen, and an
        // empty factory is passed if the gallery's own cloud page isn't wanted.
        const QStringList paths =
            dialog.showModal(this, type, isOwnCloud ? createCloudPage : KslInputBox::PageFactory());
        KRecentFileProxy* const recentFiles = corvane::application()->recentFileProxy();
        for (const QString& path : paths) {
            // Leaves out folders, which "Choose a folder…" can return. A path that doesn't exist
            // yet, as is possible after saving, isn't a folder and is recorded.
            if (!QFileInfo(path).isDir())
                recentFiles->addRecentRecord({{recentFiles->getRecordParamKey(RecordPathKey), path}});
        }
        QStringList lines{paths.isEmpty() ? "You haven't chosen a file."
                                          : "You have chosen " + paths.join(", ")};
        if (!host.chosen.isEmpty())
            lines.append("You have chosen the page " + host.chosen);
        for (const auto& [key, text] : Choices) {
            // A key that the dialog hasn't set gives an empty text, so the choice adds no line.
            if (output.value(key) == "1")
                lines.append(text);
        }
        m_results->setText(lines.join('\n'));
    }

    // Returns an image of the dialog, with a sample folder, in the current skin.
    QLabel* picture(bool isOpen, NuvoButton* button)
    {
        auto* const label =
            new WindowPicture(isOpen ? "the dialog for opening" : "the dialog for saving", button);
        const auto paint = [=] { label->setPixmap(pictureOf(isOpen)); };
        paint();
        // The label is the context, so repainting ends with it. Each change of skin builds the
        // dialog anew, because the picture is only a pixmap.
        connect(KDrawHelper::currentSkin(), &NuvoSkin::skinChanged, label, paint);
        return label;
    }

    // Builds a complete dialog around the sample folder, waits until its files are listed and
    // returns a picture of it. It runs an event loop of its own, so the call returns only after
    // the listing has finished.
    QPixmap pictureOf(bool isOpen) const
    {
        KFileDialogEx dialog;
        dialog.options().allowMultiSelect = true;
        dialog.options().showEncryptButton = !isOpen;
        FileDialogRequest request;
        request.isOpenDialog = isOpen;
        request.title = isOpen ? "Open" : "Save as";
        request.filters = Filters;
        request.fileName = isOpen ? "" : "Letter to the council";
        request.initialDir = m_folder.filePath("Documents");
        dialog.prepare(request);
        // The window refers to the dialog, and setFace() gives the dialog a pointer back. Being
        // declared second, the window is destroyed first.
        FileDialogWindow window(dialog, nullptr);
        dialog.setFace(&window);
        window.setAttribute(Qt::WA_DontShowOnScreen);
        // Lets the dialog be as small as the page.
        window.setMinimumSize(0, 0);
        window.resize(scaledForText(780), scaledForText(520));
        window.show();
        // Waits for the files, which are listed in the background, and then for their icons.
        QEventLoop loop;
        // The window must contain such a model, because its directoryLoaded signal is the only
        // thing that ends the loop below.
        auto* const files = window.findChild<QFileSystemModel*>();
        connect(files, &QFileSystemModel::directoryLoaded, &loop, [files, &loop] {
            // Column 0 of the model is the file name.
            files->sort(0);
            // Allows 200 milliseconds for the icons after the names have arrived. With the loop as
            // the receiver, a timer that is still running when the loop is destroyed does nothing.
            QTimer::singleShot(200, &loop, &QEventLoop::quit);
        });
        // Holds back clicks and keys during the wait, so the user can't operate a page that is
        // still being built.
        loop.exec(QEventLoop::ExcludeUserInputEvents);
        const QPixmap picture = grabShape(window);
        // The window is destroyed before the dialog, which must not keep a pointer to it.
        dialog.setFace(nullptr);
        return picture;
    }

    // Creates the files that the pictures show. The base class is constructed first, so filePath()
    // already works in this constructor, and its destructor deletes the folder together with the
    // page.
    struct SampleFolder : QTemporaryDir
    {
        SampleFolder()
        {
            const QDir folder(filePath("Documents"));
            folder.mkpath(".");
            for (const char* const name : {"Invitations", "Minutes", "Photographs"})
                folder.mkdir(name);
            for (const char* const name : {"Annual report.docx", "Budget.xlsx", "Letter to the mayor.docx",
                                           "Notes.txt", "Summer party.vek"}) {
                QFile file(folder.filePath(name));
                // Gives each file a size of 3000 bytes instead of 0. The content doesn't fit the
                // extensions, as only the list is shown.
                if (file.open(QFile::WriteOnly))
                    file.write(QByteArray(3000, ' '));
            }
        }
    };

    // As a member it is filled before the constructor's body runs, which already takes pictures of
    // it.
    const SampleFolder m_folder;
    // Filled by optionBoxes() and read by run(). The boxes belong to their parent widgets, so the
    // pointers are valid as long as the page keeps its options.
    QVector<QPair<NuvoCheckBox*, Option>> m_options;
    NuvoCheckBox* const m_ownCloud = new NuvoCheckBox;
    QLabel* const m_results = new QLabel("The buttons open these dialogs.");
};

QWidget* createPage()
{
    return new FileDialogPage;
}

const Page page(PageGroup::Windows, "filedialog", "Open and save",
                "The suite's file dialog, in place of QFileDialog", "KslInputBox", createPage);

} // namespace
