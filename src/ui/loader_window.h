#pragma once

#include <string>

#include "framework/services/scenes_manager.h"


class AspectRatioFitter;
class Image;
class Text;
struct AddressablesDownloadExceptionEvent;

// Covers every change of scene: waits for the scene's content, loads it, and shows it when all that the game needs to
// know about the player has arrived. One object for the whole run.
class LoaderWindow : public LoadingScreen {
public:
    Ref<Image> progressBar;
    Ref<AspectRatioFitter> aspectFitter;
    Ref<SceneObject> servantRunner;    // moves with the end of what is filled
    Ref<SceneObject> onFoot, balloon;  // how he does: by balloon from one hotel to another
    Ref<SceneObject> frontGarden;      // where people would stand in its way
    Ref<Text> loadingLabel, version, userId;

    // Called by ScenesManager alone.
    void Show(std::string sceneName, Action<> onLoaded) override;

protected:
    void Wake() override;

private:
    Routine Load(std::string sceneName, Action<> onLoaded);
    Routine Reload(std::string sceneName, Action<> onLoaded);
    Routine WaitForContent(std::string sceneName);
    Routine WaitForHotelContent();
    Routine WaitForBundle(std::string name);
    Routine LoadScene(std::string sceneName);
    Routine WaitForServices();
    void Finish(const Action<>& onLoaded);
    void ChooseVehicle(const std::string& sceneName);
    void ShowProgress(float completion);
    void ShowDownload();
    void OfferRetry();
    void RetryDownload();
    void GiveUp();
    Routine ReturnToHotel();
    void OnDownloadFailed(const AddressablesDownloadExceptionEvent& event);

    RoutineHandle loading;
    std::string bundle;  // that is waited for, if it isn't a hotel's

    DESCRIBE(LoaderWindow, (LoadingScreen), (progressBar, aspectFitter, servantRunner, onFoot, balloon, frontGarden, loadingLabel, version, userId))
};
