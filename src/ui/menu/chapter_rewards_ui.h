#pragma once

#include "engine/core/scene_object.h"

class Image;
class Text;

// The way to the next gift of a chapter. It isn't built yet and stays hidden.
class ChapterRewardsUI : public Component {
public:
    void Init(bool /*withEventsSub*/) {}

protected:
    void Enabled() override { Object().SetActive(false); }

private:
    Ref<Image> progressBarFiller;
    Ref<Text> _chapterCounter;
    Ref<SceneObject> effectForBar, giftBox, giftBoxFinal;

    DESCRIBE(ChapterRewardsUI, (Component), (progressBarFiller, _chapterCounter, effectForBar, giftBox, giftBoxFinal))
};
