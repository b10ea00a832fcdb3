/*
 * Finds what a pick in a product stands for: the linkable object if there is one, else the leaf
 * representation, else the last product of the path; null without KOVIPLOInfo.
 */
#include "KOVDrwPLOServices.h"
#include "KOVILinkableObject.h"
#include "KOVIPLOInfo.h"

KOVBaseUnknown_var KOVDrwPLOServices::GetPLOTarget(const KOVBaseUnknown_var& object)
{
    const KOVIPLOInfo_var information = object;
    if (!information) return nullptr;
    KOVILinkableObject_var picked;
    if (Succeeded(information->GetLinkableObject(picked)) && picked) return picked;
    KOVBaseUnknown_var representation;
    if (Succeeded(information->GetLeafObject(representation)) && representation) return representation;
    KOVListValKOVBaseUnknown_var products;
    information->GetProductPath(products);
    return products.GetAt(products.Size());
}
