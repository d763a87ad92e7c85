using Quaternion = System.Numerics.Quaternion;

namespace Veyra.World.Npcs;

/// Puts him where he is on the server's timeline. Whoever pushes him, pushes him aside from there, and soon he is back.
public sealed class MonsterTransformComp : Comp, IUpdate
{
    /// Seconds for which he stays where he was pushed, and until he is back where he belongs.
    const float Rest = 0.4f, Return = 2;

    /// Degrees a second at which he turns, and metres beyond which he has been put elsewhere.
    const float TurnSpeed = 300, Leap = 3;

    /// Metres: so far ahead he sees who stands in his way, and so wide he passes him. Metres a second of a step aside.
    const float Foresight = 1.8f, Room = 0.7f, Step = 1.2f;

    /// Metres from the middle of one body to that of the next, and to whom one boxes with.
    const float Width = 0.5f, Arm = 0.85f;

    MonsterController owner = null!;
    Vector3 aside;
    float sincePush;

    /// Metres a second over the ground, as he is seen to move.
    public float Speed { get; private set; }

    /// Where he looks instead of where he goes, in degrees; null for that.
    public float? Heading { get; set; }

    /// Metres that he is above the ground.
    public float Height { get; set; }

    /// He sits on his bench, or lies on the ground.
    bool KeepsPlace => owner.FsmComp?.CurrentState is { IsDown: true }
        || owner is { SyncStateComp.IsAtRest: true, NpcCreatorCfg.trafficGnerateType: Config.ConfigEnum.NpcGenerateType.SitNpc };

    /// Moves him for one step along the ground, beside his way. A wall stops him.
    public void Push(Vector3 velocity)
    {
        var from = owner.Transform.Position;
        var step = velocity with { Y = 0 } * Time.Delta;
        sincePush = 0;
        if (!IsKnown(from) || NavmeshManager.Ways.Mesh.IsFree(from, from + step))
            aside += step;
    }

    /// From here on he starts anew, wherever he was pushed.
    public void StayHere() => aside = default;

    public void OnUpdate(float deltaTime)
    {
        if (owner.SyncStateComp.Pose is not { } pose || owner.FsmComp?.CurrentState is { IsCarried: true })
            return;
        var was = owner.Transform.Position;
        if (owner.SyncStateComp.HasChanged)
        {
            // Whoever moves him now has him a little elsewhere.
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
        owner.Transform.SetPose(pose.Place + aside + Vector3.UnitY * Height, Quaternion.CreateFromYawPitchRoll((yaw + turn) * Core.Angles.ToRadians, 0, 0));
        var way = owner.Transform.Position - was;
        if (deltaTime > 0)
            Speed = AnimationComp.Ease(Speed, new Vector2(way.X, way.Z).Length() / deltaTime, 0.2f, deltaTime);
    }

    internal static float YawOf(Vector3 way) => MathF.Atan2(way.X, way.Z) * Core.Angles.ToDegrees;

    void MakeRoom(Transform? other, Vector3 place)
    {
        if (other == null || other.Position - owner.Transform.Position is var to && MathF.Abs(to.Y) > 1.5f)
            return;
        if (owner.SyncStateComp.IsOnRound)
            Pass(to);
        else if (!KeepsPlace)
            StandBeside(to with { Y = 0 }, ((other.Position - place) with { Y = 0 }).Length());
    }

    /// Who walks goes round a player who stands.
    void Pass(Vector3 to)
    {
        var (ahead, right) = (owner.Transform.Forward, owner.Transform.Right);
        if (Vector3.Dot(to, ahead) is > -0.3f and < Foresight && Vector3.Dot(to, right) is var side && MathF.Abs(side) < Room)
            Push(right * (side > 0 ? -Step : Step));
    }

    /// A player is on his place, or so many metres from it, and he doesn't stand in him.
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

    /// Some rooms have no ground for ways.
    static bool IsKnown(Vector3 place) => NavmeshManager.Ways.Mesh.IsFree(place, place);
}
