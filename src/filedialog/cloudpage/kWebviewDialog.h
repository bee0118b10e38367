#pragma once

#include "platform/Export.h"

#include <QUrl>
#include <QWidget>

class KxWebViewContainer;

// The suite's own page of cloud files in the file dialog. The property "inputs" is a map that describes the
// dialog to the page.
class CORVANE_EXPORT kWebviewDialog : public QWidget
{
    Q_OBJECT

public:
    kWebviewDialog(QWidget* parent, bool isOpenDialog);

    bool isOpenDialog() const { return m_isOpenDialog; }
    bool isDark() const;
    KxWebViewContainer* container() const { return m_container; }
    // Returns the page's address. Developers can replace it in the settings, which are read once in each
    // process.
    static QUrl pageUrl();

Q_SIGNALS:
    void OnDocumentLoadFinish(bool isLogined, bool isLoaded, const QString& text);
    // Emitted when the page closes the dialog. `code` is 1 if the user has chosen a file, which
    // getOpenCloudInfo() has reported, otherwise 2.
    void WebViewClose(int code, bool flag);
    void getOpenCloudInfo(const QString& fileId, const QString& path);
    void EncryptFile();

public Q_SLOTS:
    void onLoadFinished(bool ok);
    // Gives the page the focus if `index` is -2. Otherwise the user has chosen the place, and the page reads
    // its folder again.
    void SetViewIndex(int index);

protected:
    bool event(QEvent* event) override;
    void changeEvent(QEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;

private:
    KxWebViewContainer* const m_container;
    const bool m_isOpenDialog;
    bool m_isLoaded = false;
};
