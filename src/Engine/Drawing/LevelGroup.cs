namespace Engine.Drawing;

/// Shows one of several levels of detail, by the distance of the camera.
public sealed class LevelGroup : Component
{
    internal static readonly List<LevelGroup> Running = [];

    readonly List<(float Until, MeshRenderer[] Renderers)> levels = [];

    /// Raised when the main camera comes to need another level, before it is drawn: time to build what is not there yet.
    public event Action<LevelGroup, int>? Changed;

    /// As templates write them.
    public RendererLevel[] Authored
    {
        set
        {
            foreach (var (until, renderers) in value)
                Add(until, renderers);
        }
    }

    public int Count => levels.Count;

    /// What the main camera sees; Count when it is too far away for all.
    public int Current { get; private set; } = -1;

    /// Metres up to which the first level stays, whatever its own distance says: for what is worth a closer look.
    public float FirstUntil { get; set; }

    /// Levels come from near to far, each seen up to its distance in metres.
    public void Add(float until, params MeshRenderer[] renderers)
    {
        foreach (var renderer in renderers)
        {
            renderer.Levels = this;
            renderer.Level = levels.Count;
        }
        levels.Add((until, renderers));
    }

    internal int LevelAt(float distance)
    {
        if (distance <= FirstUntil)
            return 0;
        var level = 0;
        while (level < levels.Count && distance > levels[level].Until)
            level++;
        return level;
    }

    internal void Show(int level)
    {
        if (level == Current)
            return;
        Current = level;
        Changed?.Invoke(this, level);
    }

    protected override void OnEnable() => Running.Add(this);

    protected override void OnDisable() => Running.Remove(this);
}
