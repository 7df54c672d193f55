#pragma once
#include "ui/framework/notices/MessageBox.h" // for those who still look here
