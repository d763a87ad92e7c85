using Veyra.Config;

namespace Veyra.Play.Wardrobe;

/// A part to choose, with its picture.
public sealed class ClothingSlotWidget : UIWidget<ClothingSlotWidgetView>
{
    PartPicture picture = null!;
    int index;

    public AvatarPart? PartInfo { get; private set; }

    public void SetItemInfo(int index, AvatarPart part)
    {
        this.index = index;
        PartInfo = part;
        ToggleSelectStyle(false);
        View.clothingNameLabelPro.value = part.name;
        picture.Show(part).Forget();
    }

    public void ToggleSelectStyle(bool isSelected) => View.clothingSlotButton.selected = isSelected;

    protected override Task OnCreate()
    {
        picture = new PartPicture(View.clothingImage);
        View.clothingSlotButton.onClick = () =>
        {
            if (PartInfo is { } part)
                EventManager.SendEvent(WardrobeEvents.RoleCreateSwitchAppearance, index, part);
        };
        return Task.CompletedTask;
    }

    protected override void OnClear() => PartInfo = null;
}
