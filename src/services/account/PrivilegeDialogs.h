#pragma once

#include <functional>

class QJsonObject;

// How people meet an offer: a record with "title", "text" and "button_text", and where its button leads.
// "jump_type" names the member that says so: "innerurl" a page in a dialog ("link", "width", "height"),
// "outerurl" one in the browser ("link"), "pay" the purchase dialog ("csource", "payconfig", "sku_key").
namespace KPrivilegeResource {

// Answers whether the button was clicked, once the dialog has gone. It doesn't wait.
void showInfoDialog(const QJsonObject& information, const std::function<void(bool isTaken)>& finished = {});
void followInfo(const QJsonObject& information);

} // namespace KPrivilegeResource
