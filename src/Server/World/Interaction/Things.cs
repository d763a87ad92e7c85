using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server.Accounts;
using static Veyra.Config.ConfigConst;

namespace Veyra.Server.World;

/// All that players use beside vehicles: seats, crates, doors, lights, trees, and what lies on the ground. A command is only done when the
/// thing's flags offer it, for somebody who stands there; of two who want the same, one gets it.
sealed class Things : Feature
{
    /// Metres by which places may differ that are told late.
    const float Slack = 1;

    /// Metres from one seat to the next.
    const float BesideSeat = 1.1f;

    /// Seconds after which a thing is free again, whatever its player does.
    const double Longest = 60;

    /// Seconds for which only who has opened a crate may take what was in it.
    const double Protected = 10;

    /// Seconds for which something lies there, and how many each player may drop: the oldest go.
    const double Lasting = 600;
    internal const int MostDropped = 20;

    /// The ability by which players use things.
    const int Ability = GameplayFlag.GAS_ABILITY_INTERACT;

    /// Of what can be lifted.
    const int Box = GameplayFlag.ENTITY_UNIT_GAMEPLAY_SCENEOBJECT_CONTAINER2;

    /// <summary>The event between a tree's script and the server.</summary>
    const int Gathered = 1;

    const int Opened = GameplayFlag.ENTITY_ITEM_STATE_OPENED, Busy = GameplayFlag.ENTITY_FEATURE_TEST_INTERACTING;

    /// Rows of the table CommandDisplayInfo.
    const int Buy = 6010141, Browse = 6010142, Take = 6010007, Shake = 6010023, Hide = 6010101, Lift = 6010102, HandIn = 6010103,
        PullFuse = 6010104, Appraise = 6010114;

    /// Metres that something flies at most, and seconds until it is back where it belongs.
    const float Throw = 25;
    const double Return = 300;

    readonly Dictionary<int, ThingKind> kinds;
    readonly ThingKind? find;

    /// Those that somebody uses, and those that change by themselves.
    readonly List<Thing> used = [], changing = [];

    /// <summary>What only its finder may take.</summary>
    readonly List<Thing> kept = [];

    /// What has been launched and hasn't come down, by its effect. The first numbers belong to what each thing does by itself.
    readonly Dictionary<ulong, (Thing Thing, Citizen By)> flying = [];
    ulong lastEffect = 100;

    readonly Shelf<FrameDataUpdate> shelf;

    public Things(GameServer server) : base(server)
    {
        shelf = new(server.Database, "things");
        Answer(SceneCmd.StartAbility, Use);
        Answer(SceneCmd.OccupyFurnitureInteractPoint, Sit);
        Answer(SceneCmd.ReleaseFurnitureInteractPoint, GetUp);
        Answer(SceneCmd.StartInteract, MoveOnSeat);
        Answer(SceneCmd.StopInteract, LeaveSeat);
        Answer(SceneCmd.TriggerServerEvent, Hear);
        Answer(SceneCmd.UseSupplyPoint, Supply);
        // Whose place it is, the command before has decided.
        Answer(SceneCmd.StartHideInEntity, static (Citizen _, StartHideReq _) => { });
        Answer(SceneCmd.StopHideInEntity, (Citizen citizen, StopHideReq _) => FreeAll(citizen));
        Answer(SceneCmd.HoldUpSceneObject, (citizen, request) => Own(citizen, request.EntityId).SetHolder(citizen.Entity));
        Answer(SceneCmd.ThrowHoldUpObject, (citizen, request) => Own(citizen, request.ObjectEntity).SetHolder(0));
        Answer(SceneCmd.SyncEntityTransform, Fly);
        Answer(SceneCmd.EndUpThrowHoldUpObject, (citizen, request) => Free(Own(citizen, request.ObjectEntity)));
        Answer(SceneCmd.ExecuteEffect, Land);
        kinds = server.Tables.ThingKinds.ToDictionary(static kind => kind.Id);
        find = server.Tables.ThingKinds.FirstOrDefault(static kind => kind.Name == "Find");
        foreach (var place in server.Tables.FindThings())
            if (kinds.TryGetValue(place.Kind, out var kind))
                Universe.City.Entities.Add(new Thing(Universe.NewEntity(), kind, new Vector3(place.X, place.Y, place.Z), place.Turn));
        Restore();
    }

