using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>
/// Lets players make things at workbenches. The materials stay in the bag until the work is done, so a player who stops early loses
/// nothing.
/// </summary>
sealed class Workbenches : Feature
{
    /// <summary>Flag of a workbench.</summary>
    const int Bench = Config.ConfigConst.GameplayFlag.ENTITY_UNIT_GAMEPLAY_SCENEOBJECT_BOARD;

    /// <summary>Row of the table CommandDisplayInfo for working at a bench.</summary>
    const int Craft = 6010113;

    readonly Dictionary<Citizen, Job> work = [];
    readonly List<Citizen> ended = [];

    public Workbenches(GameServer server) : base(server)
    {
        Answer(SceneCmd.ComposeInMachine, Begin);
        Answer(SceneCmd.GetComposeProduct, Fetch);
        Answer(SceneCmd.CancelComposeProduct, (Citizen citizen, OperateComposeProductReq _) => BreakOff(citizen));
    }

    Ledger Ledger => Server.Features.Get<Ledger>();

    internal override void Leave(Citizen citizen) => work.Remove(citizen);

    NullRes Begin(Citizen citizen, ComposeInMachineReq request)
    {
        var things = Server.Features.Get<Things>();
        var bench = things.Near(citizen, request.MachineEntity);
        if (!bench.Has(Bench) || request.ProduceNum is < 1 or > CraftingRules.MostAtOnce
            || Array.Find(Server.Tables.Recipes, recipe => recipe.Product == request.FormulaId) is not { } recipe)
            throw new RefusedException($"Nobody can make {request.ProduceNum} of {request.FormulaId} there.");
        if (bench.Use != null && bench.Use?.Who != citizen)
            throw new RefusedException("Somebody else works there.", Refusal.InUse);
        if (!Has(citizen, recipe, request.ProduceNum))
            throw new RefusedException($"He lacks what {recipe.Product} takes.", Refusal.TooFewThings);
        if (!Ledger.HasRoom(citizen.Goods, new Heap(recipe.Product, request.ProduceNum)))
            throw new RefusedException("His bag is full.", Refusal.BagFull);
        things.Occupy(citizen, bench, Craft);
        work[citizen] = new Job(bench, recipe, request.ProduceNum, Universe.Now + CraftingRules.Time(request.ProduceNum));
        return new NullRes();
    }

    /// <summary>Marks the product as wanted: the client's clock may be ahead, so the player gets it as soon as it is finished.</summary>
    void Fetch(Citizen citizen, OperateComposeProductReq request)
    {
        if (work.GetValueOrDefault(citizen) is { } job)
            job.IsWanted = true;
    }

    internal override void Tick()
    {
        foreach (var (citizen, job) in work)
            if (job.Bench.Use?.Who != citizen || job.IsWanted && Universe.Now >= job.Done)
                ended.Add(citizen);
        foreach (var citizen in ended)
            if (work.Remove(citizen, out var job) && job.Bench.Use?.Who == citizen)
            {
                Server.Features.Get<Things>().Free(job.Bench);
                Finish(citizen, job);
            }
        ended.Clear();
    }

    /// <summary>
    /// Exchanges the materials for the product. Changes nothing if a material or the room for the product is missing by now.
    /// </summary>
    void Finish(Citizen citizen, Job job)
    {
        var (recipe, count) = (job.Recipe, job.Count);
        if (Has(citizen, recipe, count) && Ledger.HasRoom(citizen.Goods, new Heap(recipe.Product, count)))
            Ledger.Change(citizen, goods =>
            {
                goods.Add(recipe.Product, count);
                foreach (var material in recipe.Materials)
                    if (material.Count > 0)
                        goods.Take(material.Item, material.Count * count);
            });
    }

    void BreakOff(Citizen citizen)
    {
        if (work.Remove(citizen, out var job) && job.Bench.Use?.Who == citizen)
            Server.Features.Get<Things>().Free(job.Bench);
    }

    static bool Has(Citizen citizen, Recipe recipe, int count) => Array.TrueForAll(recipe.Materials,
        material => citizen.Goods.Bag.CountOf(material.Item) >= Math.Max(material.Count * count, 1));

    sealed record Job(Thing Bench, Recipe Recipe, int Count, double Done)
    {
        internal bool IsWanted { get; set; }
    }
}
