using Engine.Assets;
using Engine.Physics;

namespace PicturesTests.Walking;

/// <summary>The player at the city's quay, without the rest of the city.</summary>
static class Seaside
{
    static PlayerController Player => TestGround.Player;

    /// <summary>Opens the stage and returns the ways out of the water.</summary>
    internal static Vector3[] Enter()
    {
        var content = PictureTest.BuildContent();
        Stage.Open(320, 180);
        TestGround.Enter(content, new Vector3(0, 0.2f, -380));
        var ground = AssetStore.Default.LoadNow("Scene/City/Ground/City_Ground.prefab").Get<Template>()!.Instantiate();
        return [.. ground.Transform.Children.Where(static child => child.Object.Name == "WayOut").Select(static child => child.Position)];
    }

    internal static void Put(Vector3 place)
    {
        Player.Motor.SetPosition(place with { Y = MathF.Max(place.Y, GroundAt(place) + 0.1f) });
        TestGround.Hold("", 0.5);
    }

    internal static void Head(Vector3 goal) => Player.MoveComp.SetCustomForward((goal - Player.Transform.Position) with { Y = 0 });

    /// <summary>Returns the height of the uppermost ground at a place, or -40 where there is none.</summary>
    internal static float GroundAt(Vector3 place) =>
        PhysicsWorld.Ray(place with { Y = 12 }, -Vector3.UnitY, out var hit, 40, Layers.Mask("Grounds")) ? hit.Point.Y : -40;
}
