using System.Runtime.InteropServices;

namespace Veyra.Protocol;

/// <summary>Header in front of every message body, little-endian.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 1)]
public readonly struct MessageHeader(int length, MessageKind kind, byte module, ushort command, ulong callbackId)
{
    public const int Size = 16;

    /// <summary>Length of the body in bytes.</summary>
    public readonly int Length = length;

    public readonly MessageKind Kind = kind;

    public readonly byte Module = module;

    public readonly ushort Command = command;

    /// <summary>Id of the request, which its reply repeats; 0 for a push.</summary>
    public readonly ulong CallbackId = callbackId;
}
