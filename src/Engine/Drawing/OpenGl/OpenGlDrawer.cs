/*
 * Owns the OpenGL objects of the renderer and runs each frame in a fixed order. Draw stores the
 * packet in a field that the drawing methods read, uploads its data, prepares targets and shaders,
 * and then draws interface targets, shadows, lamps, ripples, views and finally the screen. Read
 * fetches a finished picture afterwards. Targets that depend on a size go through Fit, which
 * remakes them when that size changes. OpenGL objects released elsewhere wait in a queue until
 * Release deletes them here.
 */
using System.Runtime.InteropServices;
using Engine.Platform;
using Silk.NET.OpenGL;

namespace Engine.Drawing;

/// <summary>
/// Draws frame packets with OpenGL 4.5, into the window or into an off-screen picture. Use it only on the thread of the OpenGL context.
/// </summary>
public sealed partial class OpenGlDrawer : IDrawer
{
    /// <summary>
    /// Binding 0 carries the mesh's vertices.
    /// </summary>
    const int InstanceBinding = 1, WeightBinding = 2;

    /// <summary>
    /// DrawRipples and DrawToScreen also use unit 0 for their own input, so BindLight binds these
    /// units again for each view.
    /// </summary>
    const int ShadowUnit = 0, MapUnit = 1, LampUnit = 2, CrispUnit = 3, RippleUnit = 4, ProbeUnit = 5, LampShadowUnit = 6;

    readonly GL gl;
    readonly GlPrograms programs;
    readonly GlTextures textures;
    readonly StreamBuffer stream;
    readonly uint layout;
    /// <summary>
    /// A vertex array without attributes, for shaders that make their corners themselves. OpenGL's
    /// core profile needs some vertex array bound even then.
    /// </summary>
    readonly uint nothing;
    readonly uint quadIndices;
    /// <summary>
    /// Kept in a field so that passing the method does not allocate a new delegate each time.
    /// </summary>
    readonly Action<Range, Matrix4x4> drawCasters;
    readonly Texture openSky = new(1, 1, [255, 0, 0, 0], "open sky");
    readonly bool isOffscreen;
    readonly GlFramebuffer lamps;
    readonly RoomForPictures room = new();
    GlFramebuffer? scene, sceneCopy, screen;
    GlShadowMap? shadowMap;
    /// <summary>
    /// The packet of the current frame. It starts out empty rather than null.
    /// </summary>
    FramePacket packet = new();
    bool hasDrawn;
    int draws, triangles, uploaded, readBacks, placeholders;

    /// <summary>The callback for OpenGL messages. The field keeps it from being garbage collected while the driver uses it.</summary>
    readonly DebugProc report;

    /// <summary>
    /// Creates a drawer for the current OpenGL context. Off-screen drawing is for tests, photographs and machines without a window.
    /// </summary>
    public unsafe OpenGlDrawer(GL gl, Vector2 screenSize, bool isOffscreen = false)
    {
        this.gl = gl;
        // Must come first, because the objects below are created with functions of OpenGL 4.5.
        CheckVersion(gl);
        report = Report;
        gl.Enable(EnableCap.DebugOutput);
        gl.DebugMessageCallback(report, null);
        ScreenSize = screenSize;
        this.isOffscreen = isOffscreen;
        TellDeviceInfo(gl);
        IsSoftware = SoftwareRenderer.Draws(gl);
        if (IsSoftware)
            SoftwareRenderer.KeepMemory();
        programs = new GlPrograms(gl);
        textures = new GlTextures(gl);
        stream = new StreamBuffer(gl);
        layout = MakeLayout(gl);
        nothing = gl.CreateVertexArray();
        quadIndices = MakeQuadIndices(gl);
        lamps = new GlFramebuffer(gl, LampPictureSize, LampPictureSize, hasDepth: false, SizedInternalFormat.Rgba16f);
        drawCasters = DrawCasters;
    }

    /// <summary>Whether the processor draws because there is no graphics card. The preset Low is meant for this case.</summary>
    public bool IsSoftware { get; }

    /// <summary>Size of the window in pixels. At least 1 x 1, because a minimised window has no size.</summary>
    public Vector2 ScreenSize
    {
        get;
        set => field = Vector2.Max(value, Vector2.One);
    }

    public FrameCounters Counters { get; private set; }

