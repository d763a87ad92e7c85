using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// <summary>
/// Manages what players take into loot runs, do there, and bring home. Each player's run is settled once, as soon as it ends.
/// </summary>
sealed class LootRuns : Feature
{
    /// <summary>Maximum distance in metres from a locker or switch to use it.</summary>
    const float Reach = 3.5f;

    /// <summary>Flag of items that players can hand in.</summary>
    const int Treasure = ConfigConst.GameplayFlag.ENTITY_ITEM_TREASURE;

    /// <summary>Flag of ammunition.</summary>
    const int Rounds = ConfigConst.GameplayFlag.ENTITY_ITEM_EQUIP_WEAPON_AMMO;

    /// <summary>Goods of players before their current run. They are restored if the run is lost with the server.</summary>
    readonly Shelf<BeforeRun> before;

    public LootRuns(GameServer server) : base(server)
    {
        before = new(server.Database, "before-runs");
        Answer(SceneCmd.SubmitTreasure, (citizen, request) => HandIn(citizen, isInTrunk: false, request.CellIndex, request.Count));
        Answer(SceneCmd.SubmitTreasureFromVehicle, (citizen, request) =>
            HandIn(citizen, isInTrunk: true, request.CellIndex, request.Count));
        Answer(SceneCmd.GetTreasureRewardValue, ListLoot);
        Answer(SceneCmd.TreasureEvacuate, (Citizen citizen, TreasureEvacuateReq _) => FlyOut(citizen));
        Answer(SceneCmd.TreasureSwitchFloor, Ride);
        Answer(SceneCmd.UseTreasureProp, (citizen, request) => Interfere(citizen, citizen.Scene.Entities.Find<Thing>(request.Entity)));
    }

    Ledger Ledger => Server.Features.Get<Ledger>();

    internal override Scene? Make(SceneKey key) => Server.Features.Get<Matchmaking>().Find(key.Owner) is { } match
        && match.Game.targetSceneId == key.Number && match.Game.playeType == ConfigEnum.PlayType.TreasureHunt
        && match.Game.playId is [var play, ..] && Server.Tables.TreasureHuntPlay.ContainsKey(play)
        ? new LootRun(Universe, key, match, Server.Tables, Server.Features.Get<Neighbours>()) : null;

    /// <summary>
    /// Suggests luggage: the player's weapons with ammunition, food up to the maximum weight, and the car that was driven last.
    /// </summary>
    internal TreasureReadyInfo Suggest(Citizen citizen)
    {
        var luggage = new TreasureReadyInfo { VehicleId = Server.Features.Get<Garages>().LastCarOf(citizen) };
        foreach (var cell in citizen.Goods.Bag.Cells)
            if (cell.Weapon != null || cell.Heap is { } heap
                && (Is(heap.Item, Rounds) || Server.Tables.ItemBase.GetValueOrDefault(heap.Item)?.useEffect > 0))
                luggage.GetItemCellList.Add(cell.Number);
        return Check(citizen, luggage);
    }

    /// <summary>Returns the luggage without things that the player doesn't own, has named twice or can't carry.</summary>
    internal TreasureReadyInfo Check(Citizen citizen, TreasureReadyInfo wanted)
    {
        var canBring = Server.Features.Get<Garages>().CanBring(citizen, wanted.VehicleId);
        var luggage = new TreasureReadyInfo { VehicleId = canBring ? wanted.VehicleId : 0 };
        var weight = 0d;
        foreach (var index in wanted.GetItemCellList.Distinct())
            if (citizen.Goods.Bag.Find(index) is { IsEmpty: false } cell && !LootRunRules.IsTooHeavy(weight + WeightOf(cell), MostWeight))
            {
                weight += WeightOf(cell);
                luggage.GetItemCellList.Add(index);
            }
        return luggage;
    }

