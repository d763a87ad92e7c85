using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// What players take into loot runs, do there, and bring home. Each run is settled once for each of them, as soon as his own end has come.
sealed class LootRuns : Feature
{
    /// Metres to a locker or a switch.
    const float Reach = 3.5f;

    /// What is worth handing in.
    const int Treasure = ConfigConst.GameplayFlag.ENTITY_ITEM_TREASURE;

    const int Rounds = ConfigConst.GameplayFlag.ENTITY_ITEM_EQUIP_WEAPON_AMMO;

    /// What they own, as it was before the run. It is theirs again when nothing comes of it.
    readonly Shelf<UserDataProto> before;

    public LootRuns(GameServer server) : base(server)
    {
        before = new(server.Database, "before-runs");
        Answer(SceneCmd.SubmitTreasure, (citizen, request) => HandIn(citizen, citizen.Belongings.BackpackInfo, request.CellIndex, request.Count));
        Answer(SceneCmd.SubmitTreasureFromVehicle, (citizen, request) =>
            HandIn(citizen, HasCar(citizen) ? citizen.Belongings.TrunkBackpackInfo?.Backpack : null, request.CellIndex, request.Count));
        Answer(SceneCmd.GetTreasureRewardValue, ListLoot);
        Answer(SceneCmd.TreasureEvacuate, (Citizen citizen, TreasureEvacuateReq _) => FlyOut(citizen));
        Answer(SceneCmd.TreasureSwitchFloor, Ride);
        Answer(SceneCmd.UseTreasureProp, (citizen, request) => Interfere(citizen, citizen.Scene.Entities.Find<Thing>(request.Entity)));
    }

    Belongings Belongings => Server.Features.Get<Belongings>();

    internal override Scene? Make(SceneKey key) => Server.Features.Get<Matchmaking>().Find(key.Owner) is { } match
        && match.Game.targetSceneId == key.Number && match.Game.playeType == ConfigEnum.PlayType.TreasureHunt
        && match.Game.playId is [var play, ..] && Server.Tables.TreasureHuntPlay.ContainsKey(play)
        ? new LootRun(Universe, key, match, Server.Tables, Server.Features.Get<Neighbours>()) : null;

    /// His weapons with their rounds, what he eats, as long as he can carry it, and the car that he drives.
    internal TreasureReadyInfo Suggest(Citizen citizen)
    {
        var luggage = new TreasureReadyInfo { VehicleId = Server.Features.Get<Garages>().LastCarOf(citizen) };
        foreach (var cell in citizen.Belongings.BackpackInfo!.BackCellList)
            if (cell.ItemInfo is { } item && (item.Weapon != null || Is(item.Item?.PropId ?? 0, Rounds)
                || Server.Tables.ItemBase.GetValueOrDefault(item.Item?.PropId ?? 0)?.useEffect > 0))
                luggage.GetItemCellList.Add(cell.CellIndex);
        return Check(citizen, luggage);
    }

    /// Without what he doesn't have, has named twice, or can't carry.
    internal TreasureReadyInfo Check(Citizen citizen, TreasureReadyInfo wanted)
    {
        var luggage = new TreasureReadyInfo { VehicleId = Server.Features.Get<Garages>().CanBring(citizen, wanted.VehicleId) ? wanted.VehicleId : 0 };
        var weight = 0d;
        foreach (var index in wanted.GetItemCellList.Distinct())
            if (citizen.Belongings.BackpackInfo!.BackCellList.Find(cell => cell.CellIndex == index) is { ItemInfo: { } item }
                && !LootRunRules.IsTooHeavy(weight + WeightOf(item), MostWeight))
            {
                weight += WeightOf(item);
                luggage.GetItemCellList.Add(index);
            }
        return luggage;
    }

    /// In a run he has only what he has packed. Whoever comes out of one that nobody knows any more has what he had before it.
    internal override void Enter(Citizen citizen)
    {
        var kept = before.Find(citizen.Role.Id);
        lock (Universe.Door)
        {
            if (citizen.Scene is LootRun run && run.Of(citizen) is { Result: PlaySettleResult.None } runner)
            {
                if (runner.Before == null)
                    Pack(citizen, run, runner);
            }
            else if (kept?.BackpackInfo != null && Server.Features.Get<Matchmaking>().Of(citizen.Role.AccountId) == null)
                Server.Database.Things.Together(() =>
                {
                    (citizen.Belongings.BackpackInfo, citizen.Belongings.WalletInfo) = (kept.BackpackInfo, kept.WalletInfo);
                    citizen.Belongings.TrunkBackpackInfo = kept.TrunkBackpackInfo ?? citizen.Belongings.TrunkBackpackInfo;
                    before.Put(citizen.Role.Id, new UserDataProto());
                    Belongings.Save(citizen);
                    return true;
                });
        }
    }