    double Now => Universe.Now;

    internal override void Enter(Citizen citizen)
    {
        citizen.Vitals.Info.AbilityList.Add(new GASAbilityInfo { AbilityId = Ability, InteractAbilityInfo = new() });
        citizen.State.GasInfo = citizen.Vitals.Info;
        // He has another entity than when he found it.
        lock (Universe.Door)
            foreach (var thing in kept)
                if (thing.KeptFor is var (finder, until) && finder == citizen.Role.Id)
                    thing.Keep(citizen, until);
    }

    internal override void Leave(Citizen citizen)
    {
        FreeAll(citizen);
        foreach (var (effect, (thing, by)) in flying)
            if (by == citizen)
            {
                thing.EndEffect(effect);
                flying.Remove(effect);
            }
    }

    internal override void Tick()
    {
        for (var i = used.Count - 1; i >= 0; i--)
            if (used[i] is var thing && thing.State.HoldupInfo?.HoldUpList is [{ HoldByEntity: not 0 }] && thing.Use is { Who: var carrier }
                && !carrier.Vitals.IsDead && carrier.Scene == thing.Scene)
                thing.Move(carrier.Role.Place, carrier.Role.Turn, isTold: false);
            else if (thing.Use is not var (who, since, command) || thing.IsGone || who.Vitals.IsDead
                || !IsNear(who, thing, thing.Has(Box) ? Throw : Slack) || command != 0 && Now - since > Longest)
                Free(thing);
        for (var i = kept.Count - 1; i >= 0; i--)
            if (kept[i].IsGone || Now >= kept[i].KeptFor?.Until)
            {
                kept[i].Release();
                kept.RemoveAt(i);
            }
        for (var i = changing.Count - 1; i >= 0; i--)
            if (Now > changing[i].ChangesAt || changing[i].IsGone)
            {
                var thing = changing[i];
                changing.RemoveAt(i);
                Change(thing);
            }
    }

