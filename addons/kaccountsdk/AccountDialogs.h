#pragma once

#include "AccountStore.h"

#include <QSize>

#include <functional>

class KJSVariant;
class QDialog;
class QWidget;
class WebAuthService;

// The add-on's dialogs, and its objects for requests and pages, in the library kaccountdialogs. It is loaded
// by the first call, because every program loads the add-on itself when it starts.
namespace accountdialogs {

// Signs in. Returns an error for the user, or an empty string on success.
using SignIn = std::function<QString(const QString& name, const QString& password, bool isNew)>;

// The actions that the user can choose in the list of accounts.
struct ListActions
{
    QObject* context; // while it exists, the functions are called
    std::function<void(const QString& userId)> switchTo;
    std::function<void()> signInAnother;
};

extern "C" {

using CreateSignInDialog = QDialog*(const QString& lastName, const SignIn& signIn, QWidget* parent);
using CreateAccountList = QDialog*(const Accounts& accounts, const ListActions& actions, QWidget* parent);
using ShowPayDialog = QObject*(const QString& url, const QSize& size, bool isModal, bool isClosable,
                               QWidget* parent);
using ShowPurchasePage = void(const QString& query, QWidget* parent);

// Returns the only object, which is never deleted. Thread-safe.
using GetWebAuthService = WebAuthService*();
// Creates the object "Account" for pages. It only reports whether a user is signed in, which every page may
// know. For details, pages call the bridge, which checks their rights. `context` is ignored.
using CreateScriptObject = qint32(KJSVariant& result, void* context);

Q_DECL_EXPORT CreateSignInDialog corvane_createSignInDialog;
Q_DECL_EXPORT CreateAccountList corvane_createAccountList;
// Returns the dialog, a KxLumioUnifyPayDlg.
Q_DECL_EXPORT ShowPayDialog corvane_showPayDialog;
// Shows the purchase page with the query, which must be encoded.
Q_DECL_EXPORT ShowPurchasePage corvane_showPurchasePage;
Q_DECL_EXPORT GetWebAuthService corvane_webAuthService;
Q_DECL_EXPORT CreateScriptObject corvane_createScriptObject;
}

// Returns a function of the library, or null if the library isn't installed. Thread-safe.
QFunctionPointer findFunction(const char* name);
template<typename Function>
Function* function(const char* name)
{
    return reinterpret_cast<Function*>(findFunction(name));
}

} // namespace accountdialogs
