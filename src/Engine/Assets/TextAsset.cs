using System.Text;

namespace Engine.Assets;

/// <summary>A file without further processing: text, or bytes that the game reads itself.</summary>
public sealed class TextAsset(string address, byte[] bytes)
{
    public string Address { get; } = address;

    public byte[] Bytes { get; } = bytes;

    public string Text => field ??= Encoding.UTF8.GetString(Bytes);
}