    /// <summary>
    /// Replaces the player's goods with the luggage at the beginning of a run. A player who returns after the run was lost gets back the
    /// goods from before it.
    /// </summary>
    internal override void Enter(Citizen citizen)
    {
        var kept = before.Find(citizen.Role.Id)?.Goods;
        lock (Universe.Door)
        {
            if (citizen.Scene is LootRun run && run.Of(citizen) is { Result: PlaySettleResult.None } runner)
            {
                if (runner.Before == null)
                    Pack(citizen, run, runner);
            }
            else if (kept != null && Server.Features.Get<Matchmaking>().Of(citizen.Role.AccountId) == null)
                Ledger.Change(citizen.Role.Id,
                    goods => goods.Now = goods.Now with { Bag = kept.Bag, Money = kept.Money, Trunk = kept.Trunk },
                    keep: () => before.Put(citizen.Role.Id, new(null)));
            Server.Features.Get<Hands>().Follow(citizen);
        }
    }

    /// <summary>Leaves the player only the luggage. The trunk begins empty: its content stays at home.</summary>
    void Pack(Citizen citizen, LootRun run, Runner runner)
    {
        var luggage = run.Match.Luggage.GetValueOrDefault(citizen.Role.AccountId) ?? new();
        var refunded = new GoodsDraft(Ledger, citizen.Goods);
        refunded.Refund(Server.Features.Get<Matchmaking>().CostOf(run.Match.Game));
        runner.Before = refunded.Now;
        var packed = citizen.Goods.Bag.Cells.Select(cell => luggage.GetItemCellList.Contains(cell.Number) ? cell : new Cell(cell.Number));
        Ledger.Change(citizen.Role.Id,
            goods => goods.Now = goods.Now with { Bag = goods.Now.Bag with { Cells = [.. packed] }, Trunk = new Bag(Goods.TrunkSize) },
            keep: () => before.Put(citizen.Role.Id, new(runner.Before)));
        var garages = Server.Features.Get<Garages>();
        if (garages.CanBring(citizen, luggage.VehicleId) && run.BayOf(runner) is var (place, turn))
            garages.BringTrunk(citizen, luggage.VehicleId, run, place, turn);
    }

    /// <summary>A player who goes into another scene before the end has given up.</summary>
    internal override void Leave(Citizen citizen)
    {
        if (citizen.Next is not { } next || next == citizen.Scene || In(citizen) is not var (run, runner))
            return;
        // The weapons change their cells when the run is settled, so their state is stored before.
        Server.Features.Get<Weapons>().Note(citizen);
        Settle(run, runner, isWin: false, PlaySettleReason.None);
    }

    internal override void Tick(Scene scene)
    {
        if (scene is not LootRun run)
            return;
        foreach (var (runner, why) in run.Step())
            Settle(run, runner, isWin: false, why);
        foreach (var citizen in run.People)
        {
            if (citizen.IsAway || run.Of(citizen) is not { } runner)
                continue;
            if (runner.End is { } end && runner.Reader != citizen)
            {
                // The player was offline when the run ended, and sees the result now.
                runner.Reader = citizen;
                citizen.Session.Push(SceneCmd.UpdateUserData, new UserDataProto { PlayData = new PlayerPlayData { TreasureInfo = end } });
            }
            // After the end of the run, the player has the things from home again. They don't count as carried treasure.
            if (runner.Result == PlaySettleResult.None && !ReferenceEquals(runner.Counted, citizen.Goods))
            {
                var carried = TreasureIn(run, citizen.Goods.Bag.Cells) + TreasureIn(run, citizen.Goods.Trunk.Cells);
                if (carried != runner.Carried)
                    run.Changed();
                (runner.Counted, runner.Carried) = (citizen.Goods, carried);
            }
            RunGuide.Lead(run, runner, citizen, runner.Carried);
        }
    }

    internal override void Forget(Scene scene)
    {
        if (scene is LootRun run)
            Server.Features.Get<Matchmaking>().End(run.Match);
    }

    /// <summary>Ends the run of a player who gives up, also while offline.</summary>
    internal void GiveUp(ulong account)
    {
        if (Server.Features.Get<Matchmaking>().Of(account) is { HasBegun: true } match
            && Universe.Find(new SceneKey(match.Game.targetSceneId, match.Number)) is LootRun run
            && run.Runners.Find(runner => runner.Account == account) is { Result: PlaySettleResult.None } runner)
            Settle(run, runner, isWin: false, PlaySettleReason.None);
    }

