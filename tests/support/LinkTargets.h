#pragma once
#include "KOVDrwParmLinksServices.h"
#include "KOVIPLOInfo.h"
#include "KOVOMModule.h"
#include "PLMIOmbVirtualObjectDescriptor.h"
#include <gtest/gtest.h>

// The ways in which applications name what a text is linked to, beside the object itself.

inline PLMIOmbVirtualObjectDescriptor_var Describe(const KOVBaseUnknown_var& target)
{
    PLMIOmbVirtualObjectDescriptor_var descriptor;
    EXPECT_EQ(KOVDrwParmLinksServices::CreateEmptyDescriptor(descriptor), S_OK);
    descriptor->SetTarget(target);
    return descriptor;
}

/// An object as it is picked in the product structure, seen from a document or from none.
inline KOVIPLOInfo_var Pick(const KOVILinkableObject_var& object, const KOVILinkableObject_var& context = nullptr)
{
    KOVIPLOInfo_var picked;
    KOVInstantiate<KOVIPLOInfoFactory>("KOVPrdLOFactory")->CreatePLOInfo(picked);
    if (context) picked->SetContext(context);
    picked->SetLinkableObject(object);
    return picked;
}
