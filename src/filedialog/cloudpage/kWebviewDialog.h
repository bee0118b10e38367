#pragma once

#include "platform/Export.h"

#include <QUrl>
#include <QWidget>

class KxWebViewContainer;

// The suite's own page of cloud files, in the file dialog. What the page needs to know of the dialog it reads
// from the property "inputs", a map.
class CORVANE_EXPORT kWebviewDialog : public QWidget
{
    Q_OBJECT

public:
    kWebviewDialog(QWidget* parent, bool isOpenDialog);

    bool isOpenDialog() const { return m_isOpenDialog; }
    bool isDark() const;
    KxWebViewContainer* container() const { return m_container; }
    // Developers can set another one; it is read once a process.
    static QUrl pageUrl();

Q_SIGNALS:
    void OnDocumentLoadFinish(bool isLogined, bool isLoaded, const QString& text);
    // 1: the person has chosen a file, which getOpenCloudInfo has told; 2: nothing.
    void WebViewClose(int code, bool flag);
    void getOpenCloudInfo(const QString& fileId, const QString& path);
    void EncryptFile();

public Q_SLOTS:
    void onLoadFinished(bool ok);
    // -2 gives the page the keyboard.
    void SetViewIndex(int index);

protected:
    void changeEvent(QEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;

private:
    KxWebViewContainer* const m_container;
    const bool m_isOpenDialog;
    bool m_isLoaded = false;
};
