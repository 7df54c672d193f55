#pragma once
#include "ui/framework/manager/Manager.h" // for those who still look here
