using System.Collections.Concurrent;
using Engine.Assets;
using SkiaSharp;

namespace Engine.Interface;

/// A family of letters: one file for normal text, one for bold.
public sealed class Font
{
    static readonly ConcurrentDictionary<(string, string), Font> known = new();

    readonly FontFace?[] faces = new FontFace?[2];
    readonly string[] addresses;

    Font(string regular, string bold) => addresses = [regular, bold];

    /// Comes with the game and knows Chinese.
    public static Font Default { get; } = Load("Fonts/Regular.otf", "Fonts/Bold.otf");

    /// The files are read when the first text needs them.
    public static Font Load(string regular, string bold) =>
        known.GetOrAdd((regular, bold), static files => new Font(files.Item1, files.Item2));

    /// Whose forms letters take that several languages share, such as "zh-TW".
    public static string Language
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            foreach (var font in known.Values)
                lock (font.faces)
                    for (var i = 0; i < font.faces.Length; i++)
                        font.faces[i] = font.faces[i]?.In(value);
            Roots.Refresh();
        }
    } = "zh-CN";

    internal FontFace this[FontWeight weight]
    {
        get
        {
            if (faces[(int)weight] is { } face)
                return face;
            lock (faces)
                return faces[(int)weight] ??= Read(addresses[(int)weight], weight);
        }
    }

    /// Reads its files, which takes a while. From any thread.
    public void Prepare()
    {
        _ = this[FontWeight.Normal];
        _ = this[FontWeight.Bold];
    }

    FontFace Read(string address, FontWeight weight)
    {
        if (ReadOwn(address) is { } face)
            return new FontFace(face, Language);
        if (this != Default)
        {
            Log.Warning($"There is no font '{address}', so the game's own is used.");
            return Default[weight];
        }
        var other = MachineFonts.Find(weight == FontWeight.Bold);
        Log.Warning($"There is no font '{address}': build the content. "
            + $"Until then text is drawn with {other ?? "nothing, since this machine has no font"}.");
        return new FontFace(other == null ? SKTypeface.Empty : SKTypeface.FromFile(other));
    }

    /// Null when it isn't there or can't be read: whatever has failed, the player must be able to read about it.
    static SKTypeface? ReadOwn(string address)
    {
        var store = AssetStore.With(address);
        try
        {
            return store.Has(address) ? SKTypeface.FromData(SKData.CreateCopy(store.Read(address))) : null;
        }
        catch (Exception fault)
        {
            Log.Exception(fault, address);
            return null;
        }
    }
}
