#pragma once

#include "ui/base_window.h"

// Asks for consent to the processing of data.
class GdrpWindow : public BaseWindow {};
