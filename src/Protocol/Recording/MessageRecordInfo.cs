/*
 * Holds one recorded message and formats it as indented text. ToString takes the length from Data
 * but the bytes from HexData, so both have to be filled; a null Data counts as 0 bytes.
 */
namespace Veyra.Protocol;

/// <summary>A recorded message, prepared for display.</summary>
public sealed class MessageRecordInfo
{
    public DateTime Timestamp { get; set; }

    public byte Module { get; set; }

    public ushort Cmd { get; set; }

    public byte[]? Data { get; set; }

    public string? HexData { get; set; }

    public ulong CallbackID { get; set; }

    public override string ToString() =>
        $"  Module: {Module}, Cmd: {Cmd}{Environment.NewLine}  Data Length: {Data?.Length ?? 0} bytes{Environment.NewLine}  Hex "
        + $"Data: {HexData}{Environment.NewLine}";
}
