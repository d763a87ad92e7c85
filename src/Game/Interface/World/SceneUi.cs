/*
 * Draws a document of widgets into a render target and shows its texture on a sprite in the world.
 * Init builds target, panel and document, after which AddUI can put widgets in; Release takes all
 * three down and also runs at the start of Init and on destruction. Update hides or shows the
 * document by distance, and LateUpdate turns the panel.
 */
using Engine;
using Engine.Drawing;
using Engine.Interface;
using Veyra.Gameplay.Modules.BigWorld;

namespace Veyra.Framework.UI;

/// A piece of interface on a plane in the world. It turns towards the camera and rests while nobody is near.
public sealed class SceneUi : Behaviour
{
    const float CheckInterval = 1;

    /// Squared, in metres.
    const float FarAway = 30;

    RenderTarget? _dynamicRT;
    Root? _uiDocument;
    SceneObject? _panel;
    float _curTime;
    bool isShown;

    public bool AutoRotate { get; set; } = true;

    public SceneObject? Panel => _panel;

    /// The rotation is in degrees.
    public Task Init(Vector3 panelLocalPos, Vector3 panelLocalScale, Vector3 panelLocalRotation, bool autoRotate = true, int rtSize = 512)
    {
        Release();
        AutoRotate = autoRotate;
        _dynamicRT = new RenderTarget(rtSize, rtSize, Object.Name);
        // CreatePanel paints the sprite with the target's texture, so the target has to exist
        // first.
        _panel = CreatePanel(panelLocalPos, panelLocalScale, panelLocalRotation);
        _uiDocument = new Root { Name = Object.Name, CanvasHeight = rtSize, Target = _dynamicRT };
        _uiDocument.AddSheet(Layouts.Sheet("UI/Common.css"));
        Show(true);
        return Task.CompletedTask;
    }

    public Task AddUI(UIWidget widget)
    {
        (_uiDocument ?? throw new InvalidOperationException("SceneUi.Init comes before AddUI.")).Add(widget.RootElement!);
        return Task.CompletedTask;
    }

    public void ChangePanel(Vector3 panelLocalPos, Vector3 panelLocalScale)
    {
        _panel!.Transform.LocalScale = panelLocalScale;
        _panel.Transform.LocalPosition = panelLocalPos;
        _panel.Get<Sprite>()!.Size = SizeOf(panelLocalScale);
    }

    public void Release()
    {
        // Show needs the document, so it comes before the fields are emptied; otherwise isShown
        // would stay true and the Show(true) of the next Init would do nothing.
        Show(false);
        _dynamicRT?.Dispose();
        _panel.Alive()?.Destroy();
        (_dynamicRT, _uiDocument, _panel) = (null, null, null);
    }

    protected override void Update()
    {
        if (_uiDocument == null || (_curTime += Time.Delta) < CheckInterval)
            return;
        _curTime = 0;
        // Compared squared: 5 metres give 25 and show the document, 6 give 36 and hide it. With
        // neither player nor camera it stays as it was.
        if (Viewer is { } viewer)
            Show(Vector3.DistanceSquared(Transform.Position, viewer.Position) <= FarAway);
    }

    protected override void LateUpdate()
    {
        if (!AutoRotate || _panel.Alive() is not { } panel || Camera.Main is not { } camera)
            return;
        // The panel gets the camera's yaw turned by half a circle: 30 becomes 210 and 270 becomes
        // 90. Its other two angles stay.
        var yaw = camera.Transform.WorldAngles.Y;
        panel.Transform.WorldAngles = panel.Transform.WorldAngles with { Y = yaw <= 180 ? yaw + 180 : yaw - 180 };
    }

    protected override void OnDestroy() => Release();

    /// Before he is in the city the camera stands for him.
    static Transform? Viewer => PlayerManager.PlayerTransform ?? Camera.Main?.Transform;

    SceneObject CreatePanel(Vector3 panelLocalPos, Vector3 panelLocalScale, Vector3 panelLocalRotation)
    {
        var plane = new SceneObject("3DPanel", Transform);
        plane.Transform.LocalScale = panelLocalScale;
        plane.Transform.LocalPosition = panelLocalPos;
        plane.Transform.LocalAngles = panelLocalRotation;
        var sprite = plane.Add<Sprite>();
        (sprite.Size, sprite.Painted) = (SizeOf(panelLocalScale), _dynamicRT!.Texture);
        return plane;
    }

    /// The plane looks along its forward axis, so its picture is seen from there.
    static Vector2 SizeOf(Vector3 scale) => new(-scale.X, scale.Y);

    void Show(bool shown)
    {
        // Roots hears only of changes, so the check in Update can repeat the same answer freely.
        if (shown == isShown || _uiDocument == null)
            return;
        isShown = shown;
        if (shown)
            Roots.Show(_uiDocument);
        else
            Roots.Hide(_uiDocument);
    }
}
