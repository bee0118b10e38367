#pragma once

#include "core/kuiutil.h"
#include "ui/editors/MouseBesideText.h"
#include "ui/editors/NuvoAbstractEditor.h"

#include <QBoxLayout>
#include <QRegExp>

#include <limits>

// Private members of NuvoAbstractEditor, shared by its source files.
class NuvoAbstractEditor::Private
{
public:
    explicit Private(NuvoAbstractEditor* editor)
        : supports(*editor->getThemeSupports())
        , hints(editor)
    {}

    // Adds the editor's hints to those of its text widget, which is all that input methods ask. Unlike the
    // editor's own filter, also used while Qt's style draws the text widget.
    class InputHints : public QObject
    {
    public:
        explicit InputHints(const QWidget* editor)
            : m_editor(editor)
        {}
        bool eventFilter(QObject* watched, QEvent* event) override;

    private:
        const QWidget* const m_editor;
    };

    NuvoThemeSupports& supports;
    // Set while the text is being corrected, so that the result isn't verified again.
    kuiutil::Flag verifying;
    QBoxLayout* layout = nullptr;
    QRegExp invalidPattern;
    int maximumBytes = std::numeric_limits<int>::max();
    int minimumBytes = 0;
    int minimumLength = 0;
    bool paintsBackground = true;
    bool frame = true;
    bool allowEmpty = true;
    bool selectAllOnShow = false;
    bool lengthValid = true;
    bool warning = false;
    bool shadow = true;
    MouseBesideText besideText;
    InputHints hints;
    QMargins margins;
};
