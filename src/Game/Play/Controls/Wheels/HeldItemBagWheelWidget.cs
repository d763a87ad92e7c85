/*
 * Creates an option widget for each place of the ring in OnCreate and later fills them in SetData,
 * which pairs options, Marks and the hand list by index. OnClear hands the widgets to MuiUtil for
 * clearing.
 */
using Engine.Interface;

namespace Veyra.Play.Controls;

/// <summary>Shows the player's hand items in a ring of eight, and marks the one in the hand.</summary>
public sealed class HeldItemBagWheelWidget : UIWidget<HeldItemBagWheelWidgetView>
{
    readonly List<HeldItemWheelOptionWidget> options = [];

    Element[] Places => [View.item1Group, View.item2Group, View.item3Group, View.item4Group, View.item5Group, View.item6Group,
        View.item7Group, View.item8Group];

    MArc[] Marks => [View.selected1Arc, View.selected2Arc, View.selected3Arc, View.selected4Arc, View.selected5Arc, View.selected6Arc,
        View.selected7Arc, View.selected8Arc];

    public void SetData(EquipmentCompData hands)
    {
        // Runs over the options created so far; those past the end of the hand list get null and
        // turn empty. With three entries and HandItemIndex 1, options 0 to 2 get their data, 3 to
        // 7 get null, and only the second arc is shown.
        for (var i = 0; i < options.Count; i++)
        {
            var thing = i < hands.HandItemList.Count ? hands.HandItemList[i] : null;
            options[i].SetData(thing, thing?.NormalItem?.Quantity ?? 0);
            Marks[i].IsShown = i == hands.HandItemIndex;
        }
    }

    protected override async Task OnCreate()
    {
        View.HeldItemWheelBgGroup.IsShown = View.editWheelButton.IsShown = View.hoveredWeaponInfoGroup.IsShown = false;
        View.hoveredItemLabelPro.value = "#编辑轮盘";
        foreach (var place in Places)
            if (await UIManager.CreateWidget<HeldItemWheelOptionWidget>() is { RootElement: { } root } option)
            {
                options.Add(option);
                place.Add(root);
            }
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(options);
}
