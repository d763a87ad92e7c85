namespace Engine.Cameras;

/// A place from which the main camera can film. Of those that run, the one of the highest priority is live; of equals,
/// the one that started last.
public sealed class VirtualCamera : Component
{
    static readonly List<VirtualCamera> running = [];

    /// From bottom to top, in degrees.
    public float FieldOfView { get; set; } = 50;

    public int Priority { get; set; }

    /// <summary>What it shows: middle and radius, as the camera's own.</summary>
    public Vector4 Subject { get; set; }

    /// It goes along with this one.
    public Transform? Follow { get; set; }

    /// It turns towards this one.
    public Transform? LookAt { get; set; }

    internal static VirtualCamera? Live
    {
        get
        {
            VirtualCamera? live = null;
            foreach (var camera in running)
                if (live is null || camera.Priority >= live.Priority)
                    live = camera;
            return live;
        }
    }

    internal void Aim()
    {
        if (Follow.Alive() is { } followed)
            Transform.Position = followed.Position;
        if (LookAt.Alive() is { } seen)
            Transform.LookAt(seen.Position);
    }

    protected override void OnEnable() => running.Add(this);

    protected override void OnDisable() => running.Remove(this);
}
