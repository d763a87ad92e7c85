using CitySim.Crowd;
using CitySim.Damage;
using Engine.Physics;

namespace CitySim.Npcs;

/// <summary>Moves officers and other controlled characters on foot, facing where they go or aim.</summary>
[UpdateIn<FrameEndGroup>, After<NpcInputSystem>]
public sealed class NpcControllerSystem : GameSystem
{
    /// <summary>Lowest walking speed in metres per second.</summary>
    const float WalkingSpeed = 1.8f;

    /// <summary>Factor for the speed when walking backwards.</summary>
    const float BackwardPenaltySpeed = 0.7f;

    /// <summary>Rate per second at which a character reaches the wanted speed.</summary>
    const float LerpSpeed = 5;

    /// <summary>Rate per second at which a character stops.</summary>
    const float StopSpeed = 20;

    /// <summary>Rate per second at which a character turns.</summary>
    const float Turning = 9;

    /// <summary>Falling speed in metres per second.</summary>
    const float FallSpeed = 9.81f;

    /// <summary>Height in metres above the ground from which a character falls instead of stepping down.</summary>
    const float FallingDistance = 2;

    /// <summary>Angle in radians between aim and movement above which a character walks backwards.</summary>
    const float Backwards = 99 * Angles.ToRadians;

    static readonly int solid = Layers.Mask("Grounds", "Bridges", "Default");

    Query npcs = null!;

    protected override void OnCreate() =>
        Require(npcs = Query().All<InputComponent, NpcMovementComponent, LocalTransform, AliveTag>().None<InCarComponent>());

    protected override void OnUpdate()
    {
        foreach (var rows in npcs)
        {
            var inputs = rows.Read<InputComponent>();
            var movements = rows.Write<NpcMovementComponent>();
            var transforms = rows.Write<LocalTransform>();
            foreach (var i in rows)
            {
                Stand(ref transforms[i].Position, ref movements[i].IsFalling);
                var speed = movements[i].IsFalling ? 0 : Move(inputs[i], ref movements[i], ref transforms[i]);
                if (!rows.Has<AnimationStateComponent>())
                    continue;
                var isReloading = rows.Has<WeaponComponent>() && rows.Read<WeaponComponent>()[i].Weapon.IsReloading;
                ref var animation = ref rows.Write<AnimationStateComponent>()[i];
                var move = Time.Now < animation.FlinchesUntil ? CrowdMove.Flinch : movements[i].IsFalling ? CrowdMove.InAir
                    : MoveAt(speed, isAiming: inputs[i].ShootDirection != default, isReloading);
                World.System<PedestrianMovementSystem>().Poses?.Advance(ref animation, rows.Read<PedestrianSkinComponent>()[i].Figure, move,
                    speed, Time.Delta);
            }
        }
    }

    /// <summary>Returns the movement for a speed, which is negative when walking backwards.</summary>
    static CrowdMove MoveAt(float speed, bool isAiming, bool isReloading) => MathF.Abs(speed) switch
    {
        > WalkingSpeed * 1.2f => isAiming ? CrowdMove.RunAiming : CrowdMove.Run,
        <= 0.1f when isReloading => CrowdMove.Reload,
        var slow => isAiming ? CrowdMove.Aim : slow > 0.1f ? CrowdMove.Walk : CrowdMove.Stand,
    };

    /// <summary>Puts a character on the ground: up a step at once, down at falling speed.</summary>
    static void Stand(ref Vector3 place, ref bool isFalling)
    {
        var isOverGround = PhysicsWorld.Ray(place + Vector3.UnitY, -Vector3.UnitY, out var hit, 200, solid, TriggerRule.Ignore);
        if (!isOverGround)
            return;
        var air = place.Y - hit.Point.Y;
        isFalling = air > (isFalling ? 0.1f : FallingDistance);
        place.Y = MathF.Max(hit.Point.Y, place.Y - FallSpeed * Time.Delta);
    }

    /// <summary>Moves a character and returns the speed in metres per second, which is negative when walking backwards.</summary>
    static float Move(in InputComponent input, ref NpcMovementComponent movement, ref LocalTransform place)
    {
        var way = new Vector3(input.MovingInput.X, 0, input.MovingInput.Y);
        var aim = input.ShootDirection with { Y = 0 };
        var facing = aim.LengthSquared() > 1e-6f ? aim : way;
        var goesBack = facing != way && way != default
            && Vector3.Dot(Vector3.Normalize(way), Vector3.Normalize(aim)) < MathF.Cos(Backwards);
        var target = way == default ? 0 : Math.Clamp(way.Length(), 0.3f, 1) * (goesBack ? -1 : 1);
        ref var current = ref movement.CurrentForwardLerp;
        if (current * target < 0)
            current = -current;
        current += (target - current) * MathF.Min((target == 0 ? StopSpeed : LerpSpeed) * Time.Delta, 1);
        if (facing != default)
            place.Rotation = Quaternion.Slerp(place.Rotation, Quaternion.CreateFromYawPitchRoll(MathF.Atan2(facing.X, facing.Z), 0, 0),
                MathF.Min(Turning * Time.Delta, 1));
        if (way == default)
            return 0;
        var top = movement.RunningSpeed * (goesBack ? BackwardPenaltySpeed : 1);
        var speed = WalkingSpeed + MathF.Abs(current) * (top - WalkingSpeed);
        place.Position += way * (speed * Time.Delta);
        return speed * way.Length() * (goesBack ? -1 : 1);
    }
}
