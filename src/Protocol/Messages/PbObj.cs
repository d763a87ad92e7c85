namespace Veyra.Protocol;

/// <summary>
/// Interface of all protocol messages. <c>Unmarshal</c> adds to the existing content, so clear the message first. It returns 0, or a
/// negative code for invalid data. Not thread-safe.
/// </summary>
public unsafe interface PbObj
{
    void Clear();

    int Unmarshal(byte[] dAtA, int iNdEx, int l);

    int Unmarshal(nint data, int len);

    int Unmarshal(byte* ptr, int len);

    /// <summary>Returns the number of bytes that <see cref="MarshalTo"/> writes.</summary>
    int Size();

    /// <summary>Writes the message and returns the offset after its last byte.</summary>
    int MarshalTo(byte[] dAtA, int i);

    byte[] Marshal();

    /// <summary>
    /// Returns the message's own buffer of at least <see cref="Size"/> bytes, which every call of <see cref="Marshal"/> reuses.
    /// </summary>
    byte[] GetBuffer();
}
