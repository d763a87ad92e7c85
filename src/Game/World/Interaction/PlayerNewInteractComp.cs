using Veyra.Base.Authored;
using Veyra.Config;
using Veyra.Protocol;
using GameplayFlag = Veyra.Config.ConfigConst.GameplayFlag;

namespace Veyra.World.Interaction;

/// The one road to things: finds what the player can do around him, takes him there, asks the server, and plays what follows.
public sealed class PlayerNewInteractComp : Comp, IUpdate
{
    /// Metres a second. Nobody sits down so fast, and benches are everywhere.
    const float Hurry = 2.5f;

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

    /// All that he can do here now.
    public IReadOnlyList<ThingOffer> Offers => offers;

    /// He is on his way, waits for the server's word, or is busy with it.
    public bool IsBusy => current != null;

    /// Only a hand is busy, for a moment: the offers stay.
    bool IsInPassing => !walk.IsWalking && current?.Command?.interactType == ConfigEnum.InteractType.Press;

    /// <summary>Whether the player stands at something that was opened a moment ago, or at this one if one is given.</summary>
    public bool IsAtOpened(NetObject? thing = null)
    {
        const float near = 3, moment = 30;
        return Time.Now - opened.Time < moment && Vector3.Distance(player.Transform.Position, opened.Place) < near
            && (thing == null || thing.NetId == opened.Thing);
    }

    int AbilityId => player.Data?.GASData?.InteractAbilityId ?? 0;

    public T Operation<T>() where T : OperationBase => (T)Array.Find(operations, static operation => operation is T)!;

    /// Null for types that need no more than the server's word.
    public OperationBase? OperationOf(ConfigEnum.InteractType type) => Array.Find(operations, operation => operation.Type == type);

    /// He has chosen it.
    public void Take(ThingOffer offer)
    {
        if (IsBusy || !player.IsCanInteract || offer.Thing.Alive() is not { } thing || !offers.Contains(offer))
            return;
        current = offer;
        if (StandAt(thing, offer.Seat != null) is var (place, turn))
            walk.Begin(thing.Transform.Position, place, turn, () => Ask(offer).Forget(), isBarred =>
            {
                current = null;
                if (isBarred)
                    EventManager.SendEvent(InteractionEvents.Failed, null);
            });
        else
            Ask(offer).Forget();
    }

    /// <summary>Walks the player to a place and turns the player as that one is turned. What is in the way only delays what follows; whoever
    /// pushes a stick or a key has changed his mind.</summary>
    public void Approach(Transform place, Action then)
    {
        if (!IsBusy && !walk.IsWalking)
            walk.Begin(place.Position, place.Position, place.Rotation, then, isBarred =>
            {
                if (isBarred)
                    then();
            });
    }

    /// Null for where he is.
    (Vector3 Place, System.Numerics.Quaternion Turn)? StandAt(NetObject thing, bool isSeat)
    {
        if (thing.CasterRoot.Alive() is { } root)
            return (root.Position + root.Forward * (isSeat ? AnimationSynchInteractState.BeforeSeat : 0), root.Rotation);
        var away = (player.Transform.Position - thing.Transform.Position) with { Y = 0 };
        return thing.Get<FSCHandler>()?.ArmLength is > 0 and var arm && away.Length() > arm
            ? (thing.Transform.Position + Vector3.Normalize(away) * arm, Angles.Looking(-away, Vector3.UnitY)) : null;
    }

