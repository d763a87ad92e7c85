using Veyra.Config;
using Veyra.Protocol;
using static Veyra.Config.ConfigConst;

namespace Veyra.Server.World;

/// <summary>
/// Handles the use of all things except vehicles. A command is only executed if the thing's flags offer it and the player stands near. Only
/// one player can use a thing at a time.
/// </summary>
sealed class Things : Feature
{
    /// <summary>Tolerance in metres: clients report their position with a delay.</summary>
    const float Slack = 1;

    /// <summary>Seconds after which a thing is free again, even if its player hasn't finished.</summary>
    const double Longest = 60;

    /// <summary>Number of the ability with which players use things.</summary>
    const int Ability = GameplayFlag.GAS_ABILITY_INTERACT;

    /// <summary>Type of the events that report the result of shaking a tree.</summary>
    const int Gathered = 1;

    /// <summary>Flag of an open thing.</summary>
    const int Opened = GameplayFlag.ENTITY_ITEM_STATE_OPENED;

    /// <summary>This and the next seven constants are commands: rows of the table CommandDisplayInfo.</summary>
    const int Buy = 6010141;
    const int Browse = 6010142;
    const int Take = 6010007;
    const int Shake = 6010023;
    const int Hide = 6010101;
    const int Lift = 6010102;
    const int PullFuse = 6010104;
    const int Appraise = 6010114;

    readonly Dictionary<int, ThingKind> kinds;

    /// <summary>Commands with an effect of their own. All others open or close the thing.</summary>
    readonly Dictionary<int, Action<Citizen, Thing>> commands;

    /// <summary>Things that a player is using.</summary>
    readonly List<Thing> used = [];

    /// <summary>Things that return to their original state after a while.</summary>
    readonly List<Thing> changing = [];

    public Things(GameServer server) : base(server)
    {
        Answer(SceneCmd.StartAbility, Use);
        Answer(SceneCmd.TriggerServerEvent, Hear);
        Answer(SceneCmd.UseSupplyPoint, Supply);
        // Nothing to do for this message: the command Hide, which the client sends before it, has already reserved the place.
        Answer(SceneCmd.StartHideInEntity, static (Citizen _, StartHideReq _) => { });
        Answer(SceneCmd.StopHideInEntity, (Citizen citizen, StopHideReq _) => FreeAll(citizen));
        commands = new()
        {
            [Take] = (citizen, thing) => Finds.PickUp(citizen, thing),
            [PullFuse] = (citizen, thing) => Server.Features.Get<LootRuns>().Interfere(citizen, thing),
            [Hide] = (citizen, thing) => Occupy(citizen, thing, 0),
            [Lift] = (citizen, thing) => Occupy(citizen, thing, 0),
            [Appraise] = static (citizen, thing) => citizen.Affect(GameplayFlag.GAS_EFFECT_ADDGAMEPLAYFLAG_ADDUNLOCKSHOPFLAG, thing.Entity),
            // Handled by the client, which opens a screen.
            [Buy] = static (_, _) => { }, [Browse] = static (_, _) => { }, [LootRunRules.HandIn] = static (_, _) => { },
        };
        kinds = server.Tables.ThingKinds.ToDictionary(static kind => kind.Id);
        foreach (var place in server.Tables.FindThings())
            if (kinds.TryGetValue(place.Kind, out var kind))
                Universe.City.Entities.Add(new Thing(Universe.NewEntity(), kind, new Vector3(place.X, place.Y, place.Z), place.Turn));
    }

    double Now => Universe.Now;

    GroundFinds Finds => Server.Features.Get<GroundFinds>();

    /// <summary>Things that aren't in their original state, because they were opened, damaged or moved.</summary>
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

    /// <summary>Reserves a thing for a player, and frees all others that the player was using.</summary>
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
                throw new RefusedException("Another player is using this thing.", Refusal.InUse);
            if (request.CommandId != doing.endCommand && request.CommandId != doing.cancelCommand)
                throw new RefusedException("The player is already using this thing.");
            var isDone = request.CommandId == doing.endCommand;
            if (isDone && Now - since < thing.Kind.Seconds)
                throw new RefusedException("The player ended the action too early.");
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

    /// <summary>Tells whether a thing offers a command now. Like clients, it uses the first row that fits the thing's flags.</summary>
    bool IsOffered(Thing thing, int command) => Server.Tables.InteractContextMapping.Values
        .FirstOrDefault(row => FlagRules.Fits(thing, static (thing, flag) => thing.Has(flag), row.hostIncludeFlags, row.hostExcludeFlags))
        ?.activeCommandList.Contains(command) == true;

    void Do(Citizen citizen, Thing thing, int command)
    {
        Server.Features.Get<Runs>().Hear(DeedKind.Touched, citizen, thing);
        if (commands.TryGetValue(command, out var act))
            act(citizen, thing);
        // The client sends a request of its own for these commands.
        else if (Server.Tables.CommandDisplayInfo[command].interactType == ConfigEnum.InteractType.Special)
            return;
        else if (thing.Has(GameplayFlag.ENTITY_UNIT_GAMEPLAY_SCENEOBJECT_WOOD1))
            Gather(citizen, thing, Draw(thing.Kind.DropGroup, Universe.Random.Next(2, 4)));
        else if (thing.Kind.DropGroup > 0)
            Open(citizen, thing);
        else
            thing.Set(Opened, !thing.Has(Opened));
    }

