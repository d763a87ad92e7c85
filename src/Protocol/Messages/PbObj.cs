namespace Veyra.Protocol;

/// What every protocol message can do. Unmarshal adds to what the message holds, so clear it first;
/// it gives 0, or a negative code for bad input. A message belongs to one thread at a time.
public unsafe interface PbObj
{
    void Clear();

    int Unmarshal(byte[] dAtA, int iNdEx, int l);

    int Unmarshal(nint data, int len);

    int Unmarshal(byte* ptr, int len);

    /// Exactly what MarshalTo writes.
    int Size();

    /// Gives the offset behind the last byte written.
    int MarshalTo(byte[] dAtA, int i);

    byte[] Marshal();

    /// The message's own buffer, at least Size() long, used again by every Marshal.
    byte[] GetBuffer();
}
