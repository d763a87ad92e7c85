using Engine.Drawing;

namespace CitySim.Core;

/// <summary>
/// Destroys entities at the start of the frame: those marked for removal at once, those too far away as soon as the player doesn't see
/// them.
/// </summary>
[UpdateIn<DestroyGroup>(Place.First)]
public sealed class PoolEntitySystem : GameSystem
{
    Query leaving = null!;

    /// <summary>
    /// Distance in metres from the camera beyond which simulated cars and people are no longer drawn, but replaced by cheaper ones.
    /// </summary>
    public const float Sight = 300;

    /// <summary>Returns whether the player sees a box of 8 m around this place. False if there is no camera.</summary>
    public static bool IsSeen(Vector3 place) => Camera.Main is { } camera
        && Vector3.DistanceSquared(camera.Transform.Position, place) < Sight * Sight && Graphics.Sees(Bounds.Around(place, new Vector3(4)));

    protected override void OnCreate() =>
        leaving = Require(Query().Present<PooledEventTag>().Any<PooledEventTag, CulledEventTag>().All<LocalTransform>());

    protected override void OnUpdate()
    {
        var commands = Commands<BeginInitializationCommands>();
        foreach (var rows in leaving)
        {
            var transforms = rows.Read<LocalTransform>();
            foreach (var i in rows)
                if (rows.IsOn<PooledEventTag>(i) || !IsSeen(transforms[i].Position))
                    commands.Destroy(rows.Entities[i]);
        }
    }
}
