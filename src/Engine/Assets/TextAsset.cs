using System.Text;

namespace Engine.Assets;

/// A file taken as it is: text, or bytes that the game reads by itself.
public sealed class TextAsset(string address, byte[] bytes)
{
    public string Address { get; } = address;

    public byte[] Bytes { get; } = bytes;

    public string Text => field ??= Encoding.UTF8.GetString(Bytes);
}