    public void Draw(FramePacket frame)
    {
        packet = frame;
        draws = 0;
        triangles = handedOver = 0;
        uploaded = 0;
        placeholders = 0;
        // Comes before any binding of this frame, as it may delete textures that are still bound.
        Release();
        textures.Begin();
        programs.Begin(frame);
        uploaded += textures.Upload(frame.Writes);
        CopyToCard();
        // View i has its constants at views + i * viewStride. If they took 300 bytes, the stride
        // would be 512 and the third view would begin 1024 bytes after the first.
        var views = Upload();
        if (IsSoftware)
            room.MakeFor(frame.ComingQuality, ScreenSize);
        PrepareTargets();
        PrepareShaders();

        gl.Enable(EnableCap.DepthTest);
        gl.Enable(EnableCap.CullFace);
        gl.FrontFace(FrontFaceDirection.CW);
        DrawInterfaceTargets();
        DrawShadows();
        DrawLamps();
        DrawRipples();
        PrepareProbes();
        gl.ClipControl(ClipControlOrigin.LowerLeft, ClipControlDepth.ZeroToOne);
        // Depth runs backwards: 0 is the farthest value, and a greater one is nearer. The clear
        // value and the comparison must change together.
        gl.DepthFunc(DepthFunction.Gequal);
        gl.ClearDepth(0);
        for (var i = 0; i < frame.Views.Count; i++)
        {
            DrawView(i, views + i * viewStride);
            // A negative quarter means that there is nothing to keep. Otherwise the first view
            // must have a target, which is read before later views are drawn.
            if (i == 0 && frame.ProbeQuarter >= 0)
                KeepProbeQuarter(frame.Views[0].Target!);
        }
        DrawToScreen();
        if (IsSoftware)
            gl.Flush();
        Counters = new FrameCounters(draws, triangles, uploaded + stream.Used, readBacks, placeholders + textures.Placeholders,
            programs.Compiled, room.IsBeingMade);
        // Reset at the end, unlike the other counters, because Read is called between frames. Its
        // calls count towards the next frame.
        readBacks = 0;
        hasDrawn = true;
    }

