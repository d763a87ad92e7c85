/*
 * Draws a background texture that is requested from the asset store on the first Write, not when
 * the picture is created. At returns one shared instance per address, so elements with the same
 * address share one handle.
 */
using Engine.Assets;
using Engine.Drawing;

namespace Engine.Interface;

/// <summary>A texture that is loaded by its address. It is invisible until it is loaded, and a placeholder if that fails.</summary>
public sealed class AssetPicture : ElementPicture
{
    static readonly Dictionary<string, AssetPicture> known = [];

    AssetHandle? handle;

    AssetPicture(string address) => Address = address;

    public string Address { get; }

    /// <summary>
    /// Stays zero until the first Write has started the load and the texture has arrived.
    /// </summary>
    public override Vector2 Size => handle?.Get<Texture>() is { } texture ? new Vector2(texture.Width, texture.Height) : Vector2.Zero;

    public static AssetPicture At(string address)
    {
        lock (known)
            return known.TryGetValue(address, out var picture) ? picture : known[address] = new AssetPicture(address);
    }

    internal override void Write(QuadWriter to, Element element, Rect box, float radius)
    {
        if (handle == null)
        {
            handle = AssetStore.With(Address).Load(Address);
            // An asset that is already done is drawn further down in this same call, so only a
            // pending one needs another pass.
            if (!handle.IsDone)
                handle.Completed += _ => Roots.ShowAgain();
        }
        if (handle.Get<Texture>() is { } texture)
            Write(to, element, texture, box, radius, isStraight: true);
    }
}
