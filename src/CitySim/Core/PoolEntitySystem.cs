using Engine.Drawing;

namespace CitySim.Core;

/// Removes who is done, early in the frame, and who is too far away, as soon as the player doesn't see him.
[UpdateIn<DestroyGroup>(Place.First)]
public sealed class PoolEntitySystem : GameSystem
{
    Query leaving = null!;

    /// Metres from the camera beyond which others stand in for those who live here.
    public const float Sight = 300;

    /// Room for anything that comes and goes by itself. Without a camera nobody sees anything.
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
