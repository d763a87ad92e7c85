namespace Engine.Drawing;

/// <summary>Shows one of several levels of detail, depending on the camera's distance.</summary>
public sealed class LevelGroup : Component
{
    internal static readonly List<LevelGroup> Running = [];

    readonly List<(float Until, List<MeshRenderer> Running)> levels = [];

    /// <summary>Raised before drawing when the main camera needs another level, so that missing objects can be built.</summary>
    public event Action<LevelGroup, int>? Changed;

    /// <summary>The levels as templates define them.</summary>
    public RendererLevel[] Authored
    {
        set
        {
            foreach (var (until, renderers) in value)
                Add(until, renderers);
        }
    }

    public int Count => levels.Count;

    /// <summary>Level that the main camera sees; Count if the camera is beyond all levels, and -1 before the first frame.</summary>
    public int Current { get; private set; } = -1;

    /// <summary>Distance in metres up to which the first level is shown, even if its own distance is shorter.</summary>
    public float FirstUntil { get; set; }

    /// <summary>Adds a level that is shown up to a distance in metres. Add levels from near to far.</summary>
    public void Add(float until, params MeshRenderer[] renderers)
    {
        levels.Add((until, []));
        foreach (var renderer in renderers)
            renderer.Join(this, levels.Count - 1);
    }

    /// <summary>Returns the running renderers of a level.</summary>
    internal List<MeshRenderer> RunningAt(int level) => levels[level].Running;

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