    void Pack(Citizen citizen, LootRun run, Runner runner) => Server.Database.Things.Together(() =>
    {
        var own = citizen.Belongings;
        own.BackpackInfo!.IsFull = true;
        runner.Before = new UserDataProto { BackpackInfo = own.BackpackInfo, WalletInfo = own.WalletInfo, TrunkBackpackInfo = own.TrunkBackpackInfo };
        Belongings.Refund(runner.Before, Server.Features.Get<Matchmaking>().CostOf(run.Match.Game));
        before.Put(citizen.Role.Id, runner.Before);
        var luggage = run.Match.Luggage.GetValueOrDefault(citizen.Role.AccountId) ?? new();
        // His trunk is empty at the beginning, and what was in it lies at home.
        own.TrunkBackpackInfo = null;
        var garages = Server.Features.Get<Garages>();
        if (garages.CanBring(citizen, luggage.VehicleId) && run.BayOf(runner) is var (place, turn))
            garages.BringTrunk(citizen, luggage.VehicleId, run, place, turn);
        foreach (var cell in own.BackpackInfo.BackCellList)
            if (!luggage.GetItemCellList.Contains(cell.CellIndex))
                cell.ItemInfo = null;
        Belongings.Describe(citizen);
        Belongings.Save(citizen);
        return true;
    });

