using Engine.Physics;
using Veyra.Base.Authored;
using Veyra.Config;
using Veyra.Protocol;
using GameplayFlag = Veyra.Config.ConfigConst.GameplayFlag;

namespace Veyra.World.Interaction;

/// <summary>
/// Handles all uses of objects by the local player: finds what is possible nearby, walks the player there, asks the server and plays the
/// result.
/// </summary>
public sealed class PlayerNewInteractComp : Comp, IUpdate
{
    /// <summary>Speed in metres per second above which seats aren't offered, since nobody sits down while running.</summary>
    const float Hurry = 2.5f;

    /// <summary>Height in metres above the player's feet at which only walls stand in the way, not counters or fences.</summary>
    const float AboveCounters = 1.5f;

    /// <summary>Distance in metres to an object's middle within which a wall belongs to its place, for example behind a fuse box.</summary>
    const float Fixture = 0.25f;

    static readonly int walls = Layers.Mask("Default", "Grounds", "Bridges", "SmallBuildings", "Bricks");

    readonly EventListener listener = new() { IsListening = false };
    readonly OperationBase[] operations =
        [new QteMultiTouchOperation(), new HoldOperation(), new SequenceClicksOperation(), new OnlyTimeLineOperation()];

    PlayerController player = null!;
    WalkToThing walk = null!;
    ReachOut hand = null!;
    List<ThingOffer> offers = [], found = [];
    ThingOffer? current;
    float nearestSeat;
    (ulong Thing, Vector3 Place, double Time) opened = (0, default, double.NegativeInfinity);

    public PlayerNewInteractComp() => listener.ListenInput<System.Numerics.Vector2>(InputEventId.Movement, push =>
    {
        if (push.LengthSquared() > 0.0001f)
            walk.GiveUp();
    });

    /// <summary>All interactions that the player can choose now.</summary>
    public IReadOnlyList<ThingOffer> Offers => offers;

    /// <summary>True if an item lies here that the player can pick up.</summary>
    public bool HasFinds => offers.Exists(static offer => FindOf(offer) != 0);

    /// <summary>True while the player walks to an object, waits for the server, or uses the object.</summary>
    public bool IsBusy => current != null;

    /// <summary>True during a short hand movement, such as pressing a button. Other interactions are offered in the meantime.</summary>
    bool IsInPassing => !walk.IsWalking && current?.Command?.interactType == ConfigEnum.InteractType.Press;

    /// <summary>
    /// Returns true if the player stands at an object that was opened within the last 30 seconds. If an object is given, it must be that
    /// one.
    /// </summary>
    public bool IsAtOpened(NetObject? thing = null)
    {
        const float near = 3, moment = 30;
        return Time.Now - opened.Time < moment && Vector3.Distance(player.Transform.Position, opened.Place) < near
            && (thing == null || thing.NetId == opened.Thing);
    }

    int AbilityId => player.Data?.GASData?.InteractAbilityId ?? 0;

    public T Operation<T>() where T : OperationBase => (T)Array.Find(operations, static operation => operation is T)!;

    /// <summary>Returns the operation for this type; null for types that only need the server's answer.</summary>
    public OperationBase? OperationOf(ConfigEnum.InteractType type) => Array.Find(operations, operation => operation.Type == type);

    /// <summary>Starts the chosen interaction.</summary>
    public void Take(ThingOffer offer)
    {
        if (IsBusy || !player.IsCanInteract || offer.Thing.Alive() is not { } thing || !offers.Contains(offer)
            || offer.Command is { } chosen && thing.IsChosen(chosen.id))
            return;
        current = offer;
        if (StandAt(thing, offer.Seat) is var (place, turn))
            walk.Begin(thing.Transform.Position, place, turn, () => Ask(offer).Forget(), isBarred =>
            {
                current = null;
                if (isBarred)
                    EventManager.SendEvent(InteractionEvents.Failed, null);
            });
        else
            Ask(offer).Forget();
    }

    /// <summary>
    /// Walks the player to the position of <paramref name="place"/> and turns the player to its direction. Calls <paramref name="then"/> on
    /// arrival, or when an obstacle is in the way, but not if the player cancels by moving.
    /// </summary>
    public void Approach(Transform place, Action then)
    {
        if (!IsBusy && !walk.IsWalking)
            walk.Begin(place.Position, place.Position, place.Rotation, then, isBarred =>
            {
                if (isBarred)
                    then();
            });
    }

