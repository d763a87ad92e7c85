using Core.Ways;
using Engine.Assets;

namespace Veyra.Stage.Streaming;

/// <summary>
/// Loads the navigation meshes on which characters find their paths: the tiles around the player in streamed scenes, and all tiles in other
/// scenes.
/// </summary>
public sealed class NavmeshManager : BaseManager<NavmeshManager>
{
    static readonly (int, int) nowhere = (int.MinValue, int.MinValue);

    /// <summary>The needed tiles. The value is true once the tile is loaded or known to be missing.</summary>
    readonly Dictionary<(int X, int Z), bool> tiles = [];

    readonly List<(int X, int Z)> left = [];

    string? folder;
    bool isStreamed;
    (int X, int Z) corner, count, center = nowhere;

    /// <summary>The walkable areas that are currently loaded. Empty while there is no scene.</summary>
    public static WayMap Ways { get; } = new();

    /// <summary>Position around which the tiles are loaded. If null, none are loaded.</summary>
    internal static Vector3? StreamingCenter { get; set; }

    /// <summary>Switches to the navigation mesh of another scene. Some scenes have none.</summary>
    internal static void LoadAStarStreaming(Config.SceneInfo scene)
    {
        Clear();
        if (p_instance is not { } manager)
            return;
        manager.folder = $"Scene/{scene.sceneName}/Navmesh/Tiles";
        manager.isStreamed = scene.isMainScene;
        manager.corner = (CellOf(scene.xLeft), CellOf(scene.yBottom));
        manager.count = (CellOf(scene.xRight - 1) + 1 - manager.corner.X, CellOf(scene.yTop - 1) + 1 - manager.corner.Z);
        if (!manager.isStreamed)
            manager.Want((0, 0), Math.Max(manager.count.X, manager.count.Z));
    }

    internal static void Clear()
    {
        StreamingCenter = null;
        if (p_instance is not { } manager)
            return;
        manager.folder = null;
        manager.center = nowhere;
        manager.tiles.Clear();
        Ways.Clear().Forget();
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (folder == null || !isStreamed || StreamingCenter is not { } place)
            return;
        var cell = (X: CellOf(place.X) - corner.X, Z: CellOf(place.Z) - corner.Z);
        if (cell == center)
            return;
        center = cell;
        // If the player leaves the bounds of the scene, the last tiles are kept for the return.
        if (IsInside(cell))
            Want(cell, 1);
    }

    protected override void OnShutdown() => Clear();

    static int CellOf(float place) => (int)MathF.Floor(place / WayGround.Size);

    bool IsInside((int X, int Z) cell) => cell.X >= 0 && cell.Z >= 0 && cell.X < count.X && cell.Z < count.Z;

    /// <summary>Loads the tiles around a cell and removes all others. Tiles that couldn't be loaded before are tried again.</summary>
    void Want((int X, int Z) middle, int reach)
    {
        left.Clear();
        foreach (var cell in tiles.Keys)
            if (Math.Abs(cell.X - middle.X) > reach || Math.Abs(cell.Z - middle.Z) > reach)
                left.Add(cell);
        foreach (var cell in left)
        {
            tiles.Remove(cell);
            Ways.Remove(corner.X + cell.X, corner.Z + cell.Z).Forget();
        }
        for (var x = middle.X - reach; x <= middle.X + reach; x++)
            for (var z = middle.Z - reach; z <= middle.Z + reach; z++)
                if (IsInside((x, z)) && tiles.TryAdd((x, z), false))
                    Load((x, z)).Forget();
    }

    async Task Load((int X, int Z) cell)
    {
        var path = $"{folder}/{cell.X}_{cell.Z}.bytes";
        if (!LoaderManager.ContainsKey(path))
            return;
        var handle = LoaderManager.LoadAssetAsyncHandle<TextAsset>(path);
        await handle;
        var bytes = handle.Get<TextAsset>()?.Bytes;
        LoaderManager.ReleaseAsset(handle);
        if (bytes == null)
        {
            if (IsWanted())
                tiles.Remove(cell);
            return;
        }
        try
        {
            var ground = await Task.Run(() => WayGround.Read(bytes));
            if (!IsWanted())
                return;
            tiles[cell] = true;
            await Ways.Add(ground);
        }
        catch (InvalidDataException exception)
        {
            // The tile stays in the list, so that it isn't requested and reported again while the player is near.
            MLog.Error?.Log(LogModule.Scene + $"The navigation mesh {path} can't be loaded: {exception.Message}");
        }

        bool IsWanted() => folder != null && path.StartsWith(folder) && tiles.TryGetValue(cell, out var isThere) && !isThere;
    }
}
