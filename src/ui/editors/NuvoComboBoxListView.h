#pragma once

#include "platform/Export.h"

#include <QListView>
#include <QPointer>

class NuvoComboBox;
class NuvoComboBoxPopup;
class NuvoFloatingScrollBarSupport;
class QScrollBar;

// The list in the popup of a combo box, with a scroll bar that floats over the items.
class CORVANE_EXPORT NuvoComboBoxListView : public QListView
{
    Q_OBJECT

public:
    explicit NuvoComboBoxListView(NuvoComboBox* comboBox = nullptr, QWidget* parent = nullptr);
    ~NuvoComboBoxListView() override;

    void setThemeName(const QString& themeClass);
    bool useQtStyle() const;
    QMargins actualViewportMargins() const;
    void updateViewportContentsMargins();
    // Returns null while the view uses Qt's own scroll bar.
    QScrollBar* floatingVerticalScrollBar() const;
    // Returns floatingVerticalScrollBar().
    QScrollBar* getFloatingVerticalScrollBar() const { return floatingVerticalScrollBar(); }
    // Switches between the floating scroll bar and Qt's, depending on the popup's look.
    void updateFloatingScrollBar();

    bool eventFilter(QObject* watched, QEvent* event) override;

protected:
    void resizeEvent(QResizeEvent* event) override;

protected Q_SLOTS:
    void onRelatedThemeChanged();

private:
    const NuvoComboBoxPopup* parentPopup() const;
    QString themeClassName() const;
    void ensureFloatingScrollBar();

    const QPointer<NuvoComboBox> m_comboBox;
    NuvoFloatingScrollBarSupport* m_floating = nullptr;
};
