using Engine.Drawing;
using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Wardrobe;

/// <summary>
/// Shows a part as a photo or as its colour. A second photo, which shows only the skin, lies above the first and is tinted. If several
/// parts are shown in quick succession, the last one remains.
/// </summary>
sealed class PartPicture
{
    /// <summary>
    /// Brightness of the skin in the photos that show only the skin. It is less than white, so that its shades stay visible.
    /// </summary>
    internal const byte PhotographedSkin = 215;

    readonly MImage image;
    readonly Element skinLayer = new() { Picking = Picking.Ignore };
    AvatarPart? shown;

    internal PartPicture(MImage image)
    {
        this.image = image;
        skinLayer.Style.Position = Position.Absolute;
        skinLayer.Style.Width = skinLayer.Style.Height = Length.Percent(100);
        image.Add(skinLayer);
    }

    /// <summary>Shows a part with a skin colour, which is a row of the table AvatarColor. 0 stands for that of the player.</summary>
    internal async Task Show(AvatarPart? part, int skin = 0)
    {
        shown = part;
        skinLayer.IsShown = false;
        var color = ColorOf(part?.id ?? 0);
        image.Style.BackgroundColor = color;
        image.SetClass("swatch", color != null);
        if (part == null)
        {
            image.Style.BackgroundImage = new SignPicture("close");
            return;
        }
        var photo = part.icon == "" ? null : await LoaderManager.LoadAssetAsync<Texture>(part.icon);
        var skinPhoto = photo == null ? null
            : await LoaderManager.LoadAssetAsync<Texture>($"{Path.ChangeExtension(part.icon, null)}Skin.webp");
        if (shown != part)
            return;
        image.Style.BackgroundImage = photo == null ? null : new TexturePicture(photo);
        if (skinPhoto == null || ColorOf(skin == 0 ? OwnSkin : skin) is not { } tint)
            return;
        skinLayer.Style.BackgroundTint = new Core.Color(Lit(tint.R), Lit(tint.G), Lit(tint.B));
        skinLayer.Style.BackgroundImage = new TexturePicture(skinPhoto);
        skinLayer.IsShown = true;

        static float Lit(float channel) => Math.Min(channel * 255 / PhotographedSkin, 1);
    }

    static int OwnSkin =>
        DataManager.Player?.BaseInfo?.PartList.GetValueOrDefault((int)ConfigEnum.AvatarPartType.SkinColor)?.ItemId ?? 0;

    static Core.Color? ColorOf(int row) => ConfigLoader.AvatarColorMap.TryGetValue(row, out var color)
        ? new Core.Color(color.rgb[0] / 255f, color.rgb[1] / 255f, color.rgb[2] / 255f) : null;
}
