using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Wardrobe;

/// <summary>A part in a list, with its picture.</summary>
public sealed class ClothingSlotWidget : UIWidget<ClothingSlotWidgetView>
{
    PartPicture picture = null!;
    Action? takeOff;
    int index;

    public AvatarPart? PartInfo { get; private set; }

    /// <summary>
    /// Shows a part, with the skin colour of the person who would wear it. Null stands for the option to wear nothing in this slot.
    /// </summary>
    public void SetItemInfo(int index, AvatarPart? part, int skin, Action takeOff)
    {
        (this.index, this.takeOff) = (index, takeOff);
        PartInfo = part;
        ToggleSelectStyle(false);
        View.clothingNameLabelPro.value = part?.name ?? "#不戴";
        picture.Show(part, skin).Forget();
    }

    public void ToggleSelectStyle(bool isSelected) => View.clothingSlotButton.selected = isSelected;

    protected override Task OnCreate()
    {
        picture = new PartPicture(View.clothingImage);
        View.clothingSlotButton.onClick = Choose;
        View.clothingNameLabelPro.On<ClickEvent>(_ =>
        {
            AudioManager.PlayClickButtonSound();
            Choose();
        });
        return Task.CompletedTask;
    }

    protected override void OnClear() => (PartInfo, takeOff) = (null, null);

    void Choose()
    {
        if (PartInfo is { } part)
            EventManager.SendEvent(WardrobeEvents.RoleCreateSwitchAppearance, index, part);
        else
            takeOff?.Invoke();
    }
}
