namespace Engine.Drawing;

/// <summary>Entry point of drawing: holds the settings of the whole picture and draws each frame.</summary>
public static class Graphics
{
    static readonly SceneReader reader = new();
    static readonly FramePacket packet = new();
    static IDrawer drawer = new NullDrawer();

    /// <summary>Size of the window's picture in pixels.</summary>
    public static Vector2 ScreenSize => drawer.ScreenSize;

    public static Quality Quality { get; set; } = Quality.Medium;

    public static Daylight Daylight { get; set; } = Daylight.Noon;

    /// <summary>Strength from 0 to 1 with which glass, paint and wet streets mirror the surrounding city in addition to the sky.</summary>
    public static float MirroredCity { get; set; } = 1;

    /// <summary>
    /// The city's height map for soft light and hidden objects. Null where there is no city: then the whole sky is visible everywhere.
    /// </summary>
    public static MapFromAbove? FromAbove { get; set; }

    /// <summary>The baked animation poses of all crowds.</summary>
    public static BakedPoses? Poses { get; set; }

    /// <summary>Counters of the last drawn frame.</summary>
    public static FrameCounters Counters => drawer.Counters;

    /// <summary>The meshes of the last collected frame, heaviest first. Allocates, so use it only for measurements.</summary>
    public static IReadOnlyList<MeshUse> HeaviestMeshes => packet.Weigh();

    /// <summary>Additional passes over the main camera's picture, in drawing order.</summary>
    public static List<DrawPass> Passes { get; } = [];

    /// <summary>
    /// Active looks, such as tint, distortion and vignette. All are combined into one, so that several cost no more than one.
    /// </summary>
    public static List<LookLayer> Looks { get; } = [];

    /// <summary>Quads of the interface over the 3D picture, from back to front. They stay until they are changed.</summary>
    public static List<InterfaceQuad> Interface { get; } = [];

    /// <summary>While this target is set, each frame's 3D picture is blurred into it. Null for no blur.</summary>
    public static RenderTarget? Backdrop { get; set; }

    /// <summary>Radius of the backdrop's blur, as a share of the picture's height.</summary>
    public static float BackdropBlur { get; set; } = 0.03f;

    /// <summary>Sets the drawer for all following frames.</summary>
    public static void DrawWith(IDrawer target) => drawer = target;

    /// <summary>Collects and draws what the cameras see. Called once per frame, in the loop's render phase.</summary>
    public static void DrawFrame() => DrawFrame(null);

    /// <summary>
    /// Draws a frame and calls showLast between collecting and drawing. A software renderer finishes the last picture only when asked, so
    /// the best moment to show it is when the frame's other work is done.
    /// </summary>
    public static void DrawFrame(Action? showLast)
    {
        Collect(packet);
        showLast?.Invoke();
        drawer.Draw(packet);
    }

    /// <summary>Copies everything that the cameras see into a packet. The packet stays valid when the scene changes.</summary>
    public static void Collect(FramePacket into) => reader.Read(into);

    /// <summary>
    /// Draws many copies of one part of a mesh for the current camera. Call it in Camera.BeginRendering. Draws nothing if the material
    /// doesn't allow instancing.
    /// </summary>
    public static void DrawInstanced(Mesh mesh, int part, Material material, ReadOnlySpan<Matrix4x4> places, PropertyValues? values = null,
        bool castsShadow = false) =>
        reader.Draw(mesh, part, material, places, values, castsShadow);

    /// <summary>Returns whether the player could see an object in this box in the last frame. Houses hide what is behind them.</summary>
    public static bool Sees(in Bounds place) => reader.Sees(place);

    /// <summary>Compiles a material's shader in the next frame, before an object first needs it.</summary>
    public static void Prepare(Material material) => reader.Prepared.Add(material);

    /// <summary>
    /// Returns the last picture of the target, or of the screen if it is null. Waits for the graphics card, so don't call it in every
    /// frame.
    /// </summary>
    public static Picture Read(RenderTarget? target = null) => drawer.Read(target);
}