    /// Whoever goes elsewhere before his end has given up.
    internal override void Leave(Citizen citizen)
    {
        if (citizen.Next is { } next && next != citizen.Scene && In(citizen) is var (run, runner))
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
                // He was away when it ended.
                runner.Reader = citizen;
                citizen.Session.Push(SceneCmd.UpdateUserData, new UserDataProto { PlayData = new PlayerPlayData { TreasureInfo = end } });
            }
            var carried = citizen.Belongings.BackpackInfo!.BackCellList
                .Concat(citizen.Belongings.TrunkBackpackInfo?.Backpack?.BackCellList ?? []).Sum(cell => cell.ItemInfo?.Item is { } item && Is(item.PropId, Treasure) ? run.ValueOf(cell.ItemInfo) : 0);
            if (carried != runner.Carried)
            {
                runner.Carried = carried;
                run.Changed();
            }
            RunGuide.Lead(run, runner, citizen, carried);
        }
    }

    internal override void Forget(Scene scene)
    {
        if (scene is LootRun run)
            Server.Features.Get<Matchmaking>().End(run.Match);
    }

    /// Also for who is away and doesn't want to go on with it.
    internal void GiveUp(ulong account)
    {
        if (Server.Features.Get<Matchmaking>().Of(account) is { HasBegun: true } match
            && Universe.Find(new SceneKey(match.Game.targetSceneId, match.Number)) is LootRun run
            && run.Runners.Find(runner => runner.Account == account) is { Result: PlaySettleResult.None } runner)
            Settle(run, runner, isWin: false, PlaySettleReason.None);
    }

    /// How much he can still carry there; elsewhere it doesn't matter.
    internal void CheckWeight(Citizen citizen, int item, int count = 1)
    {
        if (citizen.Scene is not LootRun)
            return;
        var carried = citizen.Belongings.BackpackInfo!.BackCellList.Sum(cell => WeightOf(cell.ItemInfo));
        if (LootRunRules.IsTooHeavy(carried + count * WeightOf(item), MostWeight))
            throw new RefusedException("He can't carry more.", Refusal.TooHeavy);
    }

    internal void Interfere(Citizen citizen, Thing? box)
    {
        if (In(citizen) is not var (run, _) || box == null || Vector3.Distance(citizen.Role.Place, box.Place) > Reach)
            throw new RefusedException("There is no switch.", Refusal.TooFar);
        if (box.Has(ConfigConst.GameplayFlag.ENTITY_ITEM_STATE_OPENED))
            throw new RefusedException("It has been pulled.");
        box.Set(ConfigConst.GameplayFlag.ENTITY_ITEM_STATE_OPENED, true);
        run.Calm();
    }

    double MostWeight => LootRunRules.MostWeight(Server.Tables.Setting, Server.Tables.BackpackInit) ?? double.MaxValue;

    double WeightOf(ItemProto? item) => item?.Item == null ? 0 : item.Item.Quantity * WeightOf(item.Item.PropId);

    double WeightOf(int item) =>
        Server.Tables.ItemBaseAttribute.GetValueOrDefault(item)?.GetValueOrDefault(ConfigConst.GameplayFlag.GAS_ATTRIBUTE_ITEM_BASE_WEIGHT) ?? 0;

    static (LootRun Run, Runner Runner)? In(Citizen citizen) =>
        citizen.Scene is LootRun run && run.Of(citizen) is { Result: PlaySettleResult.None } runner ? (run, runner) : null;

    /// On his floor. Its trunk is as good as his bag there.
    bool HasCar(Citizen citizen) => Server.Features.Get<Garages>().IsAtOwn(citizen, LootRunRules.FloorSize);

    void HandIn(Citizen citizen, BackpackProto? from, int index, int count)
    {
        if (In(citizen) is not var (run, runner)
            || !run.Entities.Near<Thing>(citizen.Role.Place, Reach).Any(static thing => thing.Kind.Name == "Locker"))
            throw new RefusedException("There is no locker.", Refusal.TooFar);
        var cell = from?.BackCellList.Find(cell => cell.CellIndex == index);
        var held = cell?.ItemInfo?.Item;
        if (held == null || count < 1 || held.Quantity < count || !Is(held.PropId, Treasure))
            throw new RefusedException("He doesn't have that.", Refusal.TooFewThings);
        if (runner.Locker.Count >= run.Rules.lootMaxNum)
            throw new RefusedException("The locker is full.", Refusal.LockerFull);
        runner.Locker.Add(new ItemProto { Item = Belongings.PartOf(held, count) });
        var news = new UserDataProto();
        if (from == citizen.Belongings.BackpackInfo)
            Belongings.TakeFrom(citizen, index, count, news);
        else
        {
            if ((held.Quantity -= count) == 0)
                cell!.ItemInfo = null;
            news.TrunkBackpackInfo = Trunks.Tell(from!, cell!);
        }
        Belongings.Save(citizen);
        citizen.Session.Push(SceneCmd.UpdateUserData, news);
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
                    own.ItemList.Add(item);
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
            place = Enumerable.Range(0, 6).Select(i => place + new Vector3((i % 3 - 1) * Scene.Apart, 0, -(i / 3) * Scene.Apart)).FirstOrDefault(run.IsFree, place);
            citizen.Session.Push(SceneCmd.TeleportToPointNtf, run.Teleport(citizen, place, Server.Tables.TreasureFloor[request.FloorId].transferRotation));
        }
        catch (RefusedException refusal)
        {
            // He waits behind a black screen for either answer.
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

    /// All that he has now lies in his own bag, or comes as a letter.
    void Settle(LootRun run, Runner runner, bool isWin, PlaySettleReason why)
    {
        runner.Result = isWin ? PlaySettleResult.Success : PlaySettleResult.Fail;
        run.Changed();
        run.RemoveBody(runner);
        var told = new TreasureSelfState { IsWin = isWin, Reason = why };
        var wasHis = 0;
        var citizen = Server.Online.GetValueOrDefault(runner.Account)?.Citizen is { } here && here.Role.Id == runner.Role ? here : null;
        Server.Database.Things.Together(() =>
        {
            // Null for who has never come.
            if (runner.Before?.BackpackInfo is not { } home || (citizen?.Belongings ?? Belongings.Find(runner.Role)) is not { } own)
                return false;
            var packed = run.Match.Luggage.GetValueOrDefault(runner.Account) ?? new();
            var carried = own.BackpackInfo!.BackCellList.Where(static cell => cell.ItemInfo != null).ToList();
            var inTrunk = own.TrunkBackpackInfo?.Backpack?.BackCellList.Where(static cell => cell.ItemInfo != null).ToList() ?? [];
            if (!isWin)
                foreach (var cell in carried.Concat(inTrunk).ToArray())
                    if (Lose(run, cell) is { } lost)
                        told.LoseItemList.Add(lost);
            foreach (var item in runner.Locker)
                told.RewardList.Add(item);
            foreach (var cell in carried.Concat(inTrunk))
                if (cell.ItemInfo?.Item is { } item && Is(item.PropId, Treasure))
                    told.RewardList.Add(new ItemProto { Item = item });
            // What he had left at home, then what he comes with, then the locker.
            foreach (var cell in home.BackCellList)
                if (cell.ItemInfo != null && packed.GetItemCellList.Contains(cell.CellIndex))
                {
                    if (Is(cell.ItemInfo.Item?.PropId ?? 0, Treasure))
                        wasHis += run.ValueOf(cell.ItemInfo);
                    cell.ItemInfo = null;
                }
            var bag = new BackpackProto { MaxSize = home.MaxSize, IsFull = true };
            foreach (var cell in home.BackCellList)
                if (cell.ItemInfo != null)
                    bag.BackCellList.Add(cell);
            var letter = new PBList<MailItem>();
            // A letter can't say what an appraisal has shown. Those finds come first, and have the room from which they were packed.
            foreach (var cell in carried.Concat(inTrunk))
                if (IsAppraised(cell.ItemInfo))
                    Belongings.PutBack(bag, cell.ItemInfo!, cell.CellIndex, letter);
            foreach (var item in runner.Locker.OrderByDescending(IsAppraised))
                Belongings.PutBack(bag, item, -1, letter);
            foreach (var cell in carried)
                if (cell.ItemInfo != null && !IsAppraised(cell.ItemInfo))
                    Belongings.PutBack(bag, cell.ItemInfo, cell.CellIndex, letter);
            foreach (var cell in inTrunk)
                if (cell.ItemInfo != null && !IsAppraised(cell.ItemInfo))
                    Belongings.PutBack(runner.Before.TrunkBackpackInfo!.Backpack!, cell.ItemInfo, cell.CellIndex, letter);
            own.BackpackInfo = bag;
            own.TrunkBackpackInfo = runner.Before.TrunkBackpackInfo;
            before.Put(runner.Role, new UserDataProto());
            Belongings.Save(runner.Role, own);
            if (letter.Count > 0)
                SendLater(runner.Role, letter);
            return true;
        });
        told.AddExp = ExperienceFor(run, told.RewardList.Sum(run.ValueOf) - wasHis, told);
        var grown = Server.Features.Get<Levels>().Add(runner.Role, (int)told.AddExp, citizen?.Belongings ?? Belongings.Find(runner.Role) ?? new());
        (runner.End, runner.Reader) = (told, citizen);
        if (citizen == null)
            return;
        citizen.Tell(update => update.StatisticsInfo = grown);
        Belongings.Describe(citizen);
        Server.Features.Get<Weapons>().Rearm(citizen);
        citizen.Session.Push(SceneCmd.UpdateUserData, new UserDataProto
        {
            BackpackInfo = citizen.Belongings.BackpackInfo, CommonWheel = citizen.Belongings.CommonWheel,
            WalletInfo = citizen.Belongings.WalletInfo, TrunkBackpackInfo = citizen.Belongings.TrunkBackpackInfo,
            PlayData = new PlayerPlayData { TreasureInfo = told },
        });
    }

    /// Letters have a door of their own, which nobody opens while he holds that of the universe.
    void SendLater(ulong role, PBList<MailItem> things)
    {
        var gift = new Dictionary<uint, uint>();
        foreach (var thing in things)
            gift[thing.Id] = gift.GetValueOrDefault(thing.Id) + thing.Num;
        Task.Run(() => Server.Features.Get<Letters>().Send(role,
            new OwnersLetter { Title = "#Letter_Loot", Text = "#Letter_Loot_Text", Gift = gift, Days = 365 })).Forget();
    }

    /// A share of the heap, drawn piece by piece. Null when he keeps all of it.
    ItemProto? Lose(LootRun run, BackpackCellProto cell)
    {
        if (cell.ItemInfo?.Item is not { } item || !run.Rules.failedLoseFlags.Exists(flag => Is(item.PropId, flag))
            || run.Rules.failedLoseExcludeFlags.Exists(flag => Is(item.PropId, flag)))
            return null;
        var lost = Enumerable.Range(0, item.Quantity).Count(_ => Universe.Random.Next(100) < run.Match.Game.loseItemRatio);
        if (lost == 0)
            return null;
        var told = new ItemProto { Item = new NormalItemProto { PropId = item.PropId, Quantity = lost } };
        // An empty cell forgets what it held.
        if ((item.Quantity -= lost) == 0)
            cell.ItemInfo = null;
        return told;
    }

    static bool IsAppraised(ItemProto? item) => item?.Item?.Attributes.Count > 0;

    /// <summary>
    /// Returns the experience for things of this value that he brings home and hadn't before, against what one is sent for. Whoever stays
    /// to his end always gets a little. Whoever gives up doesn't: he could do so again and again.
    /// </summary>
    static ulong ExperienceFor(LootRun run, int value, TreasureSelfState end)
    {
        const int most = 600;
        var least = end.IsWin || end.Reason != PlaySettleReason.None ? 20 : 0;
        return (ulong)(least + Math.Min(Math.Max(value, 0) / (double)Math.Max(run.Rules.goalPriceValue, 1), 2) * most * run.Rules.difficulty / (end.IsWin ? 2 : 4));
    }
}
