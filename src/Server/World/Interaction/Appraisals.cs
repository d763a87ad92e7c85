using System.Collections.Immutable;
using Veyra.Protocol;
using static Veyra.Config.ConfigConst;

namespace Veyra.Server.World;

/// Finds are sealed until somebody puts them on the scales: what they are is drawn then, once, and stays with them.
sealed class Appraisals : Feature
{
    const int Appraised = GameplayFlag.GAS_ATTRIBUTE_ITEM_BASE_APPRAISED, Price = GameplayFlag.GAS_ATTRIBUTE_ITEM_BASE_PRICE;

    /// Seconds that one takes at least.
    const double Pause = 2.5;

    /// <summary>Players who have signed sneakers: their names are rows of a table that only games read.</summary>
    const int Signers = 4;

    /// Metres from the scales.
    const float Reach = 3.5f;

    readonly Dictionary<Citizen, double> since = [];

    public Appraisals(GameServer server) : base(server) => Answer(SceneCmd.IdentifyTreasure, Appraise);

    internal override void Leave(Citizen citizen) => since.Remove(citizen);

    /// Each is another one, so none lies in a heap.
    internal bool IsFind(int item) => Server.Tables.ItemBase.GetValueOrDefault(item)?.itemFlags.Contains(FindRules.Sealed) == true;

    NullRes Appraise(Citizen citizen, IdentifyTreasureReq request)
    {
        if (!citizen.Scene.Entities.Near<Thing>(citizen.Role.Place, Reach).Any(static thing => thing.Has(FindRules.Sealed)))
            throw new RefusedException("There are no scales.", Refusal.TooFar);
        if (Universe.Now - since.GetValueOrDefault(citizen, double.MinValue) < Pause)
            throw new RefusedException("Nobody is so fast.", Refusal.TooOften);
        if (citizen.Goods.Bag.HeapIn(request.CellIndex) is not { } find || !IsFind(find.Item) || find.Find(Appraised) != null)
            throw new RefusedException("That needs no appraising.", Refusal.TooFewThings);
        since[citizen] = Universe.Now;
        Server.Features.Get<Ledger>().Change(citizen,
            goods => goods.Put(new Cell(request.CellIndex, find with { Traits = Draw(find.Item) })));
        return new NullRes();
    }

    /// The table has what one is worth on the average.
    ImmutableArray<Trait> Draw(int find)
    {
        var traits = ImmutableArray.CreateBuilder<Trait>();
        var random = Universe.Random;
        var worth = Server.Tables.ItemBaseAttribute.GetValueOrDefault(find)?.GetValueOrDefault(Price) ?? 0;
        var flags = Server.Tables.ItemBase[find].itemFlags;
        if (flags.Contains(GameplayFlag.ITEM_TREASURE_TREASURE_ARTWORK))
        {
            var isReal = random.Next(4) == 0;
            Set(GameplayFlag.GAS_ATTRIBUTE_ITEM_TREASURE_ARTWORKAUTHENTIC, isReal ? 1 : 0);
            worth *= isReal ? 3 : 0.3;
        }
        else if (flags.Contains(GameplayFlag.ITEM_TREASURE_TREASURE_DIAMONDS))
        {
            var carats = 0.3 + 2.7 * Math.Pow(random.NextDouble(), 2);
            Set(GameplayFlag.GAS_ATTRIBUTE_ITEM_TREASURE_DIAMONDCARAT, Math.Round(carats, 1));
            worth *= carats * 0.85;
        }
        else if (flags.Contains(GameplayFlag.ITEM_TREASURE_TREASURE_SNEAKERS) && random.Next(3) == 0)
        {
            const int edition = 50;
            Set(GameplayFlag.GAS_ATTRIBUTE_ITEM_TREASURE_SNEAKERSIGNLIMITEDNUM, random.Next(1, edition + 1));
            Set(GameplayFlag.GAS_ATTRIBUTE_ITEM_TREASURE_SNEAKERSIGNLIMITEDSIZE, edition);
            Set(GameplayFlag.GAS_ATTRIBUTE_ITEM_TREASURE_SNEAKERSIGNER, random.Next(1, Signers + 1));
            worth *= 2.4;
        }
        else
            worth *= 0.5;
        Set(Price, Math.Max(Math.Round(worth), 1));
        Set(Appraised, 1);
        return traits.ToImmutable();

        void Set(int key, double value) => traits.Add(new Trait(key, value));
    }
}
