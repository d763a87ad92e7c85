namespace Engine.Drawing;

/// <summary>Attaches a copy of a random template to each particle of its object, for example birds, leaves or paper.</summary>
public sealed class PrefabEmitter : Behaviour
{
    readonly Dictionary<int, SceneObject> carried = [];
    readonly List<(int Id, Vector3 Place, Vector3 Way)> flying = [];
    readonly List<int> over = [];

    /// <summary>Inactive copies whose particle has ended, for reuse.</summary>
    readonly List<SceneObject> resting = [];
    readonly Random random = new(3);

    public Template[] Prefabs { get; set; } = [];

    /// <summary>Whether copies face their direction of flight.</summary>
    public bool FaceNextInstance { get; set; } = true;

    protected override void Start()
    {
        if (Get<Particles>() == null)
            Log.Error($"'{Object.Name}' has a PrefabEmitter but no Particles component.");
    }

    protected override void LateUpdate()
    {
        if (Prefabs.Length == 0 || Get<Particles>() is not { } particles)
            return;
        flying.Clear();
        particles.Tell(flying);
        over.AddRange(carried.Keys);
        foreach (var (id, place, way) in flying)
        {
            over.Remove(id);
            if (!carried.TryGetValue(id, out var copy))
                carried[id] = copy = Take();
            // Other code may have destroyed the copy.
            if (copy.IsDestroyed)
                continue;
            copy.Transform.SetPose(place,
                FaceNextInstance && way != default ? Angles.Looking(way, Vector3.UnitY) : copy.Transform.Rotation);
        }
        foreach (var id in over)
            if (carried.Remove(id, out var copy) && !copy.IsDestroyed)
            {
                copy.IsActive = false;
                resting.Add(copy);
            }
        over.Clear();
    }

    SceneObject Take()
    {
        while (resting.Count > 0)
        {
            var at = random.Next(resting.Count);
            var copy = resting[at];
            resting.RemoveAt(at);
            if (copy.IsDestroyed)
                continue;
            copy.IsActive = true;
            return copy;
        }
        return Prefabs[random.Next(Prefabs.Length)].Instantiate(Transform);
    }
}
