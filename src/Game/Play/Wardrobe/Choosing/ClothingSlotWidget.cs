using Engine.Drawing;
using Veyra.Config;

namespace Veyra.Play.Wardrobe;

/// A part to choose, with its picture; of a colour, the colour itself.
public sealed class ClothingSlotWidget : UIWidget<ClothingSlotWidgetView>
{
    int index;

    public AvatarPart? PartInfo { get; private set; }

    public void SetItemInfo(int index, AvatarPart part)
    {
        this.index = index;
        PartInfo = part;
        ToggleSelectStyle(false);
        View.clothingNameLabelPro.value = part.name;
        var color = ConfigLoader.AvatarColorMap.GetValueOrDefault(part.id);
        View.clothingImage.Style.BackgroundColor = color == null ? null
            : new Core.Color(color.rgb[0] / 255f, color.rgb[1] / 255f, color.rgb[2] / 255f);
        ShowPicture(part).Forget();
    }

    public void ToggleSelectStyle(bool isSelected) => View.clothingSlotButton.selected = isSelected;

    protected override Task OnCreate()
    {
        View.clothingSlotButton.onClick = () =>
        {
            if (PartInfo is { } part)
                EventManager.SendEvent(WardrobeEvents.RoleCreateSwitchAppearance, index, part);
        };
        return Task.CompletedTask;
    }

    protected override void OnClear() => PartInfo = null;

    /// The widget may show something else by the time that it comes.
    async Task ShowPicture(AvatarPart part)
    {
        var picture = part.icon == "" ? null : await LoaderManager.LoadAssetAsync<Texture>(part.icon);
        if (HasView && PartInfo == part)
            View.clothingImage.Style.BackgroundImage = picture == null ? null : new Engine.Interface.TexturePicture(picture);
    }
}
