using Veyra.Protocol;

namespace Veyra.World.Npcs;

/// <summary>Handles what happens between the local player and NPCs: greetings, gifts, collisions, and animals that take fright.</summary>
public sealed class PlayerInteractWithNpcComp : Comp, IUpdate
{
    /// <summary>Distance in metres within which the player can talk to an NPC.</summary>
    const float Talk = 2;

    /// <summary>Distance in metres within which NPCs look at the player.</summary>
    const float Look = 4;

    /// <summary>Distance in metres within which the player bumps into an NPC.</summary>
    const float Touch = 0.75f;

    /// <summary>Distance in metres within which NPCs react to a player who approaches.</summary>
    const float Coming = 2;

    /// <summary>Distance in metres within which NPCs watch the player dance.</summary>
    const float Audience = 15;

    /// <summary>Distance in metres within which a running player startles animals.</summary>
    const float Flock = 3.4f;

    /// <summary>Speed in metres per second from which the player bumps into NPCs.</summary>
    const float Runs = 2.5f;

    /// <summary>Speed in metres per second from which NPCs step aside.</summary>
    const float Sprints = 5;

    /// <summary>Distance in metres within which a patrolling NPC feels followed.</summary>
    const float Tail = 3;

    /// <summary>Seconds for which an NPC must be followed until it turns round for the first time.</summary>
    const double Notices = 5;

    /// <summary>Seconds until an NPC that is still being followed turns round again.</summary>
    const double NoticesAgain = 20;

    readonly Dictionary<ulong, double> tails = [];
    readonly HashSet<MonsterController> audience = [];
    readonly Dictionary<ulong, double> refusals = [];
    PlayerController player = null!;
    double busyUntil;

    public MonsterController? AimedInteractNpc { get; private set; }

    /// <summary>
    /// True if the player holds an item that the NPC may accept. False for the NPC of the current mission, who is talked to instead.
    /// </summary>
    public bool CanGive => player.HoldComp.Current != null && AimedInteractNpc.Alive() is { } npc && !PlayerManager.IsGoal(npc.NetId)
        && (!refusals.TryGetValue(npc.NetId, out var until) || Time.Now > until);

    public void OnUpdate(float dt)
    {
        var isOnFoot = player.FsmComp.CurrentState is MoveState;
        var isDancing = player.FsmComp.CurrentState is PoseState;
        var speed = player.Motor.Velocity with { Y = 0 };
        // A player who is led to a seat doesn't push away whoever sits beside it.
        var bumps = speed.Length() > Runs && !player.PlayerNewInteractComp.IsBusy;
        MonsterController? nearest = null;
        var least = Talk;
        if (!isDancing)
            audience.Clear();
        foreach (var npc in MonsterManager.MonsterMap.Values)
        {
            if (npc.Alive() == null || !npc.IsInit || npc.Data is not { IsDisposed: false })
                continue;
            var way = npc.Transform.Position - player.Transform.Position;
            var distance = way.Length();
            if (npc.AnimalComp is { } animal)
            {
                if (distance < Flock && speed.Length() > Runs)
                    animal.Startle(player.Transform.Position);
                continue;
            }
            Watch(npc, distance);
            Follow(npc, distance);
            if (distance > Audience || npc.FsmComp.CurrentState is not { IsFree: true })
                continue;
            if (isDancing && npc.IsHumanoid && audience.Add(npc))
                Tell(npc, FastReflexType.PlayerDance);
            if (!isOnFoot || distance > Coming || MathF.Abs(way.Y) > 1)
                continue;
            var ahead = distance < 0.01f ? 1 : Vector3.Dot(way / distance, player.Transform.Forward);
            if (npc.IsHumanoid && bumps && !npc.TransformComp.KeepsPlace && Vector3.Dot(way, speed) > 0 && Meet(npc, speed))
                continue;
            // The goal of a mission comes first, even beside the player or behind him.
            var isGoal = PlayerManager.IsGoal(npc.NetId);
            var rank = isGoal ? 0 : distance;
            if ((isGoal || ahead > 0.5f) && rank < least && Time.Now > busyUntil && npc.IsHumanoid
                && npc.Data.MonsterInfo?.Target is null or 0)
                (nearest, least) = (npc, rank);
        }
        if (nearest == AimedInteractNpc)
            return;
        AimedInteractNpc = nearest;
        EventManager.SendEvent(NpcEvents.ShowNpcInteractUI, nearest);
    }

