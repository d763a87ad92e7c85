using System.Collections.Concurrent;
using Engine.Assets;
using SkiaSharp;

namespace Engine.Interface;

/// <summary>A font family with one file for normal text and one for bold.</summary>
public sealed class Font
{
    static readonly ConcurrentDictionary<(string, string), Font> known = new();

    readonly FontFace?[] faces = new FontFace?[2];
    readonly string[] addresses;

    Font(string regular, string bold) => addresses = [regular, bold];

    /// <summary>The font that is shipped with the game. It contains Chinese characters.</summary>
    public static Font Default { get; } = Load("Fonts/Regular.otf", "Fonts/Bold.otf");

    /// <summary>Returns a font. Its files are read when the first text needs them.</summary>
    public static Font Load(string regular, string bold) =>
        known.GetOrAdd((regular, bold), static files => new Font(files.Item1, files.Item2));

    /// <summary>Language that determines the form of characters shared by several languages, such as "zh-TW".</summary>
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

    /// <summary>Reads the font files, which takes some time. May be called from any thread.</summary>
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

    /// <summary>
    /// Returns the font from the game's files, or null if it is missing or damaged. It never throws, because error messages must always be
    /// readable.
    /// </summary>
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
