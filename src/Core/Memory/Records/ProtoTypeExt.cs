/*
 * Moves single values between memory and a compact binary stream. Integers go out as varints, a
 * bool as one byte, and floating-point types as their raw bytes. Reading assigns straight to the
 * caller's variable through the ref receiver, so both directions need a variable and can't take a
 * temporary. No tag is written here, so the caller must know the type and read values in the order
 * in which they were written. Only texts use the allocator; the other types take it to keep the
 * signatures alike.
 */
using System.Numerics;

namespace Core.Memory;

/// <summary>Gives simple types the same serialisation methods as records, so that generated code can treat all fields alike.</summary>
public static class ProtoTypeExt
{
    /// <summary>
    /// The cast keeps the lowest eight bits, so a stored 300 would give 44.
    /// </summary>
    public static void ProtoUnmarshal(this ref byte value, ProtoReader stream, MemAllocator allocator) =>
        value = (byte)stream.ReadVarULong();

    /// <summary>
    /// A varint, not the raw byte that Write(byte) would give, because the value is read back as a
    /// varint: 200 becomes C8 01.
    /// </summary>
    public static void ProtoMarshal(this ref byte value, ProtoWriter writer) => writer.WriteVarInt(value);

    public static void ProtoUnmarshal(this ref bool value, ProtoReader stream, MemAllocator allocator) => value = stream.ReadByte() != 0;

    public static void ProtoMarshal(this ref bool value, ProtoWriter writer) => writer.Write(value);

    /// <summary>
    /// Negative numbers are sign-extended to 64 bits when written, so -1 takes ten bytes, while 1
    /// takes one.
    /// </summary>
    public static void ProtoUnmarshal(this ref int value, ProtoReader stream, MemAllocator allocator) => value = stream.ReadInt();

    public static void ProtoMarshal(this ref int value, ProtoWriter writer) => writer.Write(value);

    public static void ProtoUnmarshal(this ref uint value, ProtoReader stream, MemAllocator allocator) => value = stream.ReadUInt();

    public static void ProtoMarshal(this ref uint value, ProtoWriter writer) => writer.WriteUInt(value);

    public static void ProtoUnmarshal(this ref long value, ProtoReader stream, MemAllocator allocator) => value = stream.ReadLong();

    public static void ProtoMarshal(this ref long value, ProtoWriter writer) => writer.Write(value);

    public static void ProtoUnmarshal(this ref ulong value, ProtoReader stream, MemAllocator allocator) => value = stream.ReadVarULong();

    /// <summary>
    /// The separate name matters: Write has no ulong overload, and a ulong passed to it would be
    /// converted to float and lose digits.
    /// </summary>
    public static void ProtoMarshal(this ref ulong value, ProtoWriter writer) => writer.WriteULong(value);

    public static void ProtoUnmarshal(this ref float value, ProtoReader stream, MemAllocator allocator) => value = stream.ReadFloat();

    public static void ProtoMarshal(this ref float value, ProtoWriter writer) => writer.Write(value);

    public static void ProtoUnmarshal(this ref double value, ProtoReader stream, MemAllocator allocator) => value = stream.ReadDouble();

    public static void ProtoMarshal(this ref double value, ProtoWriter writer) => writer.Write(value);

    /// <summary>
    /// Arguments are evaluated from left to right, so the reads follow the order X, Y, Z in which
    /// the components are written.
    /// </summary>
    public static void ProtoUnmarshal(this ref Vector3 value, ProtoReader stream, MemAllocator allocator) =>
        value = new Vector3(stream.ReadFloat(), stream.ReadFloat(), stream.ReadFloat());

    public static void ProtoMarshal(this ref Vector3 value, ProtoWriter writer)
    {
        writer.Write(value.X);
        writer.Write(value.Y);
        writer.Write(value.Z);
    }

    public static void ProtoUnmarshal(this ref Vector4 value, ProtoReader stream, MemAllocator allocator) =>
        value = new Vector4(stream.ReadFloat(), stream.ReadFloat(), stream.ReadFloat(), stream.ReadFloat());

    public static void ProtoMarshal(this ref Vector4 value, ProtoWriter writer) => Write(writer, value.X, value.Y, value.Z, value.W);

    public static void ProtoUnmarshal(this ref Quaternion value, ProtoReader stream, MemAllocator allocator) =>
        value = new Quaternion(stream.ReadFloat(), stream.ReadFloat(), stream.ReadFloat(), stream.ReadFloat());

    public static void ProtoMarshal(this ref Quaternion value, ProtoWriter writer) => Write(writer, value.X, value.Y, value.Z, value.W);

    public static void ProtoUnmarshal(this ref Color value, ProtoReader stream, MemAllocator allocator) =>
        value = new Color(stream.ReadFloat(), stream.ReadFloat(), stream.ReadFloat(), stream.ReadFloat());

    public static void ProtoMarshal(this ref Color value, ProtoWriter writer) => Write(writer, value.R, value.G, value.B, value.A);

    /// <summary>Reads a text. An empty text leaves the value unchanged.</summary>
    public static void ProtoUnmarshal(this ref MemString value, ProtoReader stream, MemAllocator allocator)
    {
        var size = stream.ReadSize();
        if (size == 0)
            return;
        // The bytes are copied to memory from the allocator, so the text doesn't depend on the
        // reader's data but lives only as long as that memory.
        var text = allocator.Alloc(size);
        NativeMemFFI.Copy(text, stream.ReadRaw(size), size);
        value = new MemString(text, size);
    }

    /// <summary>
    /// Writes the length as a varint, then the bytes; an empty text is the single byte 0.
    /// </summary>
    public static void ProtoMarshal(this ref MemString value, ProtoWriter writer) => writer.Write(value);

    /// <summary>
    /// Writes 16 bytes without a count. The order of the arguments is the stored order and must
    /// match the constructor calls above.
    /// </summary>
    static void Write(ProtoWriter writer, float first, float second, float third, float fourth)
    {
        writer.Write(first);
        writer.Write(second);
        writer.Write(third);
        writer.Write(fourth);
    }
}