    /// <summary>Returns the position and rotation for using the object; null if the player can stay in place.</summary>
    (Vector3 Place, System.Numerics.Quaternion Turn)? StandAt(NetObject thing, InteractTransitionAssetItem? seat)
    {
        if (thing.CasterRoot.Alive() is { } root)
            return (root.Position + root.Forward * (seat != null ? AnimationSynchInteractState.Before(seat) : 0), root.Rotation);
        var away = (player.Transform.Position - thing.Transform.Position) with { Y = 0 };
        return thing.Get<FSCHandler>()?.ArmLength is > 0 and var arm && away.Length() > arm
            ? (thing.Transform.Position + Vector3.Normalize(away) * arm, Angles.Looking(-away, Vector3.UnitY)) : null;
    }

    /// <summary>Cancels the current interaction.</summary>
    public void Cancel()
    {
        if (player.FsmComp.CurrentState is NewInteractState)
            player.FsmComp.ChangeState<MoveState>();
        else
            Abandon();
    }

    /// <summary>
    /// Ends the interaction without changing the player's state, and tells the server, so that other players can use the object.
    /// </summary>
    internal void Abandon()
    {
        walk.GiveUp();
        var running = Array.Find(operations, static operation => operation.IsRunning);
        var command = current?.Command;
        current = null;
        if (running == null)
            return;
        running.End();
        if (command != null)
            Send(running.EntityId, running.AbilityId, command.cancelCommand).Forget();
    }

    internal void InteractStart()
    {
        if (player.FsmComp.CurrentState is MoveState or CrouchState)
            player.FsmComp.ChangeState<NewInteractState>();
    }

    /// <summary>Completes the interaction at the end of its timeline, and reports it to the server.</summary>
    internal void InteractEnd()
    {
        var running = Array.Find(operations, static operation => operation.IsRunning);
        var command = current?.Command;
        if (current?.Thing.Alive() is { } thing)
            opened = (thing.NetId, thing.Transform.Position, Time.Now);
        running?.End();
        current = null;
        if (running != null && command != null)
            Finish(running.EntityId, running.AbilityId, command).Forget();
        if (player.FsmComp.CurrentState is NewInteractState)
            player.FsmComp.ChangeState<MoveState>();
    }

    public void OnUpdate(float deltaTime)
    {
        walk.Update(deltaTime);
        hand.Update(deltaTime);
        foreach (var operation in operations)
        {
            operation.Update(deltaTime);
            // Cancels an operation whose timeline has stopped before its end.
            if (operation.IsRunning && (player.TimelineComp.TimelineDirectorState == TimelineDirectorState.Stop
                || !NetObjectManager.TryQuery(operation.EntityId, out _)))
                Cancel();
        }
        FindOffers();
        if (Same(offers, found))
            return;
        (offers, found) = (found, offers);
        EventManager.SendEvent(InteractionEvents.OffersChanged);
    }

    protected override void OnAdd(ICompOwner owner)
    {
        player = (PlayerController)owner;
        walk = new WalkToThing(player);
        hand = new ReachOut(player);
        listener.IsListening = true;
    }

    public override void OnRemove()
    {
        if (InputManager.IsInstanced)
            listener.IsListening = false;
    }

    protected override void OnClear()
    {
        offers.Clear();
        found.Clear();
        current = null;
    }

    static bool Same(List<ThingOffer> one, List<ThingOffer> other)
    {
        if (one.Count != other.Count)
            return false;
        for (var i = 0; i < one.Count; i++)
            if (one[i].Thing != other[i].Thing || one[i].Command != other[i].Command || one[i].Seat != other[i].Seat)
                return false;
        return true;
    }

    /// <summary>Collects the interactions nearby, except with objects that another player is using.</summary>
    void FindOffers()
    {
        found.Clear();
        if (IsBusy && !IsInPassing || player.FsmComp.CurrentState is not (MoveState or CrouchState)
            || player.Data?.BaseStatus is { IsDead: true })
            return;
        var place = player.Transform.Position;
        nearestSeat = float.MaxValue;
        foreach (var thing in NetObjectManager.Objects.Values)
            if (thing.Alive() != null && thing.Reach is > 0 and var reach
                && Vector3.DistanceSquared(thing.Transform.Position, place) <= reach * reach
                && !thing.HasFlag(GameplayFlag.ENTITY_FEATURE_TEST_INTERACTING) && !IsBehindWall(thing, place))
                Add(thing);
    }

