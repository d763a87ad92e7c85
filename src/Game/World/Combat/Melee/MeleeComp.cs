using CitySim.Core;
using CitySim.Damage;
using CitySim.Weapons;
using Engine.Animation;
using Veyra.Mirrors;

namespace Veyra.World.Combat;

/// <summary>
/// The local player's blows, with bare fists or a bat. One press starts a blow, another press at the right moment continues the combo, and
/// a running player pushes. A timeline plays the blows.
/// </summary>
public sealed class MeleeComp : Comp, IUpdate
{
    /// <summary>Timeline of all blows without a weapon.</summary>
    const int Blows = 1038190;

    /// <summary>Timeline of all blows with a bat.</summary>
    const int BatBlows = 1038191;

    /// <summary>Name of the push in both timelines.</summary>
    const string Push = "Push";

    /// <summary>Angle in degrees to each side within which a blow hits.</summary>
    const float Width = 50;

    /// <summary>Distance in metres within which the player turns to a target.</summary>
    const float Turning = 2;

    /// <summary>Length in metres of the step with each blow.</summary>
    const float Step = 0.35f;

    /// <summary>Duration in seconds of the step with each blow.</summary>
    const float StepTime = 0.14f;

    /// <summary>Distance to the target in metres below which no step is needed with fists.</summary>
    const float Near = 0.85f;

    /// <summary>Distance to the target in metres below which no step is needed with a bat.</summary>
    const float NearForBat = 1.2f;

    /// <summary>Seconds for which both fighters freeze when a blow hits.</summary>
    const float Still = 0.06f;

    /// <summary>Speed in metres per second from which a blow becomes a push.</summary>
    const float Runs = 2.5f;

    PlayerController player = null!;
    Vector3 direction;
    float stepLeft, stillLeft;
    bool wasPressed, canMove;
    string further = "";
    int staggers, count;
    double staggeredAt, steadyUntil;
    NetEntity? held;

    public bool IsStriking { get; private set; }

    /// <summary>Velocity and direction during a blow; null while the player can move freely.</summary>
    internal (Vector3 Velocity, Vector3 Direction)? Motion =>
        IsStriking && !canMove ? (stepLeft > 0 && stillLeft <= 0 ? direction * (Step / StepTime) : default, direction) : null;

    bool HasBat => player.WeaponComp.InHandWeapon is MeleeWeapon;

    bool CanStrike => player.FsmComp is { CurrentState: MoveState, CanOccupyHandsState: true } && player.HoldComp.Current == null
        && player.GunFightComp.HeldGun == null && player.TimelineComp.TimelineDirectorState != Veyra.Protocol.TimelineDirectorState.Playing;

    public void OnUpdate(float dt)
    {
        var isPressed = player.InputComp.IsAttack;
        if (isPressed && !wasPressed)
        {
            player.EventComp.SendEvent(EntityEventId.OnSkillInput);
            if (!IsStriking && CanStrike)
                Begin();
        }
        wasPressed = isPressed;
        stepLeft -= dt;
        if (stillLeft > 0 && (stillLeft -= dt) <= 0)
            GoOnMoving();
        if (IsStriking && (player.FsmComp.CurrentState is not MoveState || canMove && player.InputComp.IsMoving))
            End();
    }

    /// <summary>
    /// Continues with the next blow. Its name is sent to other clients together with a counter, so that they notice when the same blow
    /// follows itself.
    /// </summary>
    internal void GoOn(string name)
    {
        further = $"{name} {++count}";
        canMove = false;
        Aim();
    }

    /// <summary>Returns the nearest target within reach, in front of the player; null if none.</summary>
    internal NetEntity? FindTarget(float reach) => FindTarget(reach, direction);

    NetEntity? FindTarget(float metres, Vector3 ahead)
    {
        NetEntity? nearest = null;
        var least = metres;
        foreach (var npc in MonsterManager.MonsterMap.Values)
            if (npc.Alive() != null && npc.FsmComp?.CurrentState is { IsDown: false } and not HumanDrivingSubState)
                Look(npc);
        foreach (var ped in PedManager.PedList.Values)
            if (ped.Alive() != null && ped.FsmComp.CurrentState is { } state and not (PedDeadState or PedSeatedStateBase or PedCrashState))
                Look(ped);
        return nearest;

        void Look(NetEntity other)
        {
            var way = other.Transform.Position - player.Transform.Position;
            if (MathF.Abs(way.Y) > 1.2f)
                return;
            way.Y = 0;
            var distance = way.Length();
            if (distance < least && (distance < 0.2f || Vector3.Dot(way / distance, ahead) > MathF.Cos(Width * Core.Angles.ToRadians)))
                (nearest, least) = (other, distance);
        }
    }

