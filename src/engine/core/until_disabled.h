#pragma once

class Component;

// Calls a function once, when the component is next disabled: for what lasts only until then.
void UntilDisabled(const Component& component, void (*end)(Component&));