    /// <summary>
    /// Tells whether a role has only the goods of a run that isn't settled yet. Also true if the run was lost with the server, until the
    /// player returns.
    /// </summary>
    internal bool IsOut(ulong role) => before.Find(role)?.Goods != null;

    /// <summary>
    /// Throws during a player's run. If the server stops meanwhile, the goods from before the run are restored, and changes that don't
    /// belong to the run would be lost.
    /// </summary>
    internal static void CheckIsHome(Citizen citizen)
    {
        if (In(citizen) != null)
            throw new RefusedException("The player must finish the run first.", Refusal.BusyElsewhere);
    }

    /// <summary>Throws if the player is in a loot run and these things would be too heavy to carry.</summary>
    internal void CheckWeight(Citizen citizen, params IEnumerable<Heap> things)
    {
        if (citizen.Scene is not LootRun)
            return;
        var carried = citizen.Goods.Bag.Cells.Sum(WeightOf);
        if (LootRunRules.IsTooHeavy(carried + things.Sum(thing => thing.Count * WeightOf(thing.Item)), MostWeight))
            throw new RefusedException("The player can't carry more weight.", Refusal.TooHeavy);
    }

    internal void Interfere(Citizen citizen, Thing? box)
    {
        if (In(citizen) is not var (run, _) || box == null || Vector3.Distance(citizen.Role.Place, box.Place) > Reach)
            throw new RefusedException("The player isn't at a switch.", Refusal.TooFar);
        if (box.Has(ConfigConst.GameplayFlag.ENTITY_ITEM_STATE_OPENED))
            throw new RefusedException("The switch has already been pulled.");
        box.Set(ConfigConst.GameplayFlag.ENTITY_ITEM_STATE_OPENED, true);
        run.Calm();
    }

    double MostWeight => LootRunRules.MostWeight(Server.Tables.Setting, Server.Tables.BackpackInit) ?? double.MaxValue;

    double WeightOf(Cell cell) => cell.Heap is { } heap ? heap.Count * WeightOf(heap.Item) : 0;

    double WeightOf(int item) => ItemAttributes.WeightOf(Server.Tables.ItemBaseAttribute, item);

    static (LootRun Run, Runner Runner)? In(Citizen citizen) =>
        citizen.Scene is LootRun run && run.Of(citizen) is { Result: PlaySettleResult.None } runner ? (run, runner) : null;

    /// <summary>Tells whether the player's car is on the same floor. Its trunk can then be used like the bag.</summary>
    bool HasCar(Citizen citizen) => Server.Features.Get<Garages>().IsAtOwn(citizen, LootRunRules.FloorSize);

    void HandIn(Citizen citizen, bool isInTrunk, int index, int count)
    {
        if (In(citizen) is not var (run, runner)
            || !run.Entities.Near<Thing>(citizen.Role.Place, Reach).Any(static thing => thing.Kind.Name == "Locker"))
            throw new RefusedException("The player isn't at a locker.", Refusal.TooFar);
        var from = !isInTrunk ? citizen.Goods.Bag : HasCar(citizen) ? citizen.Goods.Trunk : null;
        if (from?.HeapIn(index) is not { } held || count < 1 || held.Count < count || !Is(held.Item, Treasure))
            throw new RefusedException("The player doesn't have enough of this treasure.", Refusal.TooFewThings);
        if (runner.Locker.Count >= run.Rules.lootMaxNum)
            throw new RefusedException("The locker is full.", Refusal.LockerFull);
        var left = from.Take(index, count, out var taken);
        Ledger.Change(citizen, goods => goods.Now = isInTrunk ? goods.Now with { Trunk = left } : goods.Now with { Bag = left });
        runner.Locker.Add(taken);
        run.Changed();
    }

    static GetTreasureRewardValueRes ListLoot(Citizen citizen, GetTreasureRewardValueReq request)
    {
        var loot = new GetTreasureRewardValueRes();
        if (citizen.Scene is LootRun run)
            foreach (var runner in run.Runners)
            {
                var own = new TreasureHuntReward { RoleId = runner.Role, TotalValue = runner.Locker.Sum(run.ValueOf) };
                foreach (var item in runner.Locker)
                    own.ItemList.Add(GoodsMessages.Write(item));
                loot.RewardList.Add(own);
            }
        return loot;
    }

