namespace Engine.Drawing;

/// The front of drawing: what holds for the whole picture, and the frame from scene to screen.
public static class Graphics
{
    static readonly SceneReader reader = new();
    static readonly FramePacket packet = new();
    static IDrawer drawer = new NullDrawer();

    /// In pixels.
    public static Vector2 ScreenSize => drawer.ScreenSize;

    public static Quality Quality { get; set; } = Quality.Medium;

    public static Daylight Daylight { get; set; } = Daylight.Noon;

    /// How much glass, paint and wet streets mirror what stands around them, and not the sky alone: from 0 to 1.
    public static float MirroredCity { get; set; } = 1;

    /// Soft light between houses, and the test for what they hide. Without one, the sky is open everywhere.
    public static MapFromAbove? FromAbove { get; set; }

    /// The movements of all crowds.
    public static BakedPoses? Poses { get; set; }

    /// Of the frame drawn last.
    public static FrameCounters Counters => drawer.Counters;

    /// The meshes of the frame collected last, the heaviest first. Allocates, so it is only for measuring.
    public static IReadOnlyList<MeshUse> HeaviestMeshes => packet.Weigh();

    /// What features add to the main camera's picture, drawn in this order.
    public static List<DrawPass> Passes { get; } = [];

    /// Weather, stories and blows tint, bend and darken the picture. Together they cost what one of them does.
    public static List<LookLayer> Looks { get; } = [];

    /// What lies over the 3D picture, the lowest first. Stays until it is changed.
    public static List<InterfaceQuad> Interface { get; } = [];

    /// While it is set, each frame's 3D picture is blurred into it.
    public static RenderTarget? Backdrop { get; set; }

    /// How far the blur of the backdrop spreads, as a share of the picture's height.
    public static float BackdropBlur { get; set; } = 0.03f;

    /// From now on frames go to this drawer.
    public static void DrawWith(IDrawer target) => drawer = target;

    /// Collects and draws what the cameras see now. Call it in the loop's render phase.
    public static void DrawFrame() => DrawFrame(null);

    /// Where the processor draws, it works on the last picture until that is asked for: the best moment for it is when all
    /// else of the frame has been done.
    public static void DrawFrame(Action? showLast)
    {
        Collect(packet);
        showLast?.Invoke();
        drawer.Draw(packet);
    }

    /// Copies what the cameras see now. The packet can be drawn at any time, whatever becomes of the scene.
    public static void Collect(FramePacket into) => reader.Read(into);

    /// Many copies of a part of a mesh in one draw, for the camera that begins to render: call it in Camera.BeginRendering.
    /// Shows nothing when the material does not allow instancing.
    public static void DrawInstanced(Mesh mesh, int part, Material material, ReadOnlySpan<Matrix4x4> places, PropertyValues? values = null,
        bool castsShadow = false) =>
        reader.Draw(mesh, part, material, places, values, castsShadow);

    /// Whether the player had this place in view in the last frame, were something there. Houses hide what is behind them.
    public static bool Sees(in Bounds place) => reader.Sees(place);

    /// Has its shader compiled with the next frame, and not when something first shows it.
    public static void Prepare(Material material) => reader.Prepared.Add(material);

    /// The picture drawn last, or what cameras drew into a target. Waits for the graphics card, so not for use in every frame.
    public static Picture Read(RenderTarget? target = null) => drawer.Read(target);
}
