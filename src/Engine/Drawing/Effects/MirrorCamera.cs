namespace Engine.Drawing;

/// <summary>
/// A mirror that faces along its object's forward axis. It reflects the room while the player is near. From farther away, and where the
/// quality preset has no mirrors, it shows the colours of the sky.
/// </summary>
public sealed class MirrorCamera : Behaviour
{
    /// <summary>Height of the reflected picture in texels.</summary>
    const int Height = 256;

    /// <summary>Distance in metres from the player up to which the mirror reflects the scene.</summary>
    const float Reach = 8;

    /// <summary>
    /// Distance in metres behind the glass up to which objects are reflected. If it were shorter, reflected streets would end in the sky.
    /// </summary>
    const float Depth = 80;

    /// <summary>The reflection shows coarser levels of detail, because it is small.</summary>
    const float Coarseness = 2.5f;

    /// <summary>Share of the reach over which the reflection fades in.</summary>
    const float Fade = 0.25f;

    static readonly int texture = Property.Id("_MirrorDynamicTexture"), clear = Property.Id("_Clear");
    static readonly Material material = new("Mirror") { IsTwoSided = true };

    Camera? camera;
    MeshRenderer glass = null!;

    /// <summary>Width and height in metres.</summary>
    public Vector2 Size { get; set; } = new(0.6f, 1.2f);

    public int reflectionLayer { get; set; } = Layers.All;

    protected override void Awake()
    {
        var half = Size / 2;
        glass = new SceneObject("Glass", Transform) { Layer = Object.Layer }.Add<MeshRenderer>();
        glass.Mesh = new Mesh(new MeshBuilder().AddQuad(new Vector3(half.X, -half.Y, 0), new Vector3(half.X, half.Y, 0),
            new Vector3(-half.X, half.Y, 0), new Vector3(-half.X, -half.Y, 0), new Color32(255, 255, 255)).ToMesh(), "mirror");
        glass.Material = material;
        glass.Values = new PropertyValues();
        glass.Shadows = ShadowMode.None;
        Camera.BeginRendering += Follow;
    }

    protected override void LateUpdate()
    {
        var distance = Camera.Main is { } eye ? Vector3.Distance(eye.Transform.Position, Transform.Position) : Reach;
        var isSeen = Graphics.Quality.Mirrors && distance < Reach && Camera.Main is { } main
            && Vector3.Dot(main.Transform.Position - Transform.Position, Transform.Forward) > 0.02f && Graphics.Sees(glass.WorldBounds);
        if (isSeen && camera == null)
            MakeCamera();
        glass.Values!.Set(clear, isSeen ? Math.Clamp((1 - distance / Reach) / Fade, 0, 1) : 0);
        if (camera != null)
            camera.Object.IsActive = isSeen;
    }

    protected override void OnDestroy()
    {
        Camera.BeginRendering -= Follow;
        camera?.Target!.Dispose();
    }

    void MakeCamera()
    {
        camera = new SceneObject("MirrorCamera", Transform).Add<Camera>();
        camera.Order = -100;
        camera.LooksElsewhere = true;
        camera.Coarseness = Coarseness;
        camera.CullingMask = reflectionLayer;
        camera.Target = new RenderTarget((int)(Height * Size.X / Size.Y), Height, "mirror");
        glass.Values!.Set(texture, camera.Target.Texture);
    }

    /// <summary>Places the mirror's camera at the reflected position of the player's camera, and limits its view to the glass.</summary>
    void Follow(Camera rendering)
    {
        if (rendering != camera || Camera.Main is not { } main)
            return;
        var eye = Transform.ToLocal(main.Transform.Position);
        var distance = MathF.Max(eye.Z, 0.02f);
        camera!.Transform.SetLocalPose(new Vector3(eye.X, eye.Y, -distance), Quaternion.Identity);
        camera.Near = distance + 0.01f;
        camera.Far = distance + Depth;
        camera.FieldOfView = 2 * MathF.Atan(Size.Y / 2 / distance) / Angles.ToRadians;
        camera.Shift = new Vector2(eye.X, eye.Y) / (Size / 2);
    }
}
