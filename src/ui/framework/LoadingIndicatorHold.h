#pragma once
#include "ui/framework/loading/LoadingIndicatorHold.h" // for those who still look here
