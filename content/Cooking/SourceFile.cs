using System.Text;
using Engine.Assets;

namespace Content;

/// A file below content/. Path is relative to that folder, with slashes.
public sealed record SourceFile(string Path, byte[] Bytes)
{
    /// What the game calls it. Of two extensions the last only says how we keep it: "Flow.prefab.json" is "Flow.prefab".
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
                throw new DataException(1 + Bytes.AsSpan(0, fault.Index).Count((byte)'\n'), "this is no UTF-8");
            }
        }
    }
}