    /// <summary>
    /// Hits a pedestrian in front of the player, who staggers and runs away, but never dies. Returns false if nobody is there.
    /// </summary>
    internal bool StrikeStreets(float reach)
    {
        if (DefaultWorldUtils.DefaultWorld is not { } world)
            return false;
        var from = player.Transform.Position + Vector3.UnitY * 1.2f;
        var streets = world.System<BulletHitSystem>();
        var found = streets.Find(from, from + player.Transform.Forward * (reach + 0.3f), FactionType.Player, out _);
        if (found.IsNone || streets.IsCar(found))
            return false;
        streets.Hit(found, damage: 0, from + player.Transform.Forward * reach, player.Transform.Forward, FactionType.Player);
        return true;
    }

    /// <summary>
    /// Freezes both fighters for a moment and shakes the view. For pedestrians the sound and dust are shown here as well.
    /// </summary>
    internal void OnMet(NetEntity? target)
    {
        if (target == null)
            MeleeReactions.Thump(player.Transform.Position + player.Transform.Forward * 0.6f);
        CameraControlBridge.ShakeCamera(nod, null);
        player.TimelineComp.Director.Alive()?.Speed = 0;
        held = target;
        stillLeft = Still;
        SetSpeed(target, 0);
    }

    /// <summary>Makes the player stagger after a blow. After three in a row the player can't be staggered for a moment.</summary>
    internal void Suffer(bool isSecond)
    {
        if (player.FsmComp.CurrentState is not (MoveState or GunFightState or Rigidize1State or Rigidize2State or CrouchState)
            || Time.Now < steadyUntil)
            return;
        staggers = Time.Now - staggeredAt < 2 ? staggers + 1 : 1;
        staggeredAt = Time.Now;
        if (staggers >= 3)
            (steadyUntil, staggers) = (Time.Now + 1.3, 0);
        End();
        if (isSecond)
            player.FsmComp.ChangeState<Rigidize2State>();
        else
            player.FsmComp.ChangeState<Rigidize1State>();
    }

    internal void BeShoved(Vector3 from, float metres)
    {
        if (player.FsmComp.CurrentState is not (MoveState or GunFightState or StaggerStateBase or CrouchState) || Time.Now < steadyUntil)
            return;
        End();
        var state = player.FsmComp.GetState<PlayerShovedState>()!;
        (state.From, state.Metres) = (from, metres);
        player.FsmComp.ChangeState<PlayerShovedState>();
    }

    internal void PrepareDataForUpload(CustomActionClient custom) => custom.SetMeleeComboInputTargetName(further);

    protected override void OnAdd(ICompOwner owner)
    {
        player = (PlayerController)owner;
        if (player.AnimationEvents is not { } events)
            return;
        events.onEnableMoveInput = () => canMove = true;
        events.onTimelineEnd = End;
    }

    protected override void OnClear()
    {
        IsStriking = false;
        held = null;
    }

    static readonly CameraShakerConfig nod = new()
    {
        enabled = true, shakeTime = 0.16f, enableRotationShake = true, rotationShakeData = new ShakeData { magnitude = 0.5f, speed = 18 },
    };

    void Begin()
    {
        var isPush = player.Motor.Velocity.Length() > Runs;
        player.TimelineComp.Play(HasBat ? BatBlows : Blows, 0);
        if (player.TimelineComp.Director.Alive() is not { IsPlaying: true } director)
            return;
        (IsStriking, canMove, further) = (true, false, "");
        if (isPush && JumpTargetAsset.Jump(director, Push))
            further = $"{Push} {++count}";
        Aim();
    }

    /// <summary>Returns an NPC nearby who attacks the player, from any side; null if none.</summary>
    NetEntity? FindAttacker()
    {
        foreach (var npc in MonsterManager.MonsterMap.Values)
            if (npc.Alive() is { Data.MonsterInfo: { } orders, FsmComp.CurrentState.IsDown: false }
                && orders.Target == DataManager.PlayerEntityId
                && Vector3.Distance(npc.Transform.Position, player.Transform.Position) < Turning)
                return npc;
        return null;
    }

    /// <summary>
    /// Turns the blow to a target: first in the direction of the movement or view, then in front of the player, then to an attacker.
    /// </summary>
    void Aim()
    {
        var input = player.InputComp;
        direction = player.MoveComp.ToWorld(input.IsMoving ? input.MovementXy : Vector2.UnitY);
        stepLeft = StepTime;
        if ((FindTarget(Turning, direction) ?? FindTarget(Turning, player.Transform.Forward) ?? FindAttacker()) is not { } target)
            return;
        var way = (target.Transform.Position - player.Transform.Position) with { Y = 0 };
        if (way.Length() > 0.1f)
            direction = Vector3.Normalize(way);
        if (way.Length() < (HasBat ? NearForBat : Near))
            stepLeft = 0;
    }

    void End()
    {
        if (!IsStriking)
            return;
        IsStriking = false;
        if (stillLeft > 0)
            GoOnMoving();
        player.TimelineComp.Stop();
    }

    void GoOnMoving()
    {
        stillLeft = 0;
        SetSpeed(held, 1);
        held = null;
        player.TimelineComp.Director.Alive()?.Speed = 1;
    }

    static void SetSpeed(NetEntity? body, float speed) => body.Alive()?.Get<LayerPlayer>()?.Speed = speed;
}
