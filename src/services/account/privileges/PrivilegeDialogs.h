#pragma once

#include <functional>

class QJsonObject;

// Shows offers to the user. The record of an offer contains "title", "text", "button_text" and "jump_type",
// the name of the member that says what the button opens: "innerurl" a page in a dialog ("link", "width",
// "height"), "outerurl" a page in the browser ("link"), "pay" the purchase dialog ("csource", "payconfig",
// "sku_key").
namespace KPrivilegeResource {

// Shows an offer without waiting. finished is called when the dialog has been closed; isTaken is true if the
// user clicked the button.
void showInfoDialog(const QJsonObject& information, const std::function<void(bool isTaken)>& finished = {});
// Opens what the offer's button leads to.
void followInfo(const QJsonObject& information);

} // namespace KPrivilegeResource
