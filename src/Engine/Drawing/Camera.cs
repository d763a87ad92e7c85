namespace Engine.Drawing;

/// <summary>Looks along its object's forward axis and draws into a target, or into the window when it has none.</summary>
public sealed class Camera : Component
{
    static readonly List<Camera> running = [];

    /// <summary>Raised for each camera before the visible objects are collected. Call Graphics.DrawInstanced here.</summary>
    public static event Action<Camera>? BeginRendering;

    /// <summary>All enabled cameras, in the order in which they draw.</summary>
    public static IReadOnlyList<Camera> Running => running;

    /// <summary>The first camera whose object has the tag "MainCamera", or null.</summary>
    public static Camera? Main => running.Find(static camera => camera.Object.Tag == "MainCamera");

    /// <summary>Vertical angle of view in degrees.</summary>
    public float FieldOfView { get; set; } = 60;

    /// <summary>
    /// A sphere around whatever the camera shows: its centre, and its radius in W. Objects between the camera and the sphere fade. A radius
    /// of 0 means that nothing fades.
    /// </summary>
    public Vector4 Subject { get; set; }

    /// <summary>Height of the view in metres for a camera without perspective; 0 for a camera with perspective.</summary>
    public float FlatHeight { get; set; }

    /// <summary>Moves the picture sideways and up, in halves of its size, so that the camera's axis need not be in the middle.</summary>
    public Vector2 Shift { get; set; }

    public float Near { get; set; } = 0.1f;

    public float Far { get; set; } = 3000;

    /// <summary>Bit mask of the layers that the camera shows.</summary>
    public int CullingMask { get; set; } = Layers.All;

    /// <summary>Whether a full-screen interface hides the scene. Then only the sky is drawn.</summary>
    public bool IsCovered { get; set; }

    public ClearFlags Clear { get; set; }

    public Color32 Background { get; set; } = Color32.Rgb(0x3A3F4B);

    public RenderTarget? Target { get; set; }

    /// <summary>Light that this camera uses instead of Graphics.Daylight, for example on a stage. Null for daylight.</summary>
    public Daylight? Light { get; set; }

    /// <summary>Place in the order of cameras: lower ones draw first.</summary>
    public int Order
    {
        get;
        set
        {
            field = value;
            running.Sort(byOrder);
        }
    }

    /// <summary>Size of the camera's picture in pixels.</summary>
    public Vector2 ScreenSize => Target is { } target ? new Vector2(target.Width, target.Height) : Graphics.ScreenSize;

    public Matrix4x4 View
    {
        get
        {
            var pose = Matrix4x4.CreateFromQuaternion(Transform.Rotation);
            pose.Translation = Transform.Position;
            return Matrix4x4.Invert(pose, out var view) ? view : Matrix4x4.Identity;
        }
    }

    /// <summary>
    /// Projection matrix with reversed depth: 1 at the near plane, 0 at the far plane, which keeps distant depths precise.
    /// </summary>
    public Matrix4x4 Projection
    {
        get
        {
            var aspect = ScreenSize.X / MathF.Max(ScreenSize.Y, 1);
            var depth = Far - Near;
            if (FlatHeight > 0)
                return new Matrix4x4(
                    2 / (FlatHeight * aspect), 0, 0, 0,
                    0, 2 / FlatHeight, 0, 0,
                    0, 0, -1 / depth, 0,
                    0, 0, Far / depth, 1);
            var scale = 1 / MathF.Tan(FieldOfView / 2 * Angles.ToRadians);
            return new Matrix4x4(
                scale / aspect, 0, 0, 0,
                0, scale, 0, 0,
                Shift.X, Shift.Y, -Near / depth, 1,
                0, 0, Far * Near / depth, 0);
        }
    }

    public Frustum Frustum => Frustum.From(View * Projection);

    /// <summary>Factor for distances when a level of detail is chosen. Depends on the field of view and the quality preset.</summary>
    public float DistanceScale =>
        MathF.Tan(FieldOfView / 2 * Angles.ToRadians) / MathF.Tan(30 * Angles.ToRadians) / Graphics.Quality.Detail * Coarseness;

    /// <summary>Multiplies <see cref="DistanceScale"/>: above 1 the camera shows coarser levels of detail.</summary>
    internal float Coarseness { get; set; } = 1;

    /// <summary>The camera leaves out objects whose size, divided by their distance, is below this value.</summary>
    internal float Smallest { get; set; }

    /// <summary>
    /// Whether the camera looks in other directions than the window's camera. If so, it also shows objects that are marked as hidden from
    /// the window's camera.
    /// </summary>
    internal bool LooksElsewhere { get; set; }

    /// <summary>
    /// Returns the pixel from the lower left corner in X and Y, and the distance ahead in metres in Z, which is negative behind the camera.
    /// </summary>
    public Vector3 WorldToScreen(Vector3 point)
    {
        var seen = Vector3.Transform(point, View);
        var clip = Vector4.Transform(new Vector4(seen, 1), Projection);
        var place = new Vector2(clip.X, clip.Y) / MathF.Max(MathF.Abs(clip.W), 1e-6f);
        return new Vector3((place + Vector2.One) / 2 * ScreenSize, seen.Z);
    }

    /// <summary>Returns the world position behind a pixel, at a distance in metres along the camera's forward axis.</summary>
    public Vector3 ScreenToWorld(Vector2 pixel, float distance)
    {
        var place = pixel / ScreenSize * 2 - Vector2.One;
        var projection = Projection;
        var reach = FlatHeight > 0 ? 1 : distance;
        return Transform.Position + Transform.DirectionToWorld(
            new Vector3(place.X * reach / projection.M11, place.Y * reach / projection.M22, distance));
    }

    /// <summary>Returns the ray in world space that runs through a pixel.</summary>
    public Ray ScreenToRay(Vector2 pixel)
    {
        var through = ScreenToWorld(pixel, 1);
        var origin = FlatHeight > 0 ? through - Transform.Forward : Transform.Position;
        return new Ray(origin, Vector3.Normalize(through - origin));
    }

    internal void RaiseBeginRendering() => BeginRendering?.Invoke(this);

    protected override void OnEnable()
    {
        running.Add(this);
        running.Sort(byOrder);
    }

    protected override void OnDisable() => running.Remove(this);

    static readonly Comparison<Camera> byOrder = static (a, b) => a.Order.CompareTo(b.Order);
}
