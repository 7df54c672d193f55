#pragma once
#include "ui/framework/loading/LoadingManager.h" // for those who still look here
