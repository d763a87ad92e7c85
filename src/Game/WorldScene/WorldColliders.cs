/*
 * Keeps the colliders of a square of tiles around a place loaded while that place moves. Open
 * reads the scene's size and creates the component; after that Prepare, or Update once Center is
 * set, calls Refresh with a position. Refresh acts only when the position enters another cell: it
 * drops distant tiles and starts Load for new ones. The tiles dictionary links the two, since Load
 * checks after its await that its id is still there before it builds any objects.
 */
using System.Numerics;
using Engine;
using Engine.Drawing;
using Engine.Physics;
using Veyra.Framework.Manager;
using Veyra.MLogRuntime;

namespace Veyra.WorldScene;

/// Everything solid of the streamed world within some tiles around the player.
[StandIn("the drawing of the tiles, and detail by distance")]
public sealed class WorldColliders : Behaviour
{
    const int TileSize = 64;

    /// Tiles on each side of the one that he is in.
    const int Reach = 2;

    /// <summary>
    /// Keyed by IdOf. Null marks a tile that is still loading, which is what Prepare waits on.
    /// </summary>
    readonly Dictionary<int, SceneObject?> tiles = [];
    readonly List<int> gone = [];
    string folder = "";
    int worldSize;

    /// No cell at first, so that the first step into any is noticed.
    (int, int) cell = (int.MinValue, int.MinValue);

    public Transform? Center { get; set; }

    public static async Task<WorldColliders?> Open(string scene)
    {
        var folder = $"Scene/{scene}";
        if (await LoaderManager.LoadAssetAsync<SceneInfo>($"{folder}/SceneInfo.asset") is not { width: > 0 } info)
        {
            MLog.Error?.Log(LogModule.Scene + "WorldColliders: " + folder + " has no SceneInfo, nothing there is solid");
            return null;
        }
        var world = new SceneObject("WorldColliders").Add<WorldColliders>();
        (world.folder, world.worldSize) = (folder, info.width);
        return world;
    }

    /// Until all tiles around this place are there.
    public async Task Prepare(Vector3 place)
    {
        Refresh(place);
        while (tiles.Values.Any(static tile => tile is null))
            await Frame.Next();
    }

    protected override void Update()
    {
        if (Center.Alive() is { } center)
            Refresh(center.Position);
    }

    void Refresh(Vector3 place)
    {
        var now = (CellOf(place.X), CellOf(place.Z));
        if (now == cell)
            return;
        cell = now;
        // Tiles load up to 2 cells away but go only when more than 3 away, so that stepping back
        // and forth over a border doesn't reload them.
        foreach (var id in tiles.Keys)
            if (Math.Abs(Column(id) - now.Item1) > Reach + 1 || Math.Abs(Row(id) - now.Item2) > Reach + 1)
                gone.Add(id);
        foreach (var id in gone)
        {
            // A tile that is still loading has no object to destroy; removing its key is what
            // makes its Load stop.
            tiles[id].Alive()?.Destroy();
            tiles.Remove(id);
        }
        gone.Clear();
        var count = worldSize / TileSize;
        for (var row = Math.Max(now.Item2 - Reach, 1); row <= Math.Min(now.Item2 + Reach, count); row++)
            for (var column = Math.Max(now.Item1 - Reach, 1); column <= Math.Min(now.Item1 + Reach, count); column++)
                if (tiles.TryAdd(IdOf(column, row), null))
                    Load(IdOf(column, row)).Forget();
    }

    async Task Load(int id)
    {
        var path = $"{folder}/Lods/{id}.asset";
        // A tile without an asset still gets an empty holder below, so its entry stops being null
        // and Prepare can end.
        var tile = LoaderManager.ContainsKey(path) ? await LoaderManager.LoadAssetAsync<LodInstance>(path) : null;
        if (!tiles.ContainsKey(id) || this.Alive() == null)
            return;
        var holder = new SceneObject($"Tile {id}", Transform);
        tiles[id] = holder;
        foreach (var solid in tile?.colliders ?? [])
            Add(solid, holder.Transform);
    }

    void Add(ColliderInstance solid, Transform parent)
    {
        if (!Matrix4x4.Decompose(solid.matrix, out var scale, out var rotation, out var position))
            return;
        var thing = new SceneObject(solid.type.ToString(), parent) { Layer = solid.layer, Tag = solid.tag };
        thing.Transform.SetLocalPose(position, rotation);
        thing.Transform.LocalScale = scale;
        switch (solid.type)
        {
            case ColliderType.BoxCollider:
                var box = thing.Add<BoxCollider>();
                (box.Center, box.Size) = (solid.center, solid.size);
                break;
            case ColliderType.SphereCollider:
                var ball = thing.Add<SphereCollider>();
                (ball.Center, ball.Radius) = (solid.center, solid.radius);
                break;
            case ColliderType.CapsuleCollider:
                var capsule = thing.Add<CapsuleCollider>();
                (capsule.Center, capsule.Radius, capsule.Height, capsule.Direction) = (solid.center, solid.radius, solid.height, solid.direction);
                break;
            case ColliderType.MeshCollider:
                thing.Add<MeshCollider>().Mesh = LoaderManager.LoadAssetSync<Mesh>($"{folder}/Mesh/{solid.meshGUID}.asset");
                break;
        }
    }

    /// Columns and rows count from 1; a place on the upper edge belongs to the cell.
    int CellOf(float place) => (int)MathF.Ceiling((place + worldSize / 2f) / TileSize);

    /// <summary>
    /// With a worldSize of 1024 there are 16 tiles a side, so column 8 of row 8 gives 8 + 8 * 16 =
    /// 136 in the low 27 bits, and log2(16) + 1 = 5 stands above them.
    /// </summary>
    int IdOf(int column, int row) => column + row * (worldSize / TileSize) | (int)MathF.Log2(worldSize / TileSize) + 1 << 27;

    /// <summary>
    /// Taking 1 off first keeps the last column in its own row: column 16 of row 8 is 144, and 143
    /// / 16 gives 8, where 144 / 16 would give 9.
    /// </summary>
    int Row(int id) => ((id & (1 << 27) - 1) - 1) / (worldSize / TileSize);

    int Column(int id) => (id & (1 << 27) - 1) - Row(id) * (worldSize / TileSize);
}