    /// However it was broken off: the server hears of it, and the thing is free for others.
    public void Cancel()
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
        if (player.FsmComp.CurrentState is NewInteractState)
            player.FsmComp.ChangeState<MoveState>();
    }

    internal void InteractStart()
    {
        if (player.FsmComp.CurrentState is MoveState or CrouchState)
            player.FsmComp.ChangeState<NewInteractState>();
    }

    /// The timeline is through: now it counts.
    internal void InteractEnd()
    {
        var running = Array.Find(operations, static operation => operation.IsRunning);
        var command = current?.Command;
        if (current?.Thing.Alive() is { } thing)
            opened = (thing.NetId, thing.Transform.Position, Time.Now);
        running?.End();
        current = null;
        if (running != null && command != null)
            Finish(running.EntityId, running.AbilityId, command.endCommand).Forget();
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
            // A timeline that has stopped by itself leads to no end.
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

    /// What somebody else is busy with isn't offered.
    void FindOffers()
    {
        found.Clear();
        if (IsBusy && !IsInPassing || player.FsmComp.CurrentState is not (MoveState or CrouchState) || player.Data?.BaseStatus is { IsDead: true })
            return;
        var place = player.Transform.Position;
        nearestSeat = float.MaxValue;
        foreach (var thing in NetObjectManager.Objects.Values)
            if (thing.Alive() != null && thing.Reach is > 0 and var reach
                && Vector3.DistanceSquared(thing.Transform.Position, place) <= reach * reach
                && !thing.HasFlag(GameplayFlag.ENTITY_FEATURE_TEST_INTERACTING))
                Add(thing);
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

    /// Of things with which one does the same, only the nearest one.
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

    /// Squared.
    float Away(NetObject thing) => Vector3.DistanceSquared(thing.Transform.Position, player.Transform.Position);

    /// Only the nearest one.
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
        var isGranted = await Send(entity, ability, command.id);
        if (current != offer || player.Alive() == null)
        {
            // He has gone meanwhile.
            if (isGranted && operation != null)
                Send(entity, ability, command.cancelCommand).Forget();
            return;
        }
        if (operation == null)
        {
            current = null;
            if (!isGranted)
                return;
            ReportFind(offer);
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

    /// <summary>Takes something without a hand, while the player does something else. Returns false if the server has refused it.</summary>
    internal async Task<bool> Collect(NetObject thing)
    {
        if (InteractionContexts.Choose(thing, player) is not { activeCommandList: [var id, ..] }
            || !ConfigLoader.CommandDisplayInfoMap.TryGetValue(id, out var command))
            return false;
        var offer = new ThingOffer(thing, command, null);
        if (!await Send(thing.NetId, AbilityId, id))
            return false;
        ReportFind(offer);
        EventManager.SendEvent(InteractionEvents.Done, offer);
        return true;
    }

    void ReportFind(ThingOffer offer)
    {
        if (offer.Command is { displayInfoType: ConfigEnum.InteractDisplayInfoType.ByItem })
            Report("PickUpTreasure", "itemId", (ulong)(offer.Thing.Alive()?.AssetFlag ?? 0));
    }

    async Task Sit(NetObject thing, InteractTransitionAssetItem seat)
    {
        var result = await NetCmd.OccupyFurnitureInteractPoint(new OccupyFurnitureInteractPointReq { EntityId = thing.NetId });
        var isHis = result.IsOk() && result.Data.IsSuccess;
        current = null;
        if (!isHis)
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

    async Task Finish(ulong entity, int ability, int command)
    {
        if (await Send(entity, ability, command))
            Report("EndSnedMessageToServer", "chestId", entity);
    }

    void Report(string what, string of, ulong number) => Trace.PostEvent(what, $"{DayTimeManager.GetServerTimeSeconds()}", new Dictionary<string, string>
    {
        ["instanceId"] = $"{SceneManager.DungeonId}", ["sceneId"] = $"{SceneManager.MainSceneCfgId}", [of] = $"{number}",
        ["position"] = FormattableString.Invariant($"{player.Transform.Position}"),
    });

    async Task<bool> Send(ulong entity, int ability, int command) => command != 0 && (await NetCmd.StartAbility(new StartAbilityReq
    {
        AbilityId = ability, CasterEntity = player.NetId, CommandId = command,
        Target = new GASTargetProto { TargetType = GASTargetType.Entity, Entity = entity },
    })).IsOk();
}
