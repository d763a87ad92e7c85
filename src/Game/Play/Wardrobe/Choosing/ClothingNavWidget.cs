/*
 * An icon tab that reports its index to a callback when clicked. It doesn't mark itself as
 * selected; the TabRow that holds it does so. SetTabInfo may be called again, since the row reuses
 * its tabs.
 */
using Veyra.Config;

namespace Veyra.Play.Wardrobe;

/// <summary>A tab with an icon.</summary>
public sealed class ClothingNavWidget : UIWidget<ClothingNavWidgetView>, ITab
{
    Action<int>? onClick;
    int index;

    /// <summary>ID of the tab in the table CreateRoleButton.</summary>
    public int TabId { get; private set; }

    public void SetTabInfo(int index, CreateRoleButton row, Action<int>? onClick)
    {
        this.index = index;
        // Null keeps the earlier callback.
        this.onClick = onClick ?? this.onClick;
        TabId = row.id;
        MuiUtil.ShowPicture(View.clothingNavImage, row.sVG).Forget();
    }

    public void ToggleSelectStyle(bool isSelected) => View.clothingNavButton.selected = isSelected;

    protected override Task OnCreate()
    {
        // The fields are read at the time of the click, so a reused tab reports its current index.
        View.clothingNavButton.onClick = () => onClick?.Invoke(index);
        return Task.CompletedTask;
    }

    protected override void OnClear() => onClick = null;
}
