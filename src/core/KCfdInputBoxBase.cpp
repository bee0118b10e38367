#include "core/KCfdInputBoxBase.h"

#include "core/KLibraries.h"
#include "core/LibraryFunction.h"

#include <QFileDialog>
#include <QPointer>

KCfdInputBoxBase::~KCfdInputBoxBase() = default;

namespace {

// The desktop's own dialog. It chooses folders of this machine and has its own colours.
class FolderDialog : public KCfdInputBoxBase
{
public:
    void setParams(int, int, const Parameters& input, Parameters& output, bool) override
    {
        m_input = input;
        m_output = &output;
    }
    void setPalette(const QPalette&) override {}
    void setModal(bool) override {}

    QStringList exec(QWidget* parent, int, const Callback& closed) override
    {
        // The parent may go meanwhile, and takes the dialog along.
        const QPointer<QFileDialog> dialog(
            new QFileDialog(parent, m_input.value("Title"), m_input.value("InitialDir")));
        dialog->setFileMode(QFileDialog::Directory);
        dialog->setOption(QFileDialog::ShowDirsOnly);
        const bool isChosen = dialog->exec() == QDialog::Accepted;
        const QString folder = dialog && isChosen ? dialog->selectedFiles().value(0) : QString();
        delete dialog;
        if (closed)
            closed();
        if (folder.isEmpty())
            return {};
        if (m_output)
            m_output->insert("OpenFileNames", folder);
        return {folder};
    }

private:
    Parameters m_input;
    Parameters* m_output = nullptr;
};

KCfdInputBoxBase* createFromAddOn()
{
    const auto library = KLibraries::holdAddOn("kcloudfiledialog");
    const auto create = corvane::functionOf<KCfdInputBoxBase* (*)()>(library, "CreateCfdInputBoxProxy");
    return create ? create() : nullptr;
}

} // namespace

std::unique_ptr<KCfdInputBoxBase> loadCloudFileDialogProxy()
{
    if (KCfdInputBoxBase* const dialog = createFromAddOn())
        return std::unique_ptr<KCfdInputBoxBase>(dialog);
    return std::make_unique<FolderDialog>();
}
