using Veyra.Config;
using Veyra.Protocol;
using static Veyra.Config.ConfigConst;

namespace Veyra.Server.World;

/// <summary>
/// All that players use beside vehicles: who uses what, and what comes of it. A command is only done when the thing's flags offer it, for
/// somebody who stands there; of two who want the same, one gets it.
/// </summary>
sealed class Things : Feature
{
    /// Metres by which places may differ that are told late.
    const float Slack = 1;

    /// Seconds after which a thing is free again, whatever its player does.
    const double Longest = 60;

    /// The ability by which players use things.
    const int Ability = GameplayFlag.GAS_ABILITY_INTERACT;

    /// <summary>The event between a tree's script and the server.</summary>
    const int Gathered = 1;

    const int Opened = GameplayFlag.ENTITY_ITEM_STATE_OPENED;

    /// Rows of the table CommandDisplayInfo.
    const int Buy = 6010141, Browse = 6010142, Take = 6010007, Shake = 6010023, Hide = 6010101, Lift = 6010102,
        PullFuse = 6010104, Appraise = 6010114;

    readonly Dictionary<int, ThingKind> kinds;

    /// <summary>What each command does. All others open the thing, or close it.</summary>
    readonly Dictionary<int, Action<Citizen, Thing>> commands;

    /// Those that somebody uses, and those that change by themselves.
    readonly List<Thing> used = [], changing = [];

    public Things(GameServer server) : base(server)
    {
        Answer(SceneCmd.StartAbility, Use);
        Answer(SceneCmd.TriggerServerEvent, Hear);
        Answer(SceneCmd.UseSupplyPoint, Supply);
        // Whose place it is, the command before has decided.
        Answer(SceneCmd.StartHideInEntity, static (Citizen _, StartHideReq _) => { });
        Answer(SceneCmd.StopHideInEntity, (Citizen citizen, StopHideReq _) => FreeAll(citizen));
        commands = new()
        {
            [Take] = (citizen, thing) => Finds.PickUp(citizen, thing),
            [PullFuse] = (citizen, thing) => Server.Features.Get<LootRuns>().Interfere(citizen, thing),
            [Hide] = (citizen, thing) => Occupy(citizen, thing, 0),
            [Lift] = (citizen, thing) => Occupy(citizen, thing, 0),
            [Appraise] = static (citizen, thing) => citizen.Affect(GameplayFlag.GAS_EFFECT_ADDGAMEPLAYFLAG_ADDUNLOCKSHOPFLAG, thing.Entity),
            // His own game opens a screen.
            [Buy] = static (_, _) => { }, [Browse] = static (_, _) => { }, [LootRunRules.HandIn] = static (_, _) => { },
        };
        kinds = server.Tables.ThingKinds.ToDictionary(static kind => kind.Id);
        foreach (var place in server.Tables.FindThings())
            if (kinds.TryGetValue(place.Kind, out var kind))
                Universe.City.Entities.Add(new Thing(Universe.NewEntity(), kind, new Vector3(place.X, place.Y, place.Z), place.Turn));
    }

    double Now => Universe.Now;

    GroundFinds Finds => Server.Features.Get<GroundFinds>();

    /// <summary>Whatever isn't as it stood there in the beginning: opened, damaged, or moved.</summary>
    internal IEnumerable<Thing> Changed => changing;

    internal override void Enter(Citizen citizen)
    {
        citizen.Vitals.Info.AbilityList.Add(new GASAbilityInfo { AbilityId = Ability, InteractAbilityInfo = new() });
        citizen.State.GasInfo = citizen.Vitals.Info;
    }

    internal override void Leave(Citizen citizen) => FreeAll(citizen);

    internal override void Tick()
    {
        for (var i = used.Count - 1; i >= 0; i--)
            if (used[i] is var thing && !Carrying.Follow(thing) && (thing.Use is not var (who, since, command) || thing.IsGone
                || who.Vitals.IsDead || !IsNear(who, thing, thing.Has(Carrying.Box) ? Carrying.Throw : Slack)
                || command != 0 && Now - since > Longest))
                Free(thing);
        for (var i = changing.Count - 1; i >= 0; i--)
            if (Now > changing[i].ChangesAt || changing[i].IsGone)
            {
                var thing = changing[i];
                changing.RemoveAt(i);
                Change(thing);
            }
    }

    /// He is busy with nothing else then.
    internal void Occupy(Citizen citizen, Thing thing, int command)
    {
        FreeAll(citizen);
        thing.Begin(citizen, Now, command);
        used.Add(thing);
    }

