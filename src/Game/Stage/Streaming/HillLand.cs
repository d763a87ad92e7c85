using System.Numerics;
using Engine.Assets;
using Engine.Drawing;
using Engine.Physics;

namespace Veyra.Stage.Streaming;

/// <summary>
/// The landscape around the city. Its cells are loaded when the player approaches, with a level of detail that depends on the distance.
/// Colliders exist only near moving objects.
/// </summary>
public sealed class HillLand : Behaviour
{
    /// <summary>
    /// Levels of detail: up to the distance in metres, every n-th point of the grid is used. The transitions between the levels shift
    /// slopes by a pixel or two.
    /// </summary>
    static readonly (float Until, int Stride)[] levels = [(50, 1), (280, 4), (850, 8), (2500, 16)];

    /// <summary>
    /// Most cells that are loaded at the same time. With fewer, trees on distant hills would float for seconds after an arrival.
    /// </summary>
    const int MostAtOnce = 6;

    /// <summary>Number of grid steps along each side of a collider.</summary>
    const int SolidSteps = 8;

    const int SolidSize = SolidSteps * LandCell.Step;

    static HillLand? shown;

    readonly Dictionary<(int X, int Z), Place> places = [];
    readonly Dictionary<(int X, int Z), MeshCollider> solids = [];
    readonly List<(int X, int Z)> wanted = [];
    int loading;

    /// <summary>Folder of the cells' files.</summary>
    public string Folder { get; set; } = "";

    public int[] Cells { get; set; } = [];

    /// <summary>Colours of the types of ground.</summary>
    public Color32[] Grounds { get; set; } = [];

    public Material Material { get; set; } = Material.Standard;

    /// <summary>Number of cells that are loaded.</summary>
    public static int CellsThere { get; private set; }

    /// <summary>Returns the height of the ground, or null if there are no hills at this position.</summary>
    public static float? HeightAt(Vector3 place) => shown.Alive()?.CellAt(place.X, place.Z, out var corner) is { } cell
        && cell.HeightAt(place.X - corner.X, place.Z - corner.Z) is > 0 and var height ? height : null;

    /// <summary>Returns the type of the ground, or null if there are no hills at this position.</summary>
    public static byte? GroundAt(Vector3 place) => HeightAt(place) != null && shown!.CellAt(place.X, place.Z, out var corner) is { } cell
        ? cell.GroundAt(place.X - corner.X, place.Z - corner.Z) : null;

    protected override void OnEnable() => shown = this;

    protected override void Awake()
    {
        for (var i = 1; i < Cells.Length; i += 2)
        {
            var renderer = new SceneObject($"Land {Cells[i - 1]} {Cells[i]}", Transform).Add<MeshRenderer>();
            renderer.Transform.LocalPosition = new Vector3(Cells[i - 1], 0, Cells[i]) * LandCell.Size;
            renderer.Material = Material;
            renderer.Shadows = ShadowMode.None;
            places[(Cells[i - 1], Cells[i])] = new Place(renderer);
        }
    }

    protected override void Update()
    {
        if (Camera.Main is not { } camera)
            return;
        var eye = camera.Transform.Position;
        var scale = camera.DistanceScale;
        var isMissing = false;
        foreach (var place in places.Values)
        {
            var corner = place.Renderer.Transform.LocalPosition;
            var from = new Vector2(eye.X - corner.X, eye.Z - corner.Z);
            place.Distance = Vector2.Distance(from, Vector2.Clamp(from, place.Cell?.Least ?? Vector2.Zero,
                place.Cell?.Most ?? new Vector2(LandCell.Size)));
            var level = 0;
            while (level < levels.Length && place.Distance * scale > levels[level].Until)
                level++;
            place.Wanted = level;
            if (level == levels.Length)
                place.Renderer.Mesh = null;
            else if (place.Meshes[level] is { } mesh)
                place.Renderer.Mesh = mesh;
            else
                isMissing = true;
            place.ForgetFinerThan(level - 1);
        }
        while (isMissing && loading < MostAtOnce && FindNearestMissing() is { } next)
            Load(next).Forget();
        var player = LocalPlayer.Transform.Alive()?.Position ?? eye;
        Lift(player);
        Support(player);
    }

    Place? FindNearestMissing()
    {
        Place? found = null;
        foreach (var place in places.Values)
            if (place.IsMissing && (found == null || place.Distance < found.Distance))
                found = place;
        return found;
    }

