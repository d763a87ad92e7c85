using Engine.Drawing;
using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Wardrobe;

/// <summary>Shows a part as a photo or as its colour. If several parts are shown in quick succession, the last one remains.</summary>
sealed class PartPicture(MImage image)
{
    /// <summary>Skin colours of the man and the woman in the photos: rows of the table AvatarColor.</summary>
    const int MansSkin = 22002, WomansSkin = 22001;

    AvatarPart? shown;

    /// <summary>Shows a part. Photos of faces are tinted with a skin colour, which is a row of the table AvatarColor.</summary>
    internal async Task Show(AvatarPart? part, int skin = 0)
    {
        shown = part;
        image.Style.BackgroundTint = TintOf(part, skin);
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

    /// <summary>Returns the tint that gives the skin in a photo another colour, or null for photos without a face.</summary>
    static Core.Color? TintOf(AvatarPart? part, int skin)
    {
        if (part?.partType is not (>= ConfigEnum.AvatarPartType.NewTop and <= ConfigEnum.AvatarPartType.NewMouth)
            || !ConfigLoader.AvatarColorMap.TryGetValue(skin, out var wanted)
            || !ConfigLoader.AvatarColorMap.TryGetValue(part.gender == 2 ? WomansSkin : MansSkin, out var photographed))
            return null;
        return new Core.Color(Share(0), Share(1), Share(2));

        float Share(int channel) => Math.Min((float)wanted.rgb[channel] / photographed.rgb[channel], 1);
    }
}
