namespace Engine.Cameras;

/// <summary>
/// A viewpoint for the main camera. The enabled one with the highest priority is live; among equals, the last one enabled.
/// </summary>
public sealed class VirtualCamera : Component
{
    static readonly List<VirtualCamera> running = [];

    /// <summary>Vertical field of view in degrees.</summary>
    public float FieldOfView { get; set; } = 50;

    public int Priority { get; set; }

    /// <summary>Centre and radius of the subject, see <see cref="Drawing.Camera.Subject"/>.</summary>
    public Vector4 Subject { get; set; }

    /// <summary>The object whose position the camera takes over.</summary>
    public Transform? Follow { get; set; }

    /// <summary>The object at which the camera looks.</summary>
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
