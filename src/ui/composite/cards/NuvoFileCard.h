#pragma once

#include "ui/composite/cards/NuvoCard.h"

#include <QIcon>

// A card for a file with its icon, name and size, and with a check box and a button above.
class CORVANE_EXPORT NuvoFileCard : public NuvoCard
{
    Q_OBJECT
    Q_PROPERTY(QString fileName READ fileName WRITE setFileName)
    Q_PROPERTY(double fileSize READ fileSize WRITE setFileSize)
    Q_PROPERTY(FileSizeUnit fileSizeUnit READ fileSizeUnit WRITE setFileSizeUnit)
    Q_PROPERTY(bool isChecked READ isChecked WRITE setChecked)
    Q_PROPERTY(bool isCheckBoxVisible READ isCheckBoxVisible WRITE setCheckBoxVisible)
    Q_PROPERTY(bool isExtButtonVisible READ isExtButtonVisible WRITE setExtButtonVisible)
    Q_PROPERTY(Qt::TextElideMode fileNameElideMode READ fileNameElideMode WRITE setFileNameElideMode)

public:
    enum FileSizeUnit { FSU_Auto, FSU_B, FSU_KB, FSU_MB, FSU_GB, FSU_TB, FSU_PB };
    Q_ENUM(FileSizeUnit)

    explicit NuvoFileCard(QWidget* parent = nullptr);
    explicit NuvoFileCard(const QString& fileName, QWidget* parent = nullptr);
    ~NuvoFileCard() override;

    QString fileName() const;
    void setFileName(const QString& name);
    QIcon fileIcon() const;
    void setFileIcon(const QIcon& icon);
    // Returns the size. If the unit is bytes, the size is displayed in a suitable unit, else in the given
    // one.
    double fileSize() const;
    void setFileSize(double size);
    FileSizeUnit fileSizeUnit() const;
    void setFileSizeUnit(FileSizeUnit unit);
    // Returns where a name that is too long is elided. With Qt::ElideNone, it can have two lines.
    Qt::TextElideMode fileNameElideMode() const;
    void setFileNameElideMode(Qt::TextElideMode mode);

    bool isChecked() const;
    // Checks or unchecks the card. Does nothing if it has no check box.
    void setChecked(bool checked);
    void toggle();
    bool isCheckBoxVisible() const;
    void setCheckBoxVisible(bool visible);
    bool isExtButtonVisible() const;
    void setExtButtonVisible(bool visible);
    QIcon extButtonIcon() const;
    void setExtButtonIcon(const QIcon& icon);

Q_SIGNALS:
    void toggled(bool checked);
    void extButtonPressed();
    void extButtonReleased();
    void extButtonClicked();

protected:
    QBoxLayout* ensureMainLayout() override;
    void initStyleOption(KStyleOptionLiteWidget& option) const override;
    void resizeEvent(QResizeEvent* event) override;
    void showEvent(QShowEvent* event) override;
    void onThemeClassChanged() override;

private:
    void ensureCheckBox();
    void ensureExtButton();
    void updateSizeText();
    void fitName();

    class Private;
    const std::unique_ptr<Private> d;
};
