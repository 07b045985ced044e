#pragma once

#include "framework/core/mono_start_controller.h"

class AspectRatioFitter;
class Button;
class Image;
class RectTransform;
class Text;
struct AddressablesDownloadCompleteEvent;
struct AddressablesDownloadExceptionEvent;
struct CloudInitializationProcessCompleteEvent;
struct EscapeButtonClicked;
struct OnGdrpAccepted;
struct TimeInitializationProcessCompleteEvent;

// The first screen. It waits for four things that begin by themselves (the clock, the cloud, the level catalogue and
// the hotels' content) and for the player's consent. Then the player plays, at once if signed in.
class GameStart : public MonoStartControllerOf<GameStart> {
public:
    Ref<AspectRatioFitter> aspectFitter;
    Ref<RectTransform> _windowsSpawn;  // where this screen's windows lie
    Ref<SceneObject> buttonsParent;
    Ref<Button> playButton, loginFacebookButton, settingsButton;
    Ref<SceneObject> progressBarParent;
    Ref<Image> progressBar;
    Ref<Text> progressLabel, version, firebaseId;
    bool ForceSkip = false;  // inside the editor: plays at once
    bool LoadLevelConfigOnStart = true;

protected:
    void Wake() override;
    void Start() override;

private:
    Routine LoadingAnimation();
    void AskForConsent();
    void CheckAllInitialized();
    void LoadLevelConfig();
    void ShowAddressableLoadErrorWindow();

    void OnPlayButtonClicked();
    void OnTestsApplied();
    void OnCloudLoginClicked();
    void OnSettingsClicked();

    void OnTimeInitializationComplete(const TimeInitializationProcessCompleteEvent& event);
    void OnCloudInitializationComplete(const CloudInitializationProcessCompleteEvent& event);
    void OnLevelConfigLoaded();
    void OnAddressablesDownloadComplete(const AddressablesDownloadCompleteEvent& event);
    void OnAddressablesException(const AddressablesDownloadExceptionEvent& event);
    void OnGdprAccepted(const OnGdrpAccepted& event);
    void OnEscapeClicked(const EscapeButtonClicked& event);

    bool _timeWasInited = false, _cloudWasInited = false, _levelConfigReady = false, _addressablesWasInited = false;
    bool isAsking = false;   // for the player's consent
    bool hasPlayed = false;  // Play was pressed, or pressed itself

    DESCRIBE(GameStart, (MonoStartController), (aspectFitter, _windowsSpawn, buttonsParent, playButton, loginFacebookButton, settingsButton,
                                                progressBarParent, progressBar, progressLabel, version, firebaseId, ForceSkip, LoadLevelConfigOnStart))
};