    void Use(Citizen citizen, StartAbilityReq request)
    {
        var thing = Near(citizen, request.Target?.Entity ?? 0);
        if (thing.Use is var (who, since, begun))
        {
            if (who != citizen || !Server.Tables.CommandDisplayInfo.TryGetValue(begun, out var doing))
                throw new RefusedException("Somebody else uses it.", Refusal.InUse);
            if (request.CommandId != doing.endCommand && request.CommandId != doing.cancelCommand)
                throw new RefusedException("He is busy with it already.");
            var isDone = request.CommandId == doing.endCommand;
            if (isDone && Now - since < thing.Kind.Seconds)
                throw new RefusedException("Nobody is so fast.");
            Free(thing);
            if (isDone)
                Do(citizen, thing, begun);
            return;
        }
        if (!IsOffered(thing, request.CommandId) || !Server.Tables.CommandDisplayInfo.TryGetValue(request.CommandId, out var command))
            throw new RefusedException($"{thing.Kind.Name} doesn't offer command {request.CommandId} now.");
        if (command.endCommand == 0 && request.CommandId != Shake)
        {
            Do(citizen, thing, request.CommandId);
            return;
        }
        Occupy(citizen, thing, request.CommandId);
    }

    /// As the clients choose it: by the first row that fits the thing's flags.
    bool IsOffered(Thing thing, int command) => Server.Tables.InteractContextMapping.Values
        .FirstOrDefault(row => FlagRules.Fits(thing, static (thing, flag) => thing.Has(flag), row.hostIncludeFlags, row.hostExcludeFlags))
        ?.activeCommandList.Contains(command) == true;

    void Do(Citizen citizen, Thing thing, int command)
    {
        Server.Features.Get<Runs>().Hear(DeedKind.Touched, citizen, thing);
        if (commands.TryGetValue(command, out var act))
            act(citizen, thing);
        // What begins on his side asks for whatever it needs by itself.
        else if (Server.Tables.CommandDisplayInfo[command].interactType == ConfigEnum.InteractType.Special)
            return;
        else if (thing.Has(GameplayFlag.ENTITY_UNIT_GAMEPLAY_SCENEOBJECT_WOOD1))
            Gather(citizen, thing, Draw(thing.Kind.DropGroup, Universe.Random.Next(2, 4)));
        else if (thing.Kind.DropGroup > 0)
            Open(citizen, thing);
        else
            thing.Set(Opened, !thing.Has(Opened));
    }

    /// <summary>Each player gets something here once.</summary>
    void Supply(Citizen citizen, UseSupplyPointReq request)
    {
        var point = Near(citizen, request.SupplyEnityt);
        if (point.Kind.Supplies == 0 || point.State.SupplyInfo?.UsedAccountList.Contains(citizen.Session.Account) == true)
            throw new RefusedException("There is nothing for him.");
        var items = Draw(point.Kind.Supplies, 2);
        foreach (var item in items)
            Server.Features.Get<LootRuns>().CheckWeight(citizen, item);
        if (!Server.Features.Get<Ledger>().Give(citizen, [.. items.GroupBy(static item => item)
            .Select(static kind => new MailItem { Id = (uint)kind.Key, Num = (uint)kind.Count() })]))
            throw new RefusedException("His bag is full.", Refusal.BagFull);
        point.Supply(citizen.Session.Account);
    }

    /// <summary>Somebody has damaged it. After a while it is as new.</summary>
    internal void RepairLater(Thing thing) => ChangeIn(thing, thing.Kind.Pause);

    /// <summary>After so many seconds it is again as it stood there in the beginning. What lies there only for a while goes then.</summary>
    internal void ChangeIn(Thing thing, double seconds)
    {
        thing.ChangesAt = Now + seconds;
        if (!thing.IsPassing && !changing.Contains(thing))
            changing.Add(thing);
    }

    /// <summary>For so many seconds nobody can take anything from it.</summary>
    internal void OpenFor(Thing thing, double seconds)
    {
        thing.Set(Opened, true);
        ChangeIn(thing, seconds);
    }

    /// What was in it lies around its front.
    internal void Open(Citizen citizen, Thing thing)
    {
        OpenFor(thing, thing.Kind.Pause);
        Finds.Spill(citizen, thing, Draw(thing.Kind.DropGroup, Universe.Random.Next(2, 4)));
        Finds.Save(0);
        thing.Scene!.Opened(citizen, thing);
    }

    internal List<int> Draw(int group, int count)
    {
        var rows = Server.Tables.DropBox.Values.Where(row => row.dropGroup == group).ToArray();
        var items = new List<int>();
        for (; count > 0 && rows.Length > 0; count--)
        {
            var chance = Universe.Random.NextSingle() * rows.Sum(static row => row.weight);
            var row = Array.Find(rows, row => (chance -= row.weight) <= 0) ?? rows[^1];
            items.AddRange(Enumerable.Repeat(row.itemId, Universe.Random.Next(row.minNum, row.maxNum + 1)));
        }
        return items;
    }

