using Engine.Drawing;
using Engine.Interface;

namespace Veyra.Stage.Entities;

/// <summary>
/// Shows a part of the interface on a plane in the world. It can turn towards the camera, and is only drawn while the player is near.
/// </summary>
public sealed class SceneUi : Behaviour
{
    /// <summary>Layer of the planes, so that cameras can hide them.</summary>
    public const string Layer = "UI";

    const float CheckInterval = 1;

    /// <summary>Square of the distance in metres beyond which the panel isn't drawn.</summary>
    const float FarAway = 30;

    /// <summary>Minimum distance of the camera, in heights of the plane. Closer planes would fill the screen and are hidden.</summary>
    const float TooNear = 1.2f;

    RenderTarget? dynamicRT;
    Root? uiDocument;
    SceneObject? panel;
    float curTime;
    bool isShown;

    public bool AutoRotate { get; set; } = true;

    public SceneObject? Panel => panel;

    /// <summary>Creates the panel. The rotation is in degrees.</summary>
    public Task Init(Vector3 panelLocalPos, Vector3 panelLocalScale, Vector3 panelLocalRotation, bool autoRotate = true, int rtSize = 512)
    {
        Release();
        AutoRotate = autoRotate;
        dynamicRT = new RenderTarget(rtSize, rtSize, Object.Name);
        panel = CreatePanel(panelLocalPos, panelLocalScale, panelLocalRotation);
        uiDocument = new Root { Name = Object.Name, CanvasHeight = rtSize, Target = dynamicRT };
        uiDocument.AddSheet(Layouts.Sheet("UI/Common.css"));
        Show(true);
        return Task.CompletedTask;
    }

    public Task AddUI(UIWidget widget)
    {
        (uiDocument ?? throw new InvalidOperationException("Call SceneUi.Init before AddUI.")).Add(widget.RootElement!);
        return Task.CompletedTask;
    }

    public void ChangePanel(Vector3 panelLocalPos, Vector3 panelLocalScale)
    {
        panel!.Transform.LocalScale = panelLocalScale;
        panel.Transform.LocalPosition = panelLocalPos;
        panel.Get<Sprite>()!.Size = SizeOf(panelLocalScale);
    }

    public void Release()
    {
        Show(false);
        dynamicRT?.Dispose();
        panel.Alive()?.Destroy();
        dynamicRT = null;
        uiDocument = null;
        panel = null;
    }

    protected override void Update()
    {
        if (uiDocument == null || (curTime += Time.Delta) < CheckInterval)
            return;
        curTime = 0;
        if (Viewer is { } viewer)
            Show(Vector3.DistanceSquared(Transform.Position, viewer.Position) <= FarAway);
    }

    protected override void LateUpdate()
    {
        if (this.panel.Alive() is not { } panel || Camera.Main is not { } camera)
            return;
        var nearest = TooNear * panel.Transform.LocalScale.Y;
        panel.IsActive = Vector3.DistanceSquared(panel.Transform.Position, camera.Transform.Position) > nearest * nearest;
        if (!AutoRotate)
            return;
        var yaw = camera.Transform.WorldAngles.Y;
        panel.Transform.WorldAngles = panel.Transform.WorldAngles with { Y = yaw <= 180 ? yaw + 180 : yaw - 180 };
    }

    protected override void OnDestroy() => Release();

    /// <summary>The local player, or the camera before the player has entered the city.</summary>
    static Transform? Viewer => LocalPlayer.Transform ?? Camera.Main?.Transform;

    SceneObject CreatePanel(Vector3 panelLocalPos, Vector3 panelLocalScale, Vector3 panelLocalRotation)
    {
        var plane = new SceneObject("3DPanel", Transform) { Layer = Layers.Find(Layer) };
        plane.Transform.LocalScale = panelLocalScale;
        plane.Transform.LocalPosition = panelLocalPos;
        plane.Transform.LocalAngles = panelLocalRotation;
        var sprite = plane.Add<Sprite>();
        sprite.Size = SizeOf(panelLocalScale);
        sprite.Painted = dynamicRT!.Texture;
        return plane;
    }

    /// <summary>
    /// Returns the size of the sprite that shows the panel. Its width is negative, which mirrors the picture, because the plane is seen
    /// from its front.
    /// </summary>
    static Vector2 SizeOf(Vector3 scale) => new(-scale.X, scale.Y);

    void Show(bool shown)
    {
        if (shown == isShown || uiDocument == null)
            return;
        isShown = shown;
        if (shown)
        {
            Roots.Show(uiDocument);
            LocalizationManager.RefreshTexts(uiDocument);
        }
        else
            Roots.Hide(uiDocument);
    }
}
