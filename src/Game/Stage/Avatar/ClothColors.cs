using Engine.Assets;
using Engine.Drawing;

namespace Veyra.Stage.Avatar;

/// <summary>A colour scheme for any piece of clothing.</summary>
public sealed class ClothColors : DataAsset
{
    public Color32 Main { get; private set; }

    /// <summary>Colour of cuffs, hems and soles.</summary>
    public Color32 Trim { get; private set; }
}
