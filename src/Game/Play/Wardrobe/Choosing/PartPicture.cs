using Engine.Drawing;
using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Wardrobe;

/// What lists show of a part: its photograph, or the colour that it is. Of two in the same place the later one stays.
sealed class PartPicture(MImage image)
{
    AvatarPart? shown;

    internal async Task Show(AvatarPart? part)
    {
        shown = part;
        var color = ConfigLoader.AvatarColorMap.GetValueOrDefault(part?.id ?? 0);
        image.Style.BackgroundColor = color == null ? null
            : new Core.Color(color.rgb[0] / 255f, color.rgb[1] / 255f, color.rgb[2] / 255f);
        image.SetClass("swatch", color != null);
        if (part == null)
        {
            image.Style.BackgroundImage = new SignPicture("close");
            return;
        }
        var picture = part.icon == "" ? null : await LoaderManager.LoadAssetAsync<Texture>(part.icon);
        if (shown == part)
            image.Style.BackgroundImage = picture == null ? null : new TexturePicture(picture);
    }
}