    /// <summary>Loads a cell and creates its mesh, in the background.</summary>
    async Task Load(Place place)
    {
        loading++;
        place.IsLoading = true;
        var level = place.Wanted;
        var (name, corner) = (place.Renderer.Object.Name, place.Renderer.Transform.LocalPosition / LandCell.Size);
        try
        {
            if (place.Cell == null)
            {
                var file = await LoaderManager.LoadAssetAsync<TextAsset>($"{Folder}/{corner.X:0}_{corner.Z:0}.bytes");
                place.Cell = LandCell.Read(file?.Bytes ?? throw new InvalidDataException("the file is missing"));
                CellsThere++;
            }
            var cell = place.Cell;
            var data = await Task.Run(() => cell.MakeMesh(levels[level].Stride, Grounds));
            place.Meshes[level] = new Mesh(data, name);
        }
        catch (Exception fault)
        {
            place.IsBroken = true;
            MLog.Error?.Log(LogModule.Scene + $"{name} is left out: {fault.Message}");
        }
        finally
        {
            loading--;
            place.IsLoading = false;
        }
    }

    /// <summary>Lifts the player onto the ground. This is necessary if the player arrives before the ground is loaded.</summary>
    void Lift(Vector3 player)
    {
        if (LocalPlayer.Body.Alive() is { } body && CellAt(player.X, player.Z, out var corner) is { } cell
            && cell.HeightAt(player.X - corner.X, player.Z - corner.Z) is var height && player.Y < height - 1 && player.Y > 0)
            body.SetPosition(player with { Y = height + 0.1f });
    }

    /// <summary>
    /// Creates colliders under the player and under vehicles that move without the player. At most one collider is created per frame,
    /// beginning below the player.
    /// </summary>
    void Support(Vector3 player)
    {
        wanted.Clear();
        Want(player);
        foreach (var center in ColliderRender.Centers)
            Want(center);
        foreach (var place in wanted)
        {
            if (solids.ContainsKey(place) || CellAt(place.X * SolidSize + 1, place.Z * SolidSize + 1, out var corner) is not { } cell)
                continue;
            var solid = TakeUnused() ?? new SceneObject("Land solid", Transform) { Layer = Layers.Find("Grounds") }.Add<MeshCollider>();
            solid.Transform.LocalPosition = corner;
            solid.Mesh = new Mesh(cell.MakeSolid((int)(place.X * SolidSize - corner.X) / LandCell.Step,
                (int)(place.Z * SolidSize - corner.Z) / LandCell.Step, SolidSteps), "land solid");
            solids[place] = solid;
            return;
        }
    }

    void Want(Vector3 center)
    {
        var (x, z) = ((int)MathF.Floor(center.X / SolidSize), (int)MathF.Floor(center.Z / SolidSize));
        for (var i = 0; i < 9; i++)
            if ((x + (i + 1) % 3 - 1, z + (i / 3 + 1) % 3 - 1) is var place && !wanted.Contains(place))
                wanted.Add(place);
    }

    /// <summary>Returns a collider that is no longer needed, or null.</summary>
    MeshCollider? TakeUnused()
    {
        foreach (var (place, solid) in solids)
            if (!wanted.Contains(place))
            {
                solids.Remove(place);
                return solid;
            }
        return null;
    }

    LandCell? CellAt(float x, float z, out Vector3 corner)
    {
        var place = ((int)MathF.Floor(x / LandCell.Size), (int)MathF.Floor(z / LandCell.Size));
        corner = new Vector3(place.Item1, 0, place.Item2) * LandCell.Size;
        return places.GetValueOrDefault(place)?.Cell;
    }

    sealed class Place(MeshRenderer renderer)
    {
        internal MeshRenderer Renderer => renderer;

        internal Mesh?[] Meshes { get; } = new Mesh?[levels.Length];

        internal LandCell? Cell { get; set; }

        /// <summary>Level of detail for the current distance; the number of levels if the cell is too far away to be seen.</summary>
        internal int Wanted { get; set; }

        /// <summary>Metres from the camera.</summary>
        internal float Distance { get; set; }

        /// <summary>True if the wanted mesh is neither there nor being loaded.</summary>
        internal bool IsMissing => !IsBroken && !IsLoading && Wanted < levels.Length && Meshes[Wanted] == null;

        internal bool IsLoading { get; set; }

        internal bool IsBroken { get; set; }

        /// <summary>Frees the meshes of more detailed levels. One additional level is kept, in case the player returns.</summary>
        internal void ForgetFinerThan(int level)
        {
            for (var finer = 0; finer < level; finer++)
                if (Meshes[finer] is { } mesh && renderer.Mesh != mesh)
                {
                    mesh.Dispose();
                    Meshes[finer] = null;
                }
        }
    }
}
