namespace Engine.Drawing;

/// Each particle on its object carries a copy of a template, drawn by lot, for as long as it flies: birds, leaves, paper.
public sealed class PrefabEmitter : Behaviour
{
    readonly Dictionary<int, SceneObject> carried = [];
    readonly List<(int Id, Vector3 Place, Vector3 Way)> flying = [];
    readonly List<int> over = [];

    /// Their particle is gone; the next one takes them.
    readonly List<SceneObject> resting = [];
    readonly Random random = new(3);

    public Template[] Prefabs { get; set; } = [];

    /// They look where they fly.
    public bool FaceNextInstance { get; set; } = true;

    protected override void Start()
    {
        if (Get<Particles>() == null)
            Log.Error($"'{Object.Name}' has no particles to carry anything.");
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
            // Somebody may have taken one away.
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
