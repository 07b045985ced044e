// What stands in the hotel only while a perk acts there, such as the tall clock.

#include "engine/core/register.h"
#include "engine/draw/renderer.h"
#include "events/records/level_events.h"
#include "events/while_enabled.h"
#include "framework/session/game_session_mediator.h"
#include "profile/passives_node.h"

namespace {

// Only the renderers are switched, while the component stays enabled. It therefore keeps its
// subscription and decides afresh at each GameStartEvent.
class PassiveLevelItem : public Component {
public:
    PassivesType _activateWhenChoosedPassive = PassivesType::None;
    std::vector<Ref<Renderer>> _renderers;

protected:
    void Enabled() override { SubscribeWhileEnabled<&PassiveLevelItem::OnGameStart>(this); }

private:
    void OnGameStart(const GameStartEvent&) {
        // An event hides the item even if its passive is selected. The selection is read only
        // here, so a change made later shows from the next game start.
        const bool isActive = !GameSessionMediator::IsInEvent() && PassivesNode::CurrentSelectedPassive() == _activateWhenChoosedPassive;
        for (const Ref<Renderer>& renderer : _renderers) renderer->SetEnabled(isActive);
    }

    DESCRIBE(PassiveLevelItem, (Component), (_activateWhenChoosedPassive, _renderers))
};

REGISTER(PassiveLevelItem);

}  // namespace
