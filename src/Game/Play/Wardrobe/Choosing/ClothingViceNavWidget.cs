/*
 * A text tab for one body part slot, which PartPicker reads back through AvatarPart once the tab
 * is chosen. Clicks only pass the index to the callback, and the selected style is set from
 * outside by TabRow.
 */
using Veyra.Config;

namespace Veyra.Play.Wardrobe;

/// <summary>A tab with the name of a slot.</summary>
public sealed class ClothingViceNavWidget : UIWidget<ClothingViceNavWidgetView>, ITab
{
    Action<int>? onClick;
    int index;

    public ConfigEnum.AvatarPartType AvatarPart { get; private set; }

    public void SetSubTabInfo(int index, CreateRoleSubButton row, Action<int>? onClick)
    {
        this.index = index;
        // Passing null changes the text and slot but keeps the earlier callback.
        this.onClick = onClick ?? this.onClick;
        AvatarPart = (ConfigEnum.AvatarPartType)row.avatarPart;
        View.navLabelPro.value = row.text;
    }

    public void ToggleSelectStyle(bool isSelected) => View.navButton.selected = isSelected;

    protected override Task OnCreate()
    {
        View.navButton.onClick = () => onClick?.Invoke(index);
        return Task.CompletedTask;
    }

    protected override void OnClear() => onClick = null;
}
