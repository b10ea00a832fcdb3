/*
 * Raises an error by throwing what ThrowSmartPtr makes of it.
 */
#include "KOVAnnBaseError.h"

void KOVAnnBaseError::raise() { throw ThrowSmartPtr(this); }