    /// <summary>Greets the selected NPC, or offers it the item in the player's hand.</summary>
    public void Interact()
    {
        if (AimedInteractNpc.Alive() is not { } npc)
            return;
        busyUntil = Time.Now + 2;
        var way = npc.Transform.Position - player.Transform.Position;
        player.Motor.SetRotation(Angles.Looking(way with { Y = 0 }, Vector3.UnitY), bypassInterpolation: false);
        if (CanGive)
            Give(npc, player.HoldComp.Current!.SlotIndex).Forget();
        else
            NetCmd.StartInteractToNpc(new StartInteractToNpcReq { InteractedEntity = npc.NetId }).Forget();
    }

    protected override void OnAdd(ICompOwner owner) => player = ((InteractCompNew)owner).Owner;

    protected override void OnClear()
    {
        AimedInteractNpc = null;
        audience.Clear();
        refusals.Clear();
        tails.Clear();
    }

    async Task Give(MonsterController npc, int cell)
    {
        player.HoldComp.HoldOut();
        var answer = await NetCmd.GiveHandholdToNpc(new GiveHandholdToNpcReq { HandholdCellIndex = cell, NpcEntity = npc.NetId });
        if (!answer.IsOk() || answer.Data.IsReceive)
            return;
        refusals[npc.NetId] = Time.Now + PeopleRules.Refusal;
        if (npc.Alive() != null)
            EventManager.SendEvent(NpcEvents.GiftRefused, npc);
    }

    /// <summary>Lets the NPC step aside if it sees the running player, or be bumped into. Returns true if either happened.</summary>
    bool Meet(MonsterController npc, Vector3 speed)
    {
        var sees = player.Transform.IsInFront(npc.Transform);
        // The player's position is predicted two frames ahead, because the NPC's collider stops the player before the bodies touch.
        var soon = player.Transform.Position + speed * (2 * Time.StepLength);
        if (Vector3.Distance(soon, npc.Transform.Position) < Touch)
        {
            if (npc.SyncStateComp.TryChangeToFastReflexSubState(FastReflexType.Collision, player.NetId))
            {
                npc.FsmComp.Bump(player.Transform.Position);
                AudioManager.Play3DAudioAt("Player_Hit", npc.Object);
            }
            return true;
        }
        if (!sees || speed.Length() < Sprints
            || !npc.SyncStateComp.TryChangeToFastReflexSubState(FastReflexType.PlayerSprint, player.NetId))
            return false;
        var side = Vector3.Normalize(new Vector3(speed.Z, 0, -speed.X));
        var away = Vector3.Dot(side, npc.Transform.Position - player.Transform.Position) < 0 ? -0.8f : 0.8f;
        npc.FsmComp.Dodge(player.Transform.Position, side * away,
            isFast: false);
        return true;
    }

    void Follow(MonsterController npc, float distance)
    {
        if (distance > Tail)
            tails.Remove(npc.NetId);
        else if (!tails.TryGetValue(npc.NetId, out var due))
            tails[npc.NetId] = Time.Now + Notices;
        else if (Time.Now > due && npc.SyncStateComp.IsOnRound)
        {
            tails[npc.NetId] = Time.Now + NoticesAgain;
            Tell(npc, FastReflexType.Tail);
        }
    }

    /// <summary>Turns the NPC's head to the head of a player who is near.</summary>
    void Watch(MonsterController npc, float distance)
    {
        if (npc.LookAtIK.Alive() is not { } gaze)
            return;
        var isSeen = distance < Look && npc.FsmComp.CurrentState is { IsDown: false };
        gaze.Weight = isSeen ? 0.9f : 0;
        // The gaze is measured from the joint of the neck, so it meets the player's eyes if it points at the same joint.
        gaze.Target = player.AnimationComp.LayerPlayer.Bone("Head");
    }

    void Tell(MonsterController npc, FastReflexType type) => NetCmd.EnterFastReflex(new FastReflexReq
    {
        ReflexEntity = npc.NetId, InduceReflexEntity = player.NetId, StressResponseType = type,
        ReflexEntityPos = npc.Transform.Position.ToNetVec3(),
    });
}
