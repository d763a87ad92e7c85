/*
 * Keeps one named set of air walls in the scene, switched by name and emptied when the player
 * despawns. A change clears the old boxes at once, then loads the new set and builds a collider
 * and a hidden mesh for each wall. Every frame, the player's distance to each box decides whether
 * its mesh is drawn; the colliders aren't touched.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Physics;

namespace Veyra.World.City;

/// <summary>Builds the air walls that the server names. They block players and vehicles, and become visible from close by.</summary>
public sealed class InvisibleWallManager : BaseManager<InvisibleWallManager>
{
    const float SeenWithin = 5;

    static readonly Color32 glow = new(255, 178, 36, 46);

    readonly List<(MeshRenderer Picture, Vector3 HalfSize)> walls = [];
    string shown = "";

    /// <summary>Replaces the current walls by the set of this name. An empty name removes them.</summary>
    public static void InvisibleWallUpdate(string name)
    {
        if (p_instance is { } manager && manager.shown != name)
            manager.Show(name).Forget();
    }

    protected override Task OnInit()
    {
        Listen(SceneEvents.AirWall, InvisibleWallUpdate);
        Listen(PlayerEvents.PlayerDespawn, static () => InvisibleWallUpdate(""));
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (walls.Count == 0 || PlayerManager.PlayerTransform is not { } player)
            return;
        foreach (var (picture, half) in walls)
        {
            // Undoing the wall's rotation puts the player in the box's own axes, where half sizes
            // apply directly.
            var place = Vector3.Transform(player.Position - picture.Transform.Position, Quaternion.Inverse(picture.Transform.Rotation));
            // On each axis only the part beyond the half size counts, so inside the box the
            // distance is 0. With a half width of 2, a player 6 from the centre along that axis is
            // 4 away, and 16 < 25 shows the wall.
            picture.IsEnabled = Vector3.Max(Vector3.Abs(place) - half, Vector3.Zero).LengthSquared() < SeenWithin * SeenWithin;
        }
    }

    protected override void OnShutdown() => Clear();

    async Task Show(string name)
    {
        shown = name;
        Clear();
        // Another name may have been requested during the load; the outdated set is then dropped.
        if (name == "" || await LoaderManager.LoadAssetAsync<AirWallBoxes>($"AirWalls/{name}.asset") is not { } boxes || shown != name)
            return;
        foreach (var wall in boxes.Walls)
        {
            var body = new SceneObject("Air wall") { Layer = Layers.Find("InvisibleWall") };
            body.Transform.Position = wall.Center;
            body.Transform.Rotation = Angles.ToRotation(new Vector3(0, wall.Heading, 0));
            body.Add<BoxCollider>().Size = wall.Size;
            var picture = body.Add<MeshRenderer>();
            var mesh = new Mesh(MeshBuilder.Box(wall.Size, glow), "air wall");
            (picture.Mesh, picture.Material, picture.IsEnabled) = (mesh, Material.Pane, false);
            walls.Add((picture, wall.Size / 2));
        }
    }

    void Clear()
    {
        foreach (var (picture, _) in walls)
            picture.Object.Destroy();
        walls.Clear();
    }
}
