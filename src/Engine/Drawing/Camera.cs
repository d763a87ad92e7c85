namespace Engine.Drawing;

/// Looks along its object's forward axis and draws into a target, or into the window when it has none.
public sealed class Camera : Component
{
    static readonly List<Camera> running = [];

    /// Raised for each camera right before what it sees is collected. Instanced draws belong here.
    public static event Action<Camera>? BeginRendering;

    /// All that run, in the order in which they draw.
    public static IReadOnlyList<Camera> Running => running;

    /// The first one tagged "MainCamera".
    public static Camera? Main => running.Find(static camera => camera.Object.Tag == "MainCamera");

    /// From bottom to top, in degrees.
    public float FieldOfView { get; set; } = 60;

    /// <summary>A ball round what the camera shows: its middle, and its radius in W. Whatever stands between fades. A radius of 0 means
    /// that nothing fades.</summary>
    public Vector4 Subject { get; set; }

    /// Above 0, the camera sees without perspective, and this many metres from bottom to top.
    public float FlatHeight { get; set; }

    /// Moves the picture sideways and up, in halves of its size, so that the camera sees past its own axis.
    public Vector2 Shift { get; set; }

    public float Near { get; set; } = 0.1f;

    public float Far { get; set; } = 3000;

    /// A bit for each layer that it sees.
    public int CullingMask { get; set; } = Layers.All;

    /// A screen lies over all that it shows: then only the sky is drawn.
    public bool IsCovered { get; set; }

    public ClearFlags Clear { get; set; }

    public Color32 Background { get; set; } = Color32.Rgb(0x3A3F4B);

    public RenderTarget? Target { get; set; }

    /// Light of its own, for a stage. Without one it sees by that of the day.
    public Daylight? Light { get; set; }

    /// Lower ones draw first.
    public int Order
    {
        get;
        set
        {
            field = value;
            running.Sort(byOrder);
        }
    }

    /// In pixels.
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

    /// Depth runs from 1 at the near plane to 0 at the far one, which keeps it exact far away.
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

    /// By how much things seem farther away than they are when their level of detail is chosen.
    public float DistanceScale =>
        MathF.Tan(FieldOfView / 2 * Angles.ToRadians) / MathF.Tan(30 * Angles.ToRadians) / Graphics.Quality.Detail * Coarseness;

    /// Above 1 it shows things with fewer triangles.
    internal float Coarseness { get; set; } = 1;

    /// It leaves out what isn't larger than this share of its distance.
    internal float Smallest { get; set; }

    /// It shows what the window's camera would see if it turned round: also what was found to be out of that one's sight.
    internal bool LooksElsewhere { get; set; }

    /// Pixels from the lower left corner, and the distance ahead in metres: negative behind the camera.
    public Vector3 WorldToScreen(Vector3 point)
    {
        var seen = Vector3.Transform(point, View);
        var clip = Vector4.Transform(new Vector4(seen, 1), Projection);
        var place = new Vector2(clip.X, clip.Y) / MathF.Max(MathF.Abs(clip.W), 1e-6f);
        return new Vector3((place + Vector2.One) / 2 * ScreenSize, seen.Z);
    }

    /// The point that lies this many metres ahead behind a pixel.
    public Vector3 ScreenToWorld(Vector2 pixel, float distance)
    {
        var place = pixel / ScreenSize * 2 - Vector2.One;
        var projection = Projection;
        var reach = FlatHeight > 0 ? 1 : distance;
        return Transform.Position + Transform.DirectionToWorld(
            new Vector3(place.X * reach / projection.M11, place.Y * reach / projection.M22, distance));
    }

    /// From the eye through a pixel.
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
