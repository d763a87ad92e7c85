/*
 * Prices the loot in the backpack and the trunk, adds the value of the player's own stored loot,
 * and writes the sum to one label. The total is computed anew from the stores at creation and on
 * four events, so no running sum has to be kept in step with them.
 */
using Veyra.Config;

namespace Veyra.Play.Matches;

/// <summary>Shows the value of the loot in the player's bag, trunk and locker, and the value that the loot run asks for.</summary>
public sealed class ActionGoalWidget : UIWidget<ActionGoalWidgetView>
{
    public void ActionGoalShow()
    {
        var carried = TouchGoldManager.LootIn(StoreManager.Backpack.Data).Concat(TouchGoldManager.LootIn(StoreManager.Trunk.Data.Trunk))
            .Sum(static item => MuiUtil.GetItemPriceFromTable(item.CfgId) * item.Amount);
        var safe = TouchGoldManager.OwnLoot.Sum(TouchGoldManager.ValueOf);
        var total = MuiUtil.GetMoneyIntString(carried + safe);
        // Without rules, or with a goal of 0, the label shows the total alone and no slash.
        View.totalTargetLabelPro.value = TouchGoldManager.Rules is { goalPriceValue: > 0 and var goal }
            ? $"{total} / {MuiUtil.GetMoneyIntString(goal)}" : total;
    }

    protected override Task OnCreate()
    {
        Listen(InventoryEvents.AnyItemUpdate, ActionGoalShow);
        Listen(InventoryEvents.AnyVehicleItemUpdate, ActionGoalShow);
        Listen(MatchEvents.TreasureHuntLootUpdate, ActionGoalShow);
        Listen(MatchEvents.TreasureHuntGoalUpdate, ActionGoalShow);
        ActionGoalShow();
        return Task.CompletedTask;
    }
}
