/*
 * Moves the crosshair once per update, using the shoot direction that PlayerInputSystem has just
 * written. Aim picks the place and scale, and PlayerMobTargetSystem later reads that place as the
 * companions' target.
 */
using CitySim.Bridge;
using CitySim.Npcs;

namespace CitySim.Gameplay;

/// <summary>
/// Places the crosshair where the player aims, or on a target near that direction. Without aim, it is hidden far below the ground.
/// </summary>
[UpdateIn<FrameStartGroup>, After<PlayerInputSystem>]
public sealed class PlayerTargetSystem : GameSystem
{
    static readonly Vector3 away = new(0, -100, 0);

    Query player = null!, crosshairs = null!, targets = null!;

    protected override void OnCreate()
    {
        Require<Config<GeneralSettingData>>();
        Require(player = Query().All<PlayerTag, InputComponent, LocalTransform>());
        Require(crosshairs = Query().All<CrossHairComponent, LocalTransform>());
        // Not required, because the player can also aim when there are no targets.
        targets = Query().All<PlayerTargetComponent, LocalTransform>();
    }

    protected override void OnUpdate()
    {
        var settings = World.Config<GeneralSettingData>();
        var aim = World.Read<InputComponent>(player.First).ShootDirection;
        var (place, scale) = aim == default ? (away, 1) : Aim(settings, World.Read<LocalTransform>(player.First).Position, aim);
        foreach (var rows in crosshairs)
            foreach (var i in rows)
            {
                rows.Write<CrossHairComponent>()[i].TargetScale = scale;
                rows.Write<LocalTransform>()[i] = new LocalTransform(place, Quaternion.Identity, scale);
            }
    }

    (Vector3 Place, float Scale) Aim(GeneralSettingData settings, Vector3 from, Vector3 direction)
    {
        // The mouse already gives a point, so neither the direction nor the targets matter here.
        if (settings.ShootDirectionSource == ShootDirectionSource.Mouse)
            return (World.System<PlayerInputSystem>().Input.FireInput with { Y = settings.DefaultAimPointYPosition }, 1);
        // The nearest distance starts at the allowed maximum, so it serves as range limit and as
        // best match so far. If no target qualifies, the point straight ahead remains.
        var (place, scale, nearest) = (from + direction * settings.DefaultAimPointDistance, 1f, settings.MaxTargetDistance);
        if (settings.ShootDirectionSource == ShootDirectionSource.CrossHair)
            foreach (var rows in targets)
                foreach (var i in rows)
                {
                    var way = (rows.Read<LocalTransform>()[i].Position - from) with { Y = 0 };
                    // Both vectors have length 1, so their dot product is the cosine of the angle
                    // between them, and a larger value means a smaller angle. With a capture angle
                    // of 60 degrees, it must exceed 0.5. The check for zero distance comes first,
                    // as it guards the division.
                    if (way.Length() is var distance && distance > 0 && distance < nearest
                        && Vector3.Dot(way / distance, direction) > MathF.Cos(settings.MaxCaptureAngle * Angles.ToRadians))
                        (place, scale, nearest) = (from + way, rows.Read<PlayerTargetComponent>()[i].ScaleRadius, distance);
                }
        // The height is fixed, whatever the height of the player or target.
        return (place with { Y = settings.DefaultAimPointYPosition }, scale);
    }
}