    /// <summary>
    /// Returns true if a wall separates the player from the place where the object is used, such as a yard behind a shop.
    /// </summary>
    static bool IsBehindWall(NetObject thing, Vector3 player)
    {
        var root = thing.CasterRoot.Alive();
        var way = ((root ?? thing.Transform).Position - player) with { Y = 0 };
        var length = way.Length() - (root == null ? Fixture : 0);
        return length > 0.01f && PhysicsWorld.Ray(player + Vector3.UnitY * AboveCounters, Vector3.Normalize(way), out _, length, walls,
            TriggerRule.Ignore);
    }

    void Add(NetObject thing)
    {
        if (thing.HasFlag(GameplayFlag.ENTITY_FEATURE_INTERACTABLE_FURNITURE))
        {
            if (thing.Transition is { } seat && (seat.ValidatorFlag.id <= 0
                || InteractionContexts.Holds(seat.ValidatorFlag.id, thing, player.Transform, thing.Transform)))
                OfferSeat(thing, seat);
            return;
        }
        if (InteractionContexts.Choose(thing, player) is not { } context || !InteractionContexts.IsPossible(context, thing, player)
            || thing.Get<FSCHandler>() is { IsOffered: false })
            return;
        foreach (var id in context.activeCommandList)
            if (ConfigLoader.CommandDisplayInfoMap.TryGetValue(id, out var command))
                Offer(thing, command);
    }

    /// <summary>Adds an offer. Among objects with the same default command, only the nearest is offered.</summary>
    void Offer(NetObject thing, CommandDisplayInfo command)
    {
        var same = command.displayInfoType == ConfigEnum.InteractDisplayInfoType.Default ? IndexOf(command) : -1;
        if (same < 0)
            found.Add(new ThingOffer(thing, command, null));
        else if (Away(thing) < Away(found[same].Thing))
            found[same] = new ThingOffer(thing, command, null);
    }

    int IndexOf(CommandDisplayInfo command)
    {
        for (var i = 0; i < found.Count; i++)
            if (found[i].Command == command)
                return i;
        return -1;
    }

    /// <summary>Returns the squared distance between the player and the object.</summary>
    float Away(NetObject thing) => Vector3.DistanceSquared(thing.Transform.Position, player.Transform.Position);

    /// <summary>Offers a seat, but only the nearest one.</summary>
    void OfferSeat(NetObject thing, InteractTransitionAssetItem seat)
    {
        var away = Away(thing);
        if (away >= nearestSeat || player.Motor.Velocity.LengthSquared() > Hurry * Hurry || !thing.IsLeftFree)
            return;
        if (nearestSeat < float.MaxValue)
            found.RemoveAt(found.FindIndex(static offer => offer.Seat != null));
        nearestSeat = away;
        found.Add(new ThingOffer(thing, null, seat));
    }

    async Task Ask(ThingOffer offer)
    {
        if (offer.Seat is { } seat)
        {
            await Sit(offer.Thing, seat);
            return;
        }
        var (entity, ability, command) = (offer.Thing.NetId, AbilityId, offer.Command!);
        var operation = OperationOf(command.interactType);
        if (operation != null)
            player.FsmComp.ChangeState<NewInteractState>();
        else if (command.interactType == ConfigEnum.InteractType.Press)
            hand.To(offer.Thing, command.displayInfoType == ConfigEnum.InteractDisplayInfoType.ByItem);
        var find = FindOf(offer);
        var isGranted = operation == null ? await Complete(entity, ability, command, command.id) : await Send(entity, ability, command.id);
        if (current != offer || player.Alive() == null)
        {
            // The interaction was cancelled while the server's answer was on its way.
            if (isGranted && operation != null)
                Send(entity, ability, command.cancelCommand).Forget();
            return;
        }
        if (operation == null)
        {
            current = null;
            if (!isGranted)
                return;
            Welcome(find);
            if (command.interactType == ConfigEnum.InteractType.Special)
                offer.Thing.Alive()?.Get<FSCHandler>()?.OnStartSpecialInteract(player);
            EventManager.SendEvent(InteractionEvents.Done, offer);
            return;
        }
        if (isGranted && operation.Begin(entity, ability, command.id))
            return;
        current = null;
        if (isGranted)
            Send(entity, ability, command.cancelCommand).Forget();
        player.FsmComp.ChangeState<MoveState>();
    }

