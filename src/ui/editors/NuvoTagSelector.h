#pragma once

#include "ui/editors/NuvoComboBox.h"

#include <functional>
#include <memory>

class NuvoTagWidget;

// A combo box that collects what is chosen: each choice becomes a chip in the box, once, until it is closed.
class CORVANE_EXPORT NuvoTagSelector : public NuvoComboBox
{
    Q_OBJECT

public:
    // Makes the chip for a choice, or none.
    using TagGenerator = std::function<NuvoTagWidget*(QWidget* parent)>;

    explicit NuvoTagSelector(QWidget* parent = nullptr,
                             NuvoThemeSupports::SizeType sizeType = NuvoThemeSupports::ST_Large);
    ~NuvoTagSelector() override;

    TagGenerator tagGenerator() const;
    // An empty function changes nothing.
    void setTagGenerator(const TagGenerator& generator);

    QString spokenValue() const override;

    // As high as other boxes, whatever is in it.
    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;

protected:
    void showEvent(QShowEvent* event) override;

private:
    friend class NuvoTagSelectorPopup;
    NuvoComboBoxPopup* newPopup() override;
    void addCurrentItem();

    class Private;
    const std::unique_ptr<Private> d;
};
