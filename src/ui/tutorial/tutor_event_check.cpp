/*
 * Looks EventName up in the progress at each call, keeping no answer.
 */
#include "ui/tutorial/tutor_event_check.h"

#include "engine/trees/register.h"
#include "profile/progress_node.h"

REGISTER(TutorEventCheck);

bool TutorEventCheck::IsTutorActive() const { return !ProgressNode::IsTutorialEventCompleted(EventName); }
