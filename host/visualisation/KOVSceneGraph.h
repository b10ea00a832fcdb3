#pragma once
#include "CORBAAny.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVProtocolDmuStream);
KOV_DECLARE_HANDLE(KOVRep);

/// Writes a plane representation, with all that lies below it, so that it can be kept with a feature. E_FAIL, and
/// `bytes` untouched, for anything else.
HRESULT KOVWriteSceneGraph(const KOVRep_var& rep, SEQUENCE_octet& bytes);
/// The representation again, made of the host's own classes; null when the bytes are no such thing.
KOVRep_var KOVReadSceneGraph(const SEQUENCE_octet& bytes);

/// Where the parts of a representation are written to.
class KOVSceneGraphStream {
public:
    virtual HRESULT Write(const KOVRep_var& rep) = 0;

protected:
    ~KOVSceneGraphStream() = default;
};

/// Bound to a class of representations that the host doesn't know: writes it as one or more others.
class KOVProtocolDmuStream : public KOVBaseUnknown {
    KOV_INTERFACE(KOVProtocolDmuStream, KOVBaseUnknown)
public:
    virtual HRESULT Stream(KOVSceneGraphStream& stream) = 0;
};
