/*
 * Fills a label with the cloud user's id, and shows it only if there is one.
 */
#include "ui/cloud_user_label.h"

#include "engine/core/scene_object.h"
#include "engine/ui/text.h"
#include "profile/cloud_save_controller.h"

void ShowCloudUser(Text& label, const std::string& before) {
    const std::string user = CloudSaveController::IsLoggedToAnyPlatform() ? CloudSaveController::GetUserId() : "";
    // Judged by the id alone: text in before doesn't keep the label visible.
    label.Object().SetActive(!user.empty());
    label.SetText(before + user);
}
