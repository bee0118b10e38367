#pragma once

#include "ui/editors/NuvoComboBox.h"

#include <functional>
#include <memory>

class NuvoTagWidget;

// A combo box for several choices. Each choice becomes a chip in the box until the user closes it, and can't
// be chosen twice.
class CORVANE_EXPORT NuvoTagSelector : public NuvoComboBox
{
    Q_OBJECT

public:
    // Creates the chip for a choice, or returns null for none.
    using TagGenerator = std::function<NuvoTagWidget*(QWidget* parent)>;

    explicit NuvoTagSelector(QWidget* parent = nullptr,
                             NuvoThemeSupports::SizeType sizeType = NuvoThemeSupports::ST_Large);
    ~NuvoTagSelector() override;

    TagGenerator tagGenerator() const;
    // Sets the function that creates chips. An empty one is ignored.
    void setTagGenerator(const TagGenerator& generator);

    QString spokenValue() const override;

    // Returns a size with the height of other combo boxes, whatever this one contains.
    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;

protected:
    void showEvent(QShowEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;

private:
    friend class NuvoTagSelectorPopup;
    NuvoComboBoxPopup* newPopup() override;
    void addCurrentItem();

    class Private;
    const std::unique_ptr<Private> d;
};
