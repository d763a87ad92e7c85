using System.Collections.Immutable;
using Veyra.Protocol;
using static Veyra.Config.ConfigConst;

namespace Veyra.Server.World;

/// <summary>
/// Appraises sealed finds on a pair of scales. The appraisal draws their properties at random, once; they then belong to the find.
/// </summary>
sealed class Appraisals : Feature
{
    const int Appraised = GameplayFlag.GAS_ATTRIBUTE_ITEM_BASE_APPRAISED, Price = GameplayFlag.GAS_ATTRIBUTE_ITEM_BASE_PRICE;

    /// <summary>Minimum time in seconds between two appraisals.</summary>
    const double Pause = 2.5;

    /// <summary>
    /// Number of celebrities whose signature a pair of sneakers can have. Their names are in a table that only clients read.
    /// </summary>
    const int Signers = 4;

    /// <summary>Maximum distance in metres from the scales.</summary>
    const float Reach = 3.5f;

    /// <summary>Time of each player's last appraisal, in seconds on the server's clock.</summary>
    readonly Dictionary<Citizen, double> since = [];

    public Appraisals(GameServer server) : base(server) => Answer(SceneCmd.IdentifyTreasure, Appraise);

    internal override void Leave(Citizen citizen) => since.Remove(citizen);

    /// <summary>Tells whether an item is a sealed find. Each of these has its own properties, so they never share a cell.</summary>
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

    /// <summary>Draws the properties of a find. The table has the average value of its kind.</summary>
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
