/*
 * Switches on the picture of the given pet and hides the other one.
 */
#include "meta/liftgame/pet_picture.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"

REGISTER(PetPicture);

void PetPicture::Show(PetType pet) {
    cat->SetActive(pet == PetType::Cat);
    redPanda->SetActive(pet == PetType::RedPanda);
}
