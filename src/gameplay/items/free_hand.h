#pragma once

class Employee;

// Can this one take an item? If not, the player sees that the hands are full.
bool HasFreeHand(Employee& employee);
