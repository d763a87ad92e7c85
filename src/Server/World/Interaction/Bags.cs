using Veyra.Protocol;
using static Veyra.Config.ConfigConst;

namespace Veyra.Server.World;

/// <summary>Handles the use of things in the bag: players eat, use up or drop them, if the table ItemBase allows it.</summary>
sealed class Bags : Feature
{
    /// <summary>Health that the weakest food gives. The next better one gives twice as much, then three times, and so on.</summary>
    const int Health = 20;

    /// <summary>Effects of food in the column useEffect of the table ItemBase, the weakest first.</summary>
    static readonly int[] meals =
    [
        GameplayFlag.GAS_BEHAVIOR_BUFF_HOT_LV1, GameplayFlag.GAS_BEHAVIOR_BUFF_HOT_LV2, GameplayFlag.GAS_BEHAVIOR_BUFF_HOT_LV3,
        GameplayFlag.GAS_BEHAVIOR_BUFF_HOT_LV4, GameplayFlag.GAS_BEHAVIOR_BUFF_HOT_LV5, GameplayFlag.GAS_BEHAVIOR_BUFF_HOT_LV6,
    ];

    public Bags(GameServer server) : base(server)
    {
        Answer(SceneCmd.UseProps, UseUp);
        Answer(SceneCmd.DropItem, PutDown);
        Answer(SceneCmd.DropDungeonItem, PutDownInRun);
    }

    Ledger Ledger => Server.Features.Get<Ledger>();

    GroundFinds GroundFinds => Server.Features.Get<GroundFinds>();

    void UseUp(Citizen citizen, UsePropsReq request)
    {
        if (request.PropId == ItemNumbers.RepairTool)
        {
            Server.Features.Get<Repairs>().Mend(citizen, request.TargetEntityId);
            return;
        }
        var item = Find(citizen, request.CellIndex, 1, ItemActions.Use, ItemActions.Drink);
        if (Server.Features.Get<Weapons>().PartOf(item) is { } part)
        {
            Server.Features.Get<Weapons>().Mount(citizen, part, request.CellIndex);
            return;
        }
        if (citizen.Vitals.Armor == citizen.Vitals.MostArmor && IsArmor(item))
            throw new RefusedException("The player wears a vest that is still whole.", Refusal.VestWhole);
        Ledger.Change(citizen, goods => goods.TakeFrom(request.CellIndex));
        Feed(citizen, item);
    }

    /// <summary>Adds the health of a meal or drink, or puts on armour. Does nothing for other items.</summary>
    internal void Feed(Citizen citizen, int item)
    {
        if (Array.IndexOf(meals, EffectOf(item)) is >= 0 and var better)
            citizen.Vitals.Heal(Health * (better + 1));
        else if (IsArmor(item))
            citizen.Vitals.Protect(citizen.Vitals.MostArmor);
    }

    int EffectOf(int item) => Server.Tables.ItemBase.GetValueOrDefault(item)?.useEffect ?? 0;

    bool IsArmor(int item) => EffectOf(item) == GameplayFlag.GAS_EFFECT_MODIFYATTRIBUTE_SETARMORCURRENT;

    /// <summary>Drops things onto the ground. If there are more than a player may leave there, the rest stays in the bag.</summary>
    void PutDown(Citizen citizen, DropItemReq request)
    {
        Find(citizen, request.SourceCellIndex, request.Quantity, ItemActions.Drop);
        var count = Math.Min(request.Quantity, GroundFinds.FindRoom(citizen));
        Heap fallen = null!;
        Ledger.Change(citizen, goods => fallen = goods.TakeFrom(request.SourceCellIndex, count),
            keep: () => GroundFinds.Drop(citizen, fallen));
    }

    /// <summary>Drops things during a loot run, where everything may be dropped, from the bag or from the car's trunk.</summary>
    NullRes PutDownInRun(Citizen citizen, DropDungeonItemReq request)
    {
        if (citizen.Scene is not LootRun || citizen.Vitals.IsDead)
            throw new RefusedException("Items can't be dropped here.", Refusal.NotOffered);
        if (request.FromVehicle != null && !Server.Features.Get<Garages>().IsAtOwn(citizen, LootRunRules.FloorSize))
            throw new RefusedException("The player isn't at their car.", Refusal.TooFar);
        var slot = request.FromVehicle ?? request.FromBackpack;
        var from = request.FromVehicle != null ? citizen.Goods.Trunk : citizen.Goods.Bag;
        if (slot == null || from.HeapIn(slot.CellIndex) is not { } heap || slot.ItemNum < 1 || heap.Count < slot.ItemNum)
            throw new RefusedException("The player doesn't have enough of this item.", Refusal.TooFewThings);
        var count = Math.Min(slot.ItemNum, GroundFinds.FindRoom(citizen));
        var left = from.Take(slot.CellIndex, count, out var fallen);
        Ledger.Change(citizen,
            goods => goods.Now = request.FromVehicle != null ? goods.Now with { Trunk = left } : goods.Now with { Bag = left },
            keep: () => GroundFinds.Drop(citizen, fallen));
        return new NullRes();
    }

    /// <summary>
    /// Returns the item in a cell of the player's bag. Throws unless there are enough, and the item allows one of these actions.
    /// </summary>
    int Find(Citizen citizen, int cell, int count, params ReadOnlySpan<int> actions)
    {
        if (citizen.Vitals.IsDead || citizen.Seat != null)
            throw new RefusedException("The player can't use items while seated or dead.");
        var held = citizen.Goods.Bag.HeapIn(cell);
        if (held == null || count < 1 || held.Count < count)
            throw new RefusedException("The player doesn't have enough of this item.", Refusal.TooFewThings);
        foreach (var action in actions)
            if (Server.Tables.ItemBase.GetValueOrDefault(held.Item)?.actionArray.Contains(action) == true)
                return held.Item;
        throw new RefusedException($"This action isn't possible with item {held.Item}.");
    }
}
