#pragma once

#include "services/security/KBlindWaterMarkLayer.h"
#include "services/security/KSecurityControllerBase.h"
#include "services/security/WaterMarkGenerator.h"

#include <QPixmap>
#include <QPointer>
#include <QTimer>

// Shows a nearly invisible watermark over a document's window, so that photographs of the screen reveal the
// user. The company provides the image; in networks with a document centre it provides the text, and the
// image is drawn again every ten minutes because it contains the time.
class KBlindWaterMarkController final : public KSecurityControllerBase
{
    Q_OBJECT

public:
    explicit KBlindWaterMarkController(const QString& key);

    void init() override;
    void uninit() override;
    void onLoginStatusChanged(bool isLogined) override;
    bool isConcernedConfig(const QString& group, const QString& key) override;
    void onCompanyConfigChanged(const QMap<QString, QString>& values) override;
    void addControlObject(QWidget* window) override;
    bool isActive() const override;

    bool eventFilter(QObject* object, QEvent* event) override;

private:
    void readConfig();
    void readPicture();
    void readV7Config();
    void generateWaterMark();
    void refresh();
    void refreshLayer();
    void reset();

    static constexpr double UsualOpacity = 0.03;

    QPointer<QWidget> m_window;
    QPointer<KBlindWaterMarkLayer> m_layer;
    bool m_isEnabled = false;
    bool m_isFirstShowPending = false;
    QPixmap m_waterMark;
    QString m_userId; // the user in the watermark
    QString m_traceText;
    int m_dispersionLevel = 0;
    double m_opacity = UsualOpacity;
    WaterMarkGenerator m_generator;
    QTimer m_refreshTimer;
};