    void Ride(Citizen citizen, TreasureSwitchFloorReq request)
    {
        if (citizen.Scene is not LootRun run || citizen.Vitals.IsDead)
            return;
        try
        {
            var place = run.Ride(citizen, request.FloorId);
            place = Enumerable.Range(0, 6).Select(i => place + new Vector3((i % 3 - 1) * Scene.Apart, 0, -(i / 3) * Scene.Apart))
                .FirstOrDefault(run.IsFree, place);
            citizen.Session.Push(SceneCmd.TeleportToPointNtf,
                run.Teleport(citizen, place, Server.Tables.TreasureFloor[request.FloorId].transferRotation));
        }
        catch (RefusedException refusal)
        {
            // The client shows a black screen until it is either teleported or refused with this message.
            citizen.Session.Push(SceneCmd.Tip, new TipNtf { CfgId = (int)(refusal.Number switch
                { Refusal.LiftsStill => TipReason.LiftsStill, Refusal.FloorLocked => TipReason.FloorLocked, _ => TipReason.NoLift }) });
        }
    }

    void FlyOut(Citizen citizen)
    {
        if (In(citizen) is var (run, runner) && run.HasWaitedInRing(runner) && !citizen.Vitals.IsDead)
            Settle(run, runner, isWin: true, PlaySettleReason.None);
    }

    bool Is(int item, int flag) => Server.Tables.ItemBase.GetValueOrDefault(item)?.itemFlags.Contains(flag) == true;

    /// <summary>
    /// Ends a player's run: puts everything that the player has kept into the bag at home, or sends it by letter, and adds experience.
    /// </summary>
    void Settle(LootRun run, Runner runner, bool isWin, PlaySettleReason why)
    {
        runner.Result = isWin ? PlaySettleResult.Success : PlaySettleResult.Fail;
        run.Changed();
        run.RemoveBody(runner);
        var told = new TreasureSelfState { IsWin = isWin, Reason = why };
        var gain = 0;
        var letter = new Dictionary<uint, uint>();
        var citizen = Server.Online.GetValueOrDefault(runner.Account)?.Citizen is { } here && here.Role.Id == runner.Role ? here : null;
        if (citizen != null)
            Server.Features.Get<Weapons>().Note(citizen);
        // Players who never entered the run have no goods from before it to get back.
        if (runner.Before is { } home)
            Ledger.Change(runner.Role, goods => gain = BringHome(run, runner, goods, home, told, letter),
                keep: () => before.Put(runner.Role, new(null)));
        if (letter.Count > 0)
            Server.Features.Get<Letters>().SendLater(runner.Role,
                new OwnersLetter { Title = "#Letter_Loot", Text = "#Letter_Loot_Text", Gift = letter, Days = 365 });
        told.AddExp = ExperienceFor(run, gain, told);
        var grown = Server.Features.Get<Levels>().Add(runner.Role, (int)told.AddExp, citizen: null);
        (runner.End, runner.Reader) = (told, citizen);
        if (citizen == null)
            return;
        citizen.Tell(update => update.StatisticsInfo = grown);
        Server.Features.Get<Weapons>().Rearm(citizen);
        var news = Ledger.Messages.Write(citizen.Goods);
        (news.CommonWheel, news.PlayData) = (citizen.Affairs.CommonWheel, new PlayerPlayData { TreasureInfo = told });
        citizen.Session.Push(SceneCmd.UpdateUserData, news);
    }

