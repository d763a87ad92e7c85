using Engine.Assets;
using Engine.Drawing;

namespace Veyra.Stage.Avatar;

/// The colours in which any piece of clothing can come.
public sealed class ClothColors : DataAsset
{
    public Color32 Main { get; private set; }

    /// Cuffs, hems, soles.
    public Color32 Trim { get; private set; }
}
