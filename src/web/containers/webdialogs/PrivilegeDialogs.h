#pragma once

#include <functional>

class QJsonObject;

// Shows offers to the user. The record of an offer contains "title", "text", "button_text" and "jump_type",
// which selects what the button opens: "innerurl" a page in a dialog, "outerurl" a page in the browser, or
// "pay" the purchase dialog. The details are in the member with the same name: "link", "width" and "height"
// for "innerurl", "link" for "outerurl", and "csource", "payconfig" and "sku_key" for "pay".
namespace KPrivilegeResource {

// Shows an offer without waiting. `finished` is called when the dialog has been closed; isTaken is true if
// the user clicked the button.
void showInfoDialog(const QJsonObject& information, const std::function<void(bool isTaken)>& finished = {});
// Opens what the offer's button leads to.
void followInfo(const QJsonObject& information);

} // namespace KPrivilegeResource
