using Quaternion = System.Numerics.Quaternion;

namespace Veyra.World.Npcs;

/// <summary>Moves an NPC's body to its synchronised pose. Pushes shift the body sideways for a moment, after which it returns.</summary>
public sealed class MonsterTransformComp : Comp, IUpdate
{
    /// <summary>Seconds for which a pushed NPC keeps its offset.</summary>
    const float Rest = 0.4f;

    /// <summary>Seconds after a push until the NPC is back at its synchronised position.</summary>
    const float Return = 2;

    /// <summary>Turning speed in degrees per second.</summary>
    const float TurnSpeed = 300;

    /// <summary>Distance in metres above which a change of position is shown as a jump instead of a movement.</summary>
    const float Leap = 3;

    /// <summary>Distance in metres within which a walking NPC notices a player in its way.</summary>
    const float Foresight = 1.8f;

    /// <summary>Sideways distance in metres that a walking NPC keeps from the player.</summary>
    const float Room = 0.7f;

    /// <summary>Speed of a step aside in metres per second.</summary>
    const float Step = 1.2f;

    /// <summary>Speed in metres per second from which an NPC is walking.</summary>
    const float SlowestWalk = 0.5f;

    /// <summary>Minimum distance in metres between the centres of two bodies.</summary>
    const float Width = 0.5f;

    /// <summary>Minimum distance in metres to an opponent in a fist fight.</summary>
    const float Arm = 0.85f;

    MonsterController owner = null!;
    Vector3 aside;
    float sincePush;

    /// <summary>Smoothed speed over the ground in metres per second, including pushes.</summary>
    public float Speed { get; private set; }

    /// <summary>Direction to face in degrees; null to face along the path.</summary>
    public float? Heading { get; set; }

    /// <summary>Height above the ground in metres.</summary>
    public float Height { get; set; }

    /// <summary>True while the NPC sits at its place or lies on the ground.</summary>
    internal bool KeepsPlace => owner.IsDead || owner.FsmComp?.CurrentState is { IsDown: true }
        || owner is { SyncStateComp.IsAtRest: true, NpcCreatorCfg.trafficGnerateType: Config.ConfigEnum.NpcGenerateType.SitNpc };

    /// <summary>True while the NPC walks somewhere else, for example home after a fight, but not towards an opponent.</summary>
    bool IsOnWay => owner.SyncStateComp.CurrentState == Protocol.NpcSyncState.Override && Speed > SlowestWalk
        && owner.Data!.MonsterInfo!.Target == 0;

    /// <summary>Moves the body along the ground for one frame. Walls stop it.</summary>
    public void Push(Vector3 velocity)
    {
        var from = owner.Transform.Position;
        var step = velocity with { Y = 0 } * Time.Delta;
        sincePush = 0;
        if (!IsKnown(from) || NavmeshManager.Ways.Mesh.IsFree(from, from + step))
            aside += step;
    }

    /// <summary>Accepts the current position as the new origin, without moving back.</summary>
    public void StayHere() => aside = default;

    public void OnUpdate(float deltaTime)
    {
        if (owner.SyncStateComp.Pose is not { } pose || owner.FsmComp?.CurrentState is { IsCarried: true })
            return;
        var was = owner.Transform.Position;
        if (owner.SyncStateComp.HasChanged)
        {
            // Another source controls the position now. The difference becomes an offset that fades out.
            aside = (was - pose.Place) with { Y = 0 };
            if (aside.Length() > Leap)
                aside = default;
            sincePush = Rest;
        }
        MakeRoom(PlayerManager.PlayerTransform, pose.Place);
        foreach (var ped in PedManager.PedList.Values)
            MakeRoom(ped.Alive()?.Transform, pose.Place);
        sincePush += deltaTime;
        if (sincePush > Rest)
            aside *= MathF.Max(1 - deltaTime / MathF.Max(Return - sincePush, deltaTime), 0);
        var yaw = YawOf(owner.Transform.Forward);
        var turn = Math.Clamp(Core.Angles.Difference(yaw, Heading ?? pose.Yaw), -TurnSpeed * deltaTime, TurnSpeed * deltaTime);
        var rotation = Quaternion.CreateFromYawPitchRoll((yaw + turn) * Core.Angles.ToRadians, 0, 0);
        owner.Transform.SetPose(pose.Place + aside + Vector3.UnitY * Height, rotation);
        var way = owner.Transform.Position - was;
        if (deltaTime > 0)
            Speed = AnimationComp.Ease(Speed, new Vector2(way.X, way.Z).Length() / deltaTime, 0.2f, deltaTime);
    }

    internal static float YawOf(Vector3 way) => MathF.Atan2(way.X, way.Z) * Core.Angles.ToDegrees;

    void MakeRoom(Transform? other, Vector3 place)
    {
        if (other == null || other.Position - owner.Transform.Position is var to && MathF.Abs(to.Y) > 1.5f)
            return;
        if (owner.SyncStateComp.IsOnRound || IsOnWay)
            Pass(to);
        else if (!KeepsPlace)
            StandBeside(to with { Y = 0 }, ((other.Position - place) with { Y = 0 }).Length());
    }

    /// <summary>Steps aside for a player who stands in the way of the walking NPC.</summary>
    void Pass(Vector3 to)
    {
        var (ahead, right) = (owner.Transform.Forward, owner.Transform.Right);
        if (Vector3.Dot(to, ahead) is > -0.3f and < Foresight && Vector3.Dot(to, right) is var side && MathF.Abs(side) < Room)
            Push(right * (side > 0 ? -Step : Step));
    }

    /// <summary>Steps back from a player who stands on the NPC's place or close to it.</summary>
    void StandBeside(Vector3 to, float fromPlace)
    {
        var width = owner.Data!.MonsterInfo!.Target != 0 ? Arm : Width;
        if (fromPlace > width + 0.1f)
            return;
        sincePush = 0;
        var gap = to.Length();
        if (gap > 0.01f && gap < width)
            Push(to / -gap * Step);
    }

    protected override void OnAdd(ICompOwner owner) => this.owner = (MonsterController)owner;

    protected override void OnClear()
    {
        aside = default;
        Speed = sincePush = Height = 0;
        Heading = null;
    }

    /// <summary>Returns false where the navigation mesh has no ground, as in some rooms.</summary>
    static bool IsKnown(Vector3 place) => NavmeshManager.Ways.Mesh.IsFree(place, place);
}
