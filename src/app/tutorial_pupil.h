#pragma once

class ScriptPlayer;

// How a player by script gets along with tutorials.
struct TutorialPupil {
    // One tap that leads on, if one speaks or points. False if none does.
    static bool Follow(ScriptPlayer& player);
    // From now on he has been through all of them.
    static void KnowAll();
};
