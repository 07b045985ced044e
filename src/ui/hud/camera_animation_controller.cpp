/*
 * Builds the camera moves between menu, decoration and game as sequences that the caller plays.
 * Each one animates the current offsets of the CameraZoomController, whose Update applies them to
 * the camera. The same sequence freezes the hotel for the menu and the decoration, and wakes it
 * for the game.
 */
#include "ui/hud/camera_animation_controller.h"

#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "gameplay/characters/regular_guest.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/operation/playable_entity.h"
#include "gameplay/staff/employee.h"
#include "stations/pets/pet_station_controller.h"

REGISTER(CameraAnimationController);

void CameraAnimationController::Start() {
    if (!_zoomer) _zoomer = Scenes::FindFirstInScene<CameraZoomController>();
    // The scene begins in the menu's state, with the hotel frozen.
    HideElements(true);
}

Sequence CameraAnimationController::PlayZoomFromMenuToDecoration() { return Zoom(_zoomer->DecorationCameraSettings, zoomInTime, true); }
Sequence CameraAnimationController::PlayZoomFromMenuToGame() { return Zoom(_zoomer->GameCameraSettings, zoomInTime, false); }
Sequence CameraAnimationController::PlayZoomFromDecorationToMenu() { return Zoom(_zoomer->MenuCameraSettings, zoomOutTime, true); }
Sequence CameraAnimationController::PlayZoomFromGameToMenu() { return Zoom(_zoomer->MenuCameraSettings, zoomOutTime, true); }

// The hotel freezes or wakes as the camera sets off, not when it arrives.
Sequence CameraAnimationController::Zoom(const CameraZoomController::CameraSettings& target, float seconds, bool hideElements) {
    CameraZoomController* zoomer = _zoomer;
    // The place is chosen for the shape the screen has when the sequence is built.
    const CameraZoomController::AspectSetting& place = target.For(*zoomer->Camera());
    Sequence zoom;
    // SetView has to come at the start: the closing ShowView jumps to whichever view is set, and
    // would otherwise throw the camera back to the old one. The target is held by reference, so it
    // must outlive the sequence, as the zoomer's own settings do.
    zoom.Append(Tween::Field(zoomer, &zoomer->currentOrthoOffset, place.orthographicOffset, seconds))
        .Join(Tween::Field(zoomer, &zoomer->currentOffsetByY, place.offsetByY, seconds))
        .Join(Tween::Field(zoomer, &zoomer->currentOffsetByX, place.offsetByX, seconds))
        .InsertCall(0, Bind<&CameraAnimationController::HideElements>(this, hideElements))
        .InsertCall(0, Bind(zoomer, [zoomer, &target] { zoomer->SetView(target); }))
        .AppendCall(Bind<&CameraZoomController::ShowView>(zoomer));  // the window may have got another shape on the way
    return zoom;
}

void CameraAnimationController::HideElements(bool state) {
    for (GuestRoom* room : Scenes::FindAllInScene<GuestRoom>()) room->LockDoor(state);
    for (Personality* person : Scenes::FindAllInScene<Personality>()) {
        if (SceneObject* view = person->GetView()) view->SetActive(!state);
        // Tasks are dropped on freezing and on waking alike, so staff begin a level without an old
        // one.
        if (Employee* employee = dynamic_cast<Employee*>(person)) employee->CurrentTask = nullptr;
        person->StopMovement(state);
        person->SetBehaviorsTreeState(!state);
        // Regular guests are switched off whole when the hotel freezes, and waking does not switch
        // them on again.
        if (state && dynamic_cast<RegularGuest*>(person)) person->Object().SetActive(false);
    }
    for (PetStationController* pets : Scenes::FindAllInScene<PetStationController>()) pets->SetStationState(!state);
}
