using System.Text;
using Engine.Assets;

namespace Content;

/// <summary>A file in content/. <c>Path</c> is relative to that folder, with slashes.</summary>
public sealed record SourceFile(string Path, byte[] Bytes)
{
    /// <summary>
    /// Address of the asset in the game. If the name has two extensions, the last one is left out: "Flow.prefab.json" is "Flow.prefab".
    /// </summary>
    public string Address
    {
        get
        {
            var dot = Path.LastIndexOf('.');
            return dot > 0 && System.IO.Path.HasExtension(Path[..dot]) ? Path[..dot] : Path;
        }
    }

    public string Text
    {
        get
        {
            try
            {
                return new UTF8Encoding(false, throwOnInvalidBytes: true).GetString(Bytes).TrimStart('\uFEFF');
            }
            catch (DecoderFallbackException fault)
            {
                throw new DataException(1 + Bytes.AsSpan(0, fault.Index).Count((byte)'\n'), "the file isn't valid UTF-8");
            }
        }
    }
}
