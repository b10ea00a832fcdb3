#include "KOVOMModule.h"

KOV_MODULE("annotations")