    /// What somebody carried lies before him now. Who asks for it saves that together with his bag.
    internal void Drop(Citizen citizen, int item, int count, PBList<AttributeProto>? known = null)
    {
        var ahead = Vector3.Transform(Vector3.UnitZ, System.Numerics.Quaternion.CreateFromYawPitchRoll(citizen.Role.Turn.Y * MathF.PI / 180, 0, 0));
        for (var i = 0; i < count; i++)
            Lay(citizen.Scene, item, citizen.Role.Place + ahead * (0.75f + 0.2f * i), citizen.Role.Turn.Y + 70 * i, citizen.Role.Id)
                .Attributes = known ?? [];
        var own = changing.FindAll(thing => thing.DroppedBy == citizen.Role.Id && !thing.IsGone);
        foreach (var old in own.Take(own.Count - MostDropped))
            Remove(old);
        Save(citizen.Role.Id);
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
        .FirstOrDefault(row => row.hostIncludeFlags.TrueForAll(thing.Has) && !row.hostExcludeFlags.Exists(thing.Has))
        ?.activeCommandList.Contains(command) == true;

    void Do(Citizen citizen, Thing thing, int command)
    {
        Server.Features.Get<Runs>().Hear(DeedKind.Touched, citizen, thing);
        if (command == Take)
            PickUp(citizen, thing);
        else if (command == PullFuse)
            Server.Features.Get<LootRuns>().Interfere(citizen, thing);
        // His screen opens.
        else if (command is Buy or Browse or HandIn)
            return;
        else if (command is Hide or Lift)
            Occupy(citizen, thing, 0);
        else if (command == Appraise)
            citizen.Affect(GameplayFlag.GAS_EFFECT_ADDGAMEPLAYFLAG_ADDUNLOCKSHOPFLAG, thing.Entity);
        // What begins on his side asks for whatever it needs by itself.
        else if (Server.Tables.CommandDisplayInfo[command].interactType == ConfigEnum.InteractType.Special)
            return;
        else if (thing.Has(GameplayFlag.ENTITY_UNIT_GAMEPLAY_SCENEOBJECT_WOOD1))
            Gather(citizen, thing, Draw(thing.Kind.DropGroup, Random.Shared.Next(2, 4)));
        else if (thing.Kind.DropGroup > 0)
            Open(citizen, thing);
        else
            thing.Set(Opened, !thing.Has(Opened));
    }

    void PickUp(Citizen citizen, Thing thing)
    {
        if (thing.KeptFor is var (finder, _) && finder != citizen.Role.Id)
            throw new RefusedException("It is kept for who has opened the crate.", Refusal.KeptForOther);
        Server.Features.Get<LootRuns>().CheckWeight(citizen, thing.Item);
        // What belongs to a mission stays with it.
        if (Server.Features.Get<Runs>().Hear(DeedKind.Taken, citizen, thing))
        {
            Remove(thing);
            return;
        }
        // Either it lies in his bag, or still there.
        Server.Database.Things.Together(() =>
        {
            var item = new NormalItemProto { PropId = thing.Item, Quantity = 1, Attributes = thing.Attributes };
            if (!Server.Features.Get<Belongings>().GiveBack(citizen, item))
                throw new RefusedException("His bag is full.", Refusal.BagFull);
            Remove(thing);
            Save(thing.DroppedBy);
            return true;
        });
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
        if (!Server.Features.Get<Belongings>().Give(citizen, [.. items.GroupBy(static item => item)
            .Select(static kind => new MailItem { Id = (uint)kind.Key, Num = (uint)kind.Count() })]))
            throw new RefusedException("His bag is full.", Refusal.BagFull);
        point.Supply(citizen.Session.Account);
    }

    /// <summary>Somebody has damaged it. After a while it is as new.</summary>
    internal void RepairLater(Thing thing)
    {
        thing.ChangesAt = Now + thing.Kind.Pause;
        if (!changing.Contains(thing))
            changing.Add(thing);
    }

    /// What was in it lies around its front.
    internal void Open(Citizen citizen, Thing thing)
    {
        thing.Set(Opened, true);
        thing.ChangesAt = Now + thing.Kind.Pause;
        if (!changing.Contains(thing))
            changing.Add(thing);
        var items = Draw(thing.Kind.DropGroup, Random.Shared.Next(2, 4));
        var front = thing.State.Transform!.Rotate!.Y;
        for (var i = 0; i < items.Count; i++)
        {
            var angle = (front + (i - (items.Count - 1) / 2f) * 38) * MathF.PI / 180;
            var fallen = Lay(thing.Scene!, items[i], thing.Place + new Vector3(MathF.Sin(angle), 0, MathF.Cos(angle)) * 1.15f, front + 50 * i, 0);
            fallen.Keep(citizen, Now + Protected);
            kept.Add(fallen);
        }
        Save(0);
        thing.Scene!.Opened(citizen, thing);
    }

    internal List<int> Draw(int group, int count)
    {
        var rows = Server.Tables.DropBox.Values.Where(row => row.dropGroup == group).ToArray();
        var items = new List<int>();
        for (; count > 0 && rows.Length > 0; count--)
        {
            var chance = Random.Shared.NextSingle() * rows.Sum(static row => row.weight);
            var row = Array.Find(rows, row => (chance -= row.weight) <= 0) ?? rows[^1];
            items.AddRange(Enumerable.Repeat(row.itemId, Random.Shared.Next(row.minNum, row.maxNum + 1)));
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
        {
            tree.Set(Opened, true);
            tree.ChangesAt = Now + tree.Kind.Pause;
            changing.Add(tree);
        }
        Server.Database.Things.Together(() =>
        {
            var gift = new PBList<MailItem>();
            foreach (var kind in items.GroupBy(static item => item))
                gift.Add(new MailItem { Id = (uint)kind.Key, Num = (uint)kind.Count() });
            if (items.Count > 0 && !Server.Features.Get<Belongings>().Give(citizen, gift))
            {
                for (var i = 0; i < items.Count; i++)
                    Lay(tree.Scene!, items[i], citizen.Role.Place + new Vector3(0.3f * (i - 1), 0, 0.3f), 70 * i, 0);
                items.Clear();
            }
            Save(0);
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

    OccupyFurnitureInteractPointRes Sit(Citizen citizen, OccupyFurnitureInteractPointReq request)
    {
        var seat = Near(citizen, request.EntityId);
        if (!seat.Has(GameplayFlag.ENTITY_FEATURE_INTERACTABLE_FURNITURE))
            throw new RefusedException("Nobody sits on that.");
        if (seat.Use != null)
            throw new RefusedException("Somebody sits there.", Refusal.InUse);
        Occupy(citizen, seat, 0);
        Server.Features.Get<Runs>().Hear(DeedKind.Touched, citizen, seat);
        return new OccupyFurnitureInteractPointRes { EntityId = seat.Entity, IsSuccess = true };
    }

    ReleaseFurnitureInteractPointRes GetUp(Citizen citizen, ReleaseFurnitureInteractPointReq request)
    {
        if (citizen.Scene.Entities.Find<Thing>(request.EntityId) is { Use: var (who, _, _) } seat && who == citizen)
            Free(seat);
        return new ReleaseFurnitureInteractPointRes();
    }

    /// Whoever sits turns, gets up, or moves over to the seat beside his, if nobody has it. The others see him do so.
    NullRes MoveOnSeat(Citizen citizen, StartInterActReq request)
    {
        if ((ConfigEnum.ActionType)request.ActionType is < ConfigEnum.ActionType.SitEnter or > ConfigEnum.ActionType.SitTurnFromLeft)
            throw new RefusedException("Nobody does that on a seat.");
        if (SeatOf(citizen) is not { } own)
            throw new RefusedException("He doesn't sit.", Refusal.Gone);
        if (request.TargetEntity != own.Entity)
        {
            var next = Near(citizen, request.TargetEntity);
            if (!next.Has(GameplayFlag.ENTITY_FEATURE_INTERACTABLE_FURNITURE) || Vector3.Distance(next.Place, own.Place) > BesideSeat)
                throw new RefusedException("It isn't beside his.", Refusal.TooFar);
            if (next.Use != null)
                throw new RefusedException("Somebody sits there.", Refusal.InUse);
            Occupy(citizen, next, 0);
        }
        Show(citizen, request.ActionType);
        return new NullRes();
    }

    NullRes LeaveSeat(Citizen citizen, StopInterActReq request)
    {
        if (SeatOf(citizen) is { } seat)
            Free(seat);
        Show(citizen, 0);
        return new NullRes();
    }

    Thing? SeatOf(Citizen citizen) =>
        used.Find(thing => thing.Use?.Who == citizen && thing.Has(GameplayFlag.ENTITY_FEATURE_INTERACTABLE_FURNITURE));

    static void Show(Citizen citizen, int action) => citizen.TellOthers(update =>
        update.PersonInteract = new PersonInteractionInfo { NowInteraction = new PersonInteractionItem { ActionType = action } });

    /// What he carries or has thrown.
    Thing Own(Citizen citizen, ulong entity) => citizen.Scene.Entities.Find<Thing>(entity) is { Use: var (who, _, _) } thing && who == citizen
        && thing.Has(Box) ? thing : throw new RefusedException("He doesn't have it.", Refusal.Gone);

    void Fly(Citizen citizen, SyncEntityTransformReq told)
    {
        var thing = Own(citizen, told.EntityId);
        if (told.Location == null || told.Rotation == null || !(Vector3.Distance(Scene.Of(told.Location), citizen.Role.Place) < Throw)
            || !float.IsFinite(Scene.Of(told.Rotation).LengthSquared()))
            throw new RefusedException("Nobody throws so far.");
        thing.Move(Scene.Of(told.Location), Scene.Of(told.Rotation));
        thing.ChangesAt = Now + Return;
        if (!changing.Contains(thing))
            changing.Add(thing);
    }

    /// What lies nearest before him flies off the way he looks.
    internal void Launch(Citizen citizen)
    {
        const float reach = 4;
        var thing = citizen.Scene.Entities.Near<Thing>(citizen.Role.Place, reach).Where(static thing => thing.Item > 0)
            .MinBy(thing => Vector3.Distance(thing.Place, citizen.Role.Place)) ?? throw new RefusedException("Nothing lies there.");
        thing.Affect(++lastEffect, GameplayFlag.GAS_EFFECT_CUSTOM, citizen.Entity);
        flying[lastEffect] = (thing, citizen);
    }

    /// His own game says where it has come down, once.
    void Land(Citizen citizen, ExecuteEffectReq request)
    {
        const float farthest = 1100;
        if (!flying.TryGetValue(request.UniqueId, out var flight) || flight.By != citizen || request.Target?.Position is not { } place
            || !(Vector3.Distance(Scene.Of(place), citizen.Role.Place) < farthest))
            throw new RefusedException("He has nothing in the air.");
        flying.Remove(request.UniqueId);
        flight.Thing.EndEffect(request.UniqueId);
        flight.Thing.Move(Scene.Of(place), Scene.Of(flight.Thing.State.Transform!.Rotate!));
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

    /// What he held up falls where he is.
    internal void Free(Thing thing)
    {
        if (thing.State.HoldupInfo?.HoldUpList is [{ HoldByEntity: not 0 }])
        {
            thing.SetHolder(0);
            thing.Move(thing.Place, default);
        }
        thing.Free();
        used.Remove(thing);
    }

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

    /// <summary>Puts something there that is gone after a while, whether somebody has opened it or not.</summary>
    internal Thing PutForAWhile(Scene scene, string kind, Vector3 place, float turn)
    {
        var thing = new Thing(Universe.NewEntity(), KindOf(kind), place, turn) { IsPassing = true, ChangesAt = Now + Lasting };
        scene.Entities.Add(thing);
        changing.Add(thing);
        return thing;
    }

    ThingKind KindOf(string name) => kinds.Values.FirstOrDefault(one => one.Name == name)
        ?? throw new RefusedException($"There is no thing {name}.");

    Thing Lay(Scene scene, int item, Vector3 place, float turn, ulong by)
    {
        var thing = new Thing(Universe.NewEntity(), find ?? throw new RefusedException("Nothing lies on the ground here."), place, turn, item)
            { DroppedBy = by, ChangesAt = Now + Lasting };
        scene.Entities.Add(thing);
        changing.Add(thing);
        return thing;
    }

    void Remove(Thing thing)
    {
        thing.Scene?.Entities.Remove(thing);
        changing.Remove(thing);
    }

    /// What lay too long is gone, what was open is closed and full, and a tree bears again.
    void Change(Thing thing)
    {
        if (thing.IsGone)
            return;
        if (thing.Item > 0 || thing.IsPassing)
            Remove(thing);
        else if (thing.Vitals is { IsWhole: false } damaged)
            damaged.Heal();
        else if (thing.Has(Box) && thing.Use == null)
            thing.Move(thing.Home, default);
        else
            thing.Set(Opened, false);
        Save(thing.DroppedBy);
    }

    /// What this role has dropped, or with 0 all that nobody has. The city's alone: what lies in a room goes with it.
    void Save(ulong role)
    {
        var kept = new FrameDataUpdate();
        foreach (var thing in changing)
            if (thing.DroppedBy == role && thing.Scene == Universe.City && !thing.Has(Box) && !thing.IsPassing)
                kept.ObjectList.Add(new SceneObjectUpdate
                {
                    EntityId = role, Transform = thing.State.Transform, EditorInfo = new EditorInfo { AssetFlagId = thing.Item },
                    PlantInfo = new PlantInfo { UpdateTimeStamp = Universe.Stamp + (long)((thing.ChangesAt - Now) * 1000) },
                });
        shelf.Put(role, kept);
    }

    void Restore()
    {
        foreach (var one in shelf.All().SelectMany(static kept => kept.ObjectList))
        {
            if (one is not { Transform: { Position: { } position, Rotate: { } turn }, PlantInfo: { } times, EditorInfo: { } what })
            {
                Log.Warning($"Something that role {one.EntityId} has dropped is damaged, and is left out.");
                continue;
            }
            var place = Scene.Of(position);
            var left = (times.UpdateTimeStamp - Universe.Stamp) / 1000d;
            if (left <= 0)
                continue;
            if (what.AssetFlagId is > 0 and var item)
                Lay(Universe.City, item, place, turn.Y, one.EntityId).ChangesAt = Now + left;
            else if (Universe.City.Entities.Near<Thing>(place, 0.1f).FirstOrDefault(static thing => thing.Kind.DropGroup > 0) is { } open)
            {
                open.Set(Opened, true);
                open.ChangesAt = Now + left;
                changing.Add(open);
            }
        }
    }
}
