using Engine.Drawing;
using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Wardrobe;

/// <summary>Shows a part as a photo or as its colour. If several parts are shown in quick succession, the last one remains.</summary>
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