    /// What scripts of things tell: how well he has gathered. From 1, the best, to 4 for nothing.
    void Hear(Citizen citizen, TriggerServerEventReq told)
    {
        const int worst = 4;
        if (told.EventType != Gathered || told.IntParamList.Count != 1 || told.IntParamList[0] is < 1 or > worst
            || citizen.Scene.Entities.Find<Thing>(told.ReceiverEntity) is not { Use: var (who, _, command) } tree || who != citizen
            || command != Shake)
            return;
        Free(tree);
        var items = Draw(tree.Kind.DropGroup, worst - told.IntParamList[0] is > 0 and var left ? left + 1 : 0);
        // Who missed may try again.
        Gather(citizen, tree, items);
    }

    /// <summary>Puts the items into his bag, and everybody near sees them fly there. What finds no room lies before him.</summary>
    void Gather(Citizen citizen, Thing tree, List<int> items)
    {
        if (items.Count > 0)
            OpenFor(tree, tree.Kind.Pause);
        Server.Database.Things.Together(() =>
        {
            var gift = new PBList<MailItem>();
            foreach (var kind in items.GroupBy(static item => item))
                gift.Add(new MailItem { Id = (uint)kind.Key, Num = (uint)kind.Count() });
            if (items.Count > 0 && !Server.Features.Get<Ledger>().Give(citizen, gift))
            {
                for (var i = 0; i < items.Count; i++)
                    Finds.Lay(tree.Scene!, items[i], citizen.Role.Place + new Vector3(0.3f * (i - 1), 0, 0.3f), 70 * i, 0);
                items.Clear();
            }
            Finds.Save(0);
            return true;
        });
        var news = new TriggerClientEventNtf { EventType = Gathered, ReceiverEntity = tree.Entity, IntParamList = { items.Count } };
        if (items.Count > 0)
            news.IntParamList.Add(items[0]);
        news.Uint64ParamList.Add(citizen.Entity);
        foreach (var other in citizen.Scene.People)
            if (other.SeenEntities.Contains(tree))
                other.Session.Push(SceneCmd.TriggerClientEventNtf, news);
    }

    /// Or he is refused.
    internal Thing Near(Citizen citizen, ulong entity)
    {
        if (citizen.Vitals.IsDead || citizen.Seat != null)
            throw new RefusedException("He has no hand free.");
        if (citizen.Scene.Entities.Find<Thing>(entity) is not { } thing)
            throw new RefusedException("It is gone.", Refusal.Gone);
        return IsNear(citizen, thing, Slack) ? thing : throw new RefusedException("It is too far away.", Refusal.TooFar);
    }

    static bool IsNear(Citizen citizen, Thing thing, float slack) => citizen.Scene == thing.Scene
        && Vector3.Distance(citizen.Role.Place, thing.Place) <= thing.Kind.Reach + slack;

    /// <summary>Nobody uses it any more.</summary>
    internal void Free(Thing thing)
    {
        Carrying.PutDown(thing);
        thing.Free();
        used.Remove(thing);
    }

    /// <summary>Returns what he uses and has this flag; null if he uses no such thing.</summary>
    internal Thing? Find(Citizen citizen, int flag) => used.Find(thing => thing.Use?.Who == citizen && thing.Has(flag));

    void FreeAll(Citizen citizen)
    {
        foreach (var thing in used.FindAll(thing => thing.Use?.Who == citizen))
            Free(thing);
    }

    /// One that stands there already.
    internal Thing? Find(Scene scene, string kind, Vector3 place) =>
        scene.Entities.Near<Thing>(place, 0.6f).FirstOrDefault(thing => thing.Kind.Name == kind);

    internal List<Thing> AllOf(Scene scene, string kind) => [.. scene.Entities.All<Thing>().Where(thing => thing.Kind.Name == kind)];

    /// By the name of its kind; what can be taken is an item, by its own.
    internal Thing Put(Scene scene, string kind, Vector3 place, float turn, string item = "")
    {
        var number = item == "" ? 0 : Server.Tables.Item.Values.FirstOrDefault(row => row.guid == item)?.id
            ?? throw new RefusedException($"There is no item {item}.");
        var thing = new Thing(Universe.NewEntity(), KindOf(kind), place, turn, number);
        scene.Entities.Add(thing);
        return thing;
    }

    internal ThingKind KindOf(string name) => kinds.Values.FirstOrDefault(one => one.Name == name)
        ?? throw new RefusedException($"There is no thing {name}.");

    /// <summary>What was open is closed and full, a tree bears again, and a box is back where it belongs.</summary>
    void Change(Thing thing)
    {
        if (thing.IsGone)
            return;
        if (thing.Vitals is { IsWhole: false } damaged)
            damaged.Heal();
        else if (thing.Has(Carrying.Box) && thing.Use == null)
            thing.Move(thing.Home, default);
        else
            thing.Set(Opened, false);
        Finds.Save(0);
    }
}