    /// <summary>
    /// Takes an object without an animation while the player does something else. Returns false if the server refuses, or if the player is
    /// already taking it.
    /// </summary>
    internal async Task<bool> Collect(NetObject thing)
    {
        if (InteractionContexts.Choose(thing, player) is not { activeCommandList: [var id, ..] } || thing.IsChosen(id)
            || !ConfigLoader.CommandDisplayInfoMap.TryGetValue(id, out var command))
            return false;
        var offer = new ThingOffer(thing, command, null);
        var find = FindOf(offer);
        if (!await Complete(thing.NetId, AbilityId, command, id))
            return false;
        Welcome(find);
        EventManager.SendEvent(InteractionEvents.Done, offer);
        return true;
    }

    /// <summary>Returns the ID of the item that an offer puts into the bag, or 0 if it does something else.</summary>
    static int FindOf(ThingOffer offer) =>
        offer.Command is { displayInfoType: ConfigEnum.InteractDisplayInfoType.ByItem } ? offer.Thing.AssetFlag : 0;

    /// <summary>Plays the sound of an item that was picked up, and reports it to the statistics.</summary>
    void Welcome(int find)
    {
        if (find == 0)
            return;
        AudioManager.PlayItemPickUpSound(find);
        Report("PickUpTreasure", "itemId", (ulong)find);
    }

    async Task Sit(NetObject thing, InteractTransitionAssetItem seat)
    {
        var result = await NetCmd.OccupyFurnitureInteractPoint(new OccupyFurnitureInteractPointReq { EntityId = thing.NetId });
        var isSeated = result.IsOk() && result.Data.IsSuccess;
        current = null;
        if (!isSeated)
        {
            EventManager.SendEvent(InteractionEvents.Failed, result.Error);
            return;
        }
        if (player.Alive() == null || thing.Alive() == null || player.FsmComp.CurrentState is not (MoveState or CrouchState))
        {
            NetCmd.ReleaseFurnitureInteractPoint(new ReleaseFurnitureInteractPointReq { EntityId = thing.NetId }).Forget();
            return;
        }
        var root = thing.CasterRoot.Alive() ?? thing.Transform;
        player.Motor.SetPositionAndRotation(root.Position, root.Rotation);
        if (thing.Get<Seats.RoomySeat>() is { } roomy)
        {
            player.FsmComp.GetState<InteractState>()!.Prepare(roomy);
            player.FsmComp.ChangeState<InteractState>();
            return;
        }
        player.FsmComp.GetState<AnimationSynchInteractState>()!.Prepare(seat, thing.NetId);
        player.FsmComp.ChangeState<AnimationSynchInteractState>();
    }

    async Task Finish(ulong entity, int ability, CommandDisplayInfo command)
    {
        if (await Complete(entity, ability, command, command.endCommand))
            Report("EndSnedMessageToServer", "chestId", entity);
    }

    void Report(string what, string of, ulong number) => Trace.PostEvent(what, $"{DayTimeManager.GetServerTimeSeconds()}",
        new Dictionary<string, string>
    {
        ["instanceId"] = $"{SceneManager.DungeonId}", ["sceneId"] = $"{SceneManager.MainSceneCfgId}", [of] = $"{number}",
        ["position"] = FormattableString.Invariant($"{player.Transform.Position}"),
    });

    /// <summary>
    /// Sends the last command of an interaction. The command that began it can't be chosen again before the object shows the result.
    /// </summary>
    async Task<bool> Complete(ulong entity, int ability, CommandDisplayInfo begun, int command)
    {
        const double settling = 1;
        var thing = NetObjectManager.Query(entity);
        thing.Alive()?.Chosen = (begun.id, double.PositiveInfinity);
        var isGranted = await Send(entity, ability, command);
        // A taken item never returns, however late the server's next update removes it.
        var isTaken = begun.displayInfoType == ConfigEnum.InteractDisplayInfoType.ByItem;
        thing.Alive()?.Chosen = (begun.id, !isGranted ? 0 : isTaken ? double.PositiveInfinity : Time.UnscaledNow + settling);
        return isGranted;
    }

    async Task<bool> Send(ulong entity, int ability, int command) => command != 0 && (await NetCmd.StartAbility(new StartAbilityReq
    {
        AbilityId = ability, CasterEntity = player.NetId, CommandId = command,
        Target = new GASTargetProto { TargetType = GASTargetType.Entity, Entity = entity },
    })).IsOk();
}
