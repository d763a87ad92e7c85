using System.Runtime.InteropServices;

namespace Veyra.Protocol;

/// Stands before every body on the wire, little-endian.
[StructLayout(LayoutKind.Sequential, Pack = 1)]
public readonly struct MessageHeader(int length, MessageKind kind, byte module, ushort command, ulong callbackId)
{
    public const int Size = 16;

    /// Bytes of the body behind the header.
    public readonly int Length = length;

    public readonly MessageKind Kind = kind;

    public readonly byte Module = module;

    public readonly ushort Command = command;

    /// A reply has the id of its request; a push has 0.
    public readonly ulong CallbackId = callbackId;
}
