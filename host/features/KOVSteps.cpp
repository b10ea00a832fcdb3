#include "KOVSteps.h"
#include "KOVCheck.h"
#include "KOVError.h"
#include "KOVNullHandleError.h"

bool KOVGoesWell(const std::function<void()>& action)
{
    try {
        action();
        return true;
    } catch (const KOVError::ThrowSmartPtr& error) {
        error.Flush();
    } catch (const KOVNullHandleError& error) {
        KOVCheckMessage(error.what());
    }
    return false;
}

bool KOVStopErrors(const std::function<void()>& action)
{
    try {
        return KOVGoesWell(action);
    } catch (const std::exception& error) {
        return KOVCheckMessage(error.what());
    } catch (...) {
        return KOVCheckMessage("An error occured!");
    }
}