    /// <summary>
    /// Adds what the player carries, and the content of the locker, to the goods that were left at home. Returns the value of the treasures
    /// that the player didn't own before.
    /// </summary>
    int BringHome(LootRun run, Runner runner, GoodsDraft goods, Goods home, TreasureSelfState told, Dictionary<uint, uint> letter)
    {
        var (carried, inTrunk) = (goods.Now.Bag.Cells, goods.Now.Trunk.Cells);
        if (runner.Result != PlaySettleResult.Success)
            (carried, inTrunk) = ([.. carried.Select(Lose)], [.. inTrunk.Select(Lose)]);
        var packed = run.Match.Luggage.GetValueOrDefault(runner.Account) ?? new();
        var left = home.Bag.Cells.ToLookup(cell => packed.GetItemCellList.Contains(cell.Number));
        var gain = -TreasureIn(run, left[true]);
        var treasures = carried.Concat(inTrunk).Select(static cell => cell.Heap).OfType<Heap>().Where(heap => Is(heap.Item, Treasure));
        foreach (var find in runner.Locker.Concat(treasures))
        {
            told.RewardList.Add(GoodsMessages.Write(find));
            gain += run.ValueOf(find);
        }
        var (bag, trunk) = (new Bag(home.Bag.Size, [.. left[false].Where(static cell => !cell.IsEmpty)]), home.Trunk);
        // Letters can't hold the result of an appraisal, so appraised finds are put back first, while their old cells are still free.
        foreach (var cell in carried.Concat(inTrunk).Where(IsAppraised))
            PutBack(ref bag, cell, letter);
        foreach (var find in runner.Locker.Select(static find => new Cell(-1, find)).OrderByDescending(IsAppraised))
            PutBack(ref bag, find, letter);
        foreach (var cell in carried.Where(static cell => !IsAppraised(cell)))
            PutBack(ref bag, cell, letter);
        foreach (var cell in inTrunk.Where(static cell => !IsAppraised(cell)))
            PutBack(ref trunk, cell, letter);
        goods.Now = goods.Now with { Bag = bag, Trunk = trunk };
        return gain;

        // Removes a random part of the heap, if players lose such things when they fail.
        Cell Lose(Cell cell)
        {
            if (cell.Heap is not { } heap || !run.Rules.failedLoseFlags.Exists(flag => Is(heap.Item, flag))
                || run.Rules.failedLoseExcludeFlags.Exists(flag => Is(heap.Item, flag)))
                return cell;
            var lost = Enumerable.Range(0, heap.Count).Count(_ => Universe.Random.Next(100) < run.Match.Game.loseItemRatio);
            if (lost == 0)
                return cell;
            told.LoseItemList.Add(GoodsMessages.Write(new Heap(heap.Item, lost)));
            return cell with { Heap = lost == heap.Count ? null : heap with { Count = heap.Count - lost } };
        }
    }

    /// <summary>
    /// Adds things to the heap of their kind, or puts them into their old cell or a free one. Adds them to the letter if there is no room.
    /// </summary>
    void PutBack(ref Bag bag, Cell cell, Dictionary<uint, uint> letter)
    {
        if (cell.IsEmpty)
            return;
        if (cell.Heap is { } heap && !Ledger.LiesAlone(heap.Item) && bag.FindItem(heap.Item) != null)
            bag = bag.Add(heap, isAlone: false);
        else if (bag.Room > 0)
            bag = bag.With(bag.IsFree(cell.Number) ? cell : cell with { Number = bag.FindFree() });
        else if (cell.Heap is { } lost)
            Add(lost.Item, lost.Count);
        else if (Server.Tables.Weapon.GetValueOrDefault(cell.Weapon!.Kind) is { } weapon)
            Add(weapon.itemId, 1);

        void Add(int item, int count) => letter[(uint)item] = letter.GetValueOrDefault((uint)item) + (uint)count;
    }

    int TreasureIn(LootRun run, IEnumerable<Cell> cells) =>
        cells.Sum(cell => cell.Heap is { } heap && Is(heap.Item, Treasure) ? run.ValueOf(heap) : 0);

    static bool IsAppraised(Cell cell) => cell.Heap is { Traits.Length: > 0 };

    /// <summary>
    /// Returns the experience for a run, which depends on the value of new treasures compared to the goal. Players who stay to the end
    /// always get a little. Those who give up don't, since they could repeat it endlessly.
    /// </summary>
    static ulong ExperienceFor(LootRun run, int value, TreasureSelfState end)
    {
        const int most = 600;
        var least = end.IsWin || end.Reason != PlaySettleReason.None ? 20 : 0;
        var share = Math.Min(Math.Max(value, 0) / (double)Math.Max(run.Rules.goalPriceValue, 1), 2);
        return (ulong)(least + share * most * run.Rules.difficulty / (end.IsWin ? 2 : 4));
    }
}