    public Picture Read(RenderTarget? target = null)
    {
        // Waits until the card has finished drawing, so it is slow. For the screen, ScreenSize
        // must be unchanged since the last Draw, because the off-screen picture gets a new size
        // only there.
        readBacks++;
        var (width, height) = (target?.Width ?? (int)ScreenSize.X, target?.Height ?? (int)ScreenSize.Y);
        var pixels = new byte[width * height * 4];
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, target == null ? screen?.Handle ?? 0
            : textures.Get(target.Texture).Framebuffer);
        gl.PixelStore(PixelStoreParameter.PackAlignment, 1);
        gl.ReadPixels(0, 0, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, pixels.AsSpan());
        // Targets are drawn upside down and so already begin with their top row; only the screen
        // has to be turned.
        if (target == null)
            TurnOver(pixels, width * 4);
        return new Picture(width, height, pixels);
    }

    /// <summary>Reverses the order of the rows, because OpenGL reads the screen from the bottom.</summary>
    static void TurnOver(Span<byte> pixels, int bytesPerRow)
    {
        Span<byte> row = new byte[bytesPerRow];
        // Swaps rows from the outside inwards. With three rows of 8 bytes, 0 and 16 change places,
        // then both offsets are 8 and the middle row stays.
        for (var (upper, lower) = (0, pixels.Length - bytesPerRow); upper < lower; upper += bytesPerRow, lower -= bytesPerRow)
        {
            pixels.Slice(upper, bytesPerRow).CopyTo(row);
            pixels.Slice(lower, bytesPerRow).CopyTo(pixels[upper..]);
            row.CopyTo(pixels[lower..]);
        }
    }

    public void Dispose()
    {
        // Needs the OpenGL context on this thread, like the deletions below. Most targets are made
        // on demand and may be null.
        Release();
        scene?.Delete();
        sceneCopy?.Delete();
        screen?.Delete();
        blurredAcross?.Delete();
        FreeSoftTargets();
        foreach (var picture in smaller)
            picture?.Delete();
        lamps.Delete();
        DeleteProbes();
        ripples?.Delete();
        ripplesBefore?.Delete();
        shadowMap?.Delete();
        crispMap?.Delete();
        lampMap?.Delete();
        stream.Dispose();
        gl.DeleteVertexArray(layout);
        gl.DeleteVertexArray(nothing);
        gl.DeleteBuffer(quadIndices);
    }

    void Release()
    {
        // OpenGL objects can only be deleted where the context is current, hence the queue. OpenGL
        // may give a deleted name to a new texture, so remembered bindings are dropped as well.
        while (DeviceCopy.Released.TryDequeue(out var copy))
        {
            copy.Delete();
            textures.Forget();
        }
    }

    void PrepareTargets()
    {
        // The scene may be smaller or larger than the screen. A width of 1366 at scale 0.75 gives
        // 1024.5, which the cast cuts to 1024.
        var size = Vector2.Max(ScreenSize * packet.Quality.RenderScale, Vector2.One);
        Fit(ref scene, (int)size.X, (int)size.Y, hasDepth: true);
        if (isOffscreen)
            Fit(ref screen, (int)ScreenSize.X, (int)ScreenSize.Y, hasDepth: false);
        PrepareShadowMap();
    }

    void Fit(ref GlFramebuffer? target, int width, int height, bool hasDepth)
    {
        // Compares only the size, so a target must be passed with the same hasDepth each time. A
        // null target fails the first comparison and is made below. Remaking loses the contents
        // and the old handles, so callers must not keep those across a call.
        if (target?.Width == width && target.Height == height)
            return;
        target?.Delete();
        textures.Forget();
        target = new GlFramebuffer(gl, width, height, hasDepth);
    }

    static void Report(GLEnum source, GLEnum type, int id, GLEnum severity, int length, nint message, nint user)
    {
        // The driver may call this on a thread of its own, so it must not touch the drawer or call
        // OpenGL. The text belongs to the driver and is copied into a string at once.
        if (type == GLEnum.DebugTypeError && source != GLEnum.DebugSourceShaderCompiler)
            Log.Error($"OpenGL: {Marshal.PtrToStringUTF8(message, length)}");
    }

    static void TellDeviceInfo(GL gl)
    {
        const GetPName dedicatedKilobytes = (GetPName)0x9047;
        DeviceInfo.GraphicsCard = gl.GetStringS(StringName.Renderer);
        DeviceInfo.GraphicsVendor = gl.GetStringS(StringName.Vendor);
        DeviceInfo.GraphicsVersion = gl.GetStringS(StringName.Version);
        DeviceInfo.ShaderLevel = gl.GetStringS(StringName.ShadingLanguageVersion);
        // The value is only known to drivers with this extension; asking others would raise an
        // OpenGL error. The shift turns kilobytes into megabytes: 8388608 becomes 8192.
        if (gl.IsExtensionPresent("GL_NVX_gpu_memory_info"))
            DeviceInfo.GraphicsMemoryMegabytes = gl.GetInteger(dedicatedKilobytes) >> 10;
    }

    static void CheckVersion(GL gl)
    {
        var major = gl.GetInteger(GetPName.MajorVersion);
        var minor = gl.GetInteger(GetPName.MinorVersion);
        // Version 4.5 gives 45 and passes, as does 4.6 with 46, while 3.3 gives 33 and is refused.
        if (major * 10 + minor < 45)
            throw new PlatformException(
                $"This graphics driver knows OpenGL {major}.{minor}; the game needs 4.5. "
                + $"Update the driver of '{gl.GetStringS(StringName.Renderer)}', "
                + "or start with LIBGL_ALWAYS_SOFTWARE=1 to draw without the card.");
    }

    /// <summary>Creates the vertex layout that all meshes share.</summary>
    static uint MakeLayout(GL gl)
    {
        var layout = gl.CreateVertexArray();
        // The indices must match the inputs of the shaders. Normalised bytes arrive as fractions,
        // so 255 becomes 1 in a colour and 127 becomes 1 in a normal.
        Floats(0, 3, VertexAttribType.Float, false, nameof(Vertex.Position), 0);
        Floats(1, 3, VertexAttribType.Byte, true, nameof(Vertex.Normal), 0);
        Floats(2, 4, VertexAttribType.UnsignedByte, true, nameof(Vertex.Color), 0);
        Integers(3, VertexAttribIType.UnsignedByte, OffsetOf<Vertex>(nameof(Vertex.Surface)), 0);
        Floats(4, 2, VertexAttribType.Float, false, nameof(Vertex.Uv), 0);
        for (var row = 0u; row < 3; row++)
        {
            // Three rows of four floats at offsets 0, 16 and 32, so they must stay the first 48
            // bytes of Instance.
            gl.VertexArrayAttribFormat(layout, 5 + row, 4, VertexAttribType.Float, false, row * 16);
            Enable(5 + row, InstanceBinding);
        }
        Integers(8, VertexAttribIType.UnsignedInt, OffsetOf<Instance>(nameof(Instance.FirstColor)), InstanceBinding);
        // Advances this buffer once per instance instead of once per vertex. Upload attaches the
        // buffer itself in each frame.
        gl.VertexArrayBindingDivisor(layout, InstanceBinding, 1);
        // The weight buffer holds four whole numbers in bytes 0 to 3 of an entry and four
        // fractions in bytes 4 to 7.
        Integers(9, VertexAttribIType.UnsignedByte, 0, WeightBinding);
        gl.VertexArrayAttribFormat(layout, 10, 4, VertexAttribType.UnsignedByte, true, 4);
        Enable(10, WeightBinding);
        return layout;

        void Floats(uint index, int count, VertexAttribType type, bool normalized, string field, uint binding)
        {
            gl.VertexArrayAttribFormat(layout, index, count, type, normalized, OffsetOf<Vertex>(field));
            Enable(index, binding);
        }

        void Integers(uint index, VertexAttribIType type, uint offset, uint binding)
        {
            gl.VertexArrayAttribIFormat(layout, index, 4, type, offset);
            Enable(index, binding);
        }

        void Enable(uint index, uint binding)
        {
            gl.VertexArrayAttribBinding(layout, index, binding);
            gl.EnableVertexArrayAttrib(layout, index);
        }
    }

    /// <summary>
    /// Gives the offset in the marshalled layout, which equals the one in memory only for structs
    /// with blittable fields.
    /// </summary>
    static uint OffsetOf<T>(string field) => (uint)Marshal.OffsetOf<T>(field);
}