    /// <summary>Gives a player the supplies of a supply point. Each player gets them once.</summary>
    void Supply(Citizen citizen, UseSupplyPointReq request)
    {
        var point = Near(citizen, request.SupplyEnityt);
        if (point.Kind.Supplies == 0 || point.State.SupplyInfo?.UsedAccountList.Contains(citizen.Session.Account) == true)
            throw new RefusedException("This thing has no supplies for the player.");
        var items = Draw(point.Kind.Supplies, 2);
        Server.Features.Get<LootRuns>().CheckWeight(citizen, items.Select(static item => new Heap(item)));
        if (!Server.Features.Get<Ledger>().Give(citizen, [.. items.GroupBy(static item => item)
            .Select(static kind => new MailItem { Id = (uint)kind.Key, Num = (uint)kind.Count() })]))
            throw new RefusedException("The player's bag is full.", Refusal.BagFull);
        point.Supply(citizen.Session.Account);
    }

    /// <summary>Repairs a damaged thing after a while.</summary>
    internal void RepairLater(Thing thing) => ChangeIn(thing, thing.Kind.Pause);

    /// <summary>Returns a thing to its original state after this time. A thing that exists only for a while disappears then.</summary>
    internal void ChangeIn(Thing thing, double seconds)
    {
        thing.ChangesAt = Now + seconds;
        if (!thing.IsPassing && !changing.Contains(thing))
            changing.Add(thing);
    }

    /// <summary>Opens a thing, which stays empty for this time.</summary>
    internal void OpenFor(Thing thing, double seconds)
    {
        thing.Set(Opened, true);
        ChangeIn(thing, seconds);
    }

    /// <summary>Opens a thing and lays its content on the ground in front of it.</summary>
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

    /// <summary>Handles the result of shaking a tree, which the client reports: from 1 for the best to 4 for nothing.</summary>
    void Hear(Citizen citizen, TriggerServerEventReq told)
    {
        const int worst = 4;
        if (told.EventType != Gathered || told.IntParamList.Count != 1 || told.IntParamList[0] is < 1 or > worst
            || citizen.Scene.Entities.Find<Thing>(told.ReceiverEntity) is not { Use: var (who, _, command) } tree || who != citizen
            || command != Shake)
            return;
        Free(tree);
        var items = Draw(tree.Kind.DropGroup, worst - told.IntParamList[0] is > 0 and var left ? left + 1 : 0);
        // A player who got nothing may try again.
        Gather(citizen, tree, items);
    }

    /// <summary>
    /// Puts the items into the player's bag, or onto the ground if there is no room. Clients nearby show how they fall from the tree.
    /// </summary>
    void Gather(Citizen citizen, Thing tree, List<int> items)
    {
        if (items.Count > 0)
            OpenFor(tree, tree.Kind.Pause);
        Server.Database.SavedThings.Together(() =>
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

    /// <summary>
    /// Returns a thing that the player can use now. Throws if it is too far away or gone, or if the player has no hand free or can't act.
    /// </summary>
    internal Thing Near(Citizen citizen, ulong entity)
    {
        if (!citizen.CanAct || citizen.Seat != null)
            throw new RefusedException("The player can't use things while seated or dead, or after the end of a match.");
        if (citizen.Scene.Entities.Find<Thing>(entity) is not { } thing)
            throw new RefusedException("The thing no longer exists.", Refusal.Gone);
        return IsNear(citizen, thing, Slack) ? thing : throw new RefusedException("The thing is too far away.", Refusal.TooFar);
    }

    static bool IsNear(Citizen citizen, Thing thing, float slack) => citizen.Scene == thing.Scene
        && Vector3.Distance(citizen.Role.Place, thing.Place) <= thing.Kind.Reach + slack && citizen.Scene.CanReach(citizen, thing.Place);

    /// <summary>Ends the use of a thing.</summary>
    internal void Free(Thing thing)
    {
        Carrying.PutDown(thing);
        thing.Free();
        used.Remove(thing);
    }

    /// <summary>Returns the thing with this flag that the player is using, or null.</summary>
    internal Thing? Find(Citizen citizen, int flag) => used.Find(thing => thing.Use?.Who == citizen && thing.Has(flag));

    void FreeAll(Citizen citizen)
    {
        foreach (var thing in used.FindAll(thing => thing.Use?.Who == citizen))
            Free(thing);
    }

    /// <summary>Finds a thing of this kind at a place, or null.</summary>
    internal Thing? Find(Scene scene, string kind, Vector3 place) =>
        scene.Entities.Near<Thing>(place, 0.6f).FirstOrDefault(thing => thing.Kind.Name == kind);

    internal List<Thing> AllOf(Scene scene, string kind) => [.. scene.Entities.All<Thing>().Where(thing => thing.Kind.Name == kind)];

    /// <summary>Puts up a thing by the name of its kind. If it can be taken, <paramref name="item"/> names the item.</summary>
    internal Thing Put(Scene scene, string kind, Vector3 place, float turn, string item = "")
    {
        var number = item == "" ? 0 : Server.Tables.Item.Values.FirstOrDefault(row => row.guid == item)?.id
            ?? throw new RefusedException($"There is no item {item}.");
        var thing = new Thing(Universe.NewEntity(), KindOf(kind), place, turn, number);
        scene.Entities.Add(thing);
        return thing;
    }

    internal ThingKind KindOf(string name) => kinds.Values.FirstOrDefault(one => one.Name == name)
        ?? throw new RefusedException($"There is no kind of thing named {name}.");

    /// <summary>Returns a thing to its original state: closes and fills it, repairs it, or moves it back.</summary>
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
