using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using static Veyra.Base.Interface.UIEnum;

namespace Veyra.Play.Phone;

/// <summary>
/// A device in the player's hand that shows panels on its screen. It is rendered on a separate stage, so that no objects can cover it, and
/// the picture is shown above the HUD. It is only rendered while it moves or its content changes.
/// </summary>
sealed class HeldDevice : IDisposable
{
    /// <summary>Height of the stage in metres, from which the city isn't visible.</summary>
    const float StageHeight = 1200;

    /// <summary>Distance between the camera and the device in metres. The device's screen is 1 m high.</summary>
    const float Distance = 4;

    /// <summary>Distance by which the hidden device is below its final position, in heights of its screen.</summary>
    const float Below = 1.6f;

    static readonly Vector3 turnedAway = new(-55, 30, 14);

    readonly Root root;
    readonly SceneObject stage;
    readonly Transform body;
    readonly Camera camera;
    readonly Element picture = new() { Name = "device", Picking = Picking.Ignore };
    readonly Vector2 screen;
    readonly Vector3 held;
    readonly float height;
    RenderTarget? target;
    int shownVersion;
    float raised;

    HeldDevice(Root root, SceneObject stage, HeldDeviceLook look)
    {
        this.root = root;
        this.stage = stage;
        (held, height) = (look.Turn, look.Height);
        screen = new Vector2((float)root.Target!.Width / root.Target.Height, 1);
        body = stage.Transform.Children[0];
        var surface = body.Find("SCREEN")!.Object.Add<Sprite>();
        (surface.Size, surface.Painted) = (screen, root.Target.Texture);
        camera = new SceneObject("Eye", stage.Transform).Add<Camera>();
        camera.Transform.SetLocalPose(new Vector3(0, 0, -Distance), Quaternion.Identity);
        (camera.CullingMask, camera.Order, camera.Clear, camera.Background) = (Layers.Mask("UI"), -1, ClearFlags.Color, default);
        (camera.Near, camera.Far, camera.Light) = (1, 2 * Distance, Daylight.Studio);
        camera.FieldOfView = 2 * MathF.Atan(look.Room / 2 / Distance) / Angles.ToRadians;
        // An enabled camera without a target would render into the window.
        camera.IsEnabled = false;
        picture.Style.Position = Position.Absolute;
        (picture.Style.Right, picture.Style.Bottom) = (look.Right, look.Bottom);
        // The margin around the device's screen has the same width on all sides.
        (picture.Style.Width, picture.Style.Height) = (height * (look.Room - 1 + screen.X), height * look.Room);
        var above = UIManager.RootView.Find(nameof(UILayer.Full))!;
        above.Parent!.Insert(above.Parent.IndexOf(above), picture);
        Show(0);
    }

    /// <summary>Position of the device: 0 is hidden, 1 is fully visible.</summary>
    internal float Raised => raised;

    internal static async Task<HeldDevice> Load(UIRoot root, string model, HeldDeviceLook look)
    {
        var place = new Vector3((int)root * 50, StageHeight, 0);
        var stage = await LoaderManager.InstantiateAsync(model, place, Quaternion.Identity, Vector3.One, null)
            ?? throw new FileNotFoundException($"There is no {model}: build the content.");
        return new HeldDevice(UIManager.RootViewDict[root], stage, look);
    }

    /// <summary>Sets whether the device's screen receives mouse and keyboard input.</summary>
    internal void Listen(bool isHeard)
    {
        root.FromScreen = isHeard ? FromScreen : null;
        root.ToScreen = isHeard ? ToScreen : null;
        root.KeepsFocus = isHeard;
    }

    internal void Show(float share)
    {
        raised = share;
        picture.IsShown = share > 0;
        // The movement is fast at first and slows down.
        var left = (1 - share) * (1 - share);
        body.SetLocalPose(new Vector3(0.2f * left, -Below * left, 0), Angles.ToRotation(Vector3.Lerp(held, turnedAway, left)));
        shownVersion = -1;
    }

    /// <summary>Renders the device if necessary. Called once per frame.</summary>
    internal void Refresh()
    {
        FitTarget();
        camera.IsEnabled = raised > 0 && shownVersion != root.Target!.Version;
        shownVersion = root.Target!.Version;
    }

    public void Dispose()
    {
        Listen(false);
        picture.Parent?.TryRemove(picture);
        stage.Alive()?.Destroy();
        target?.Dispose();
    }

    /// <summary>Adapts the resolution of the picture to its size on the screen.</summary>
    void FitTarget()
    {
        var scale = UIManager.RootView.PixelsPerUnit;
        var (width, rows) = ((int)(picture.Box.Width * scale), (int)(picture.Box.Height * scale));
        if (width <= 0 || rows <= 0 || target?.Width == width && target.Height == rows)
            return;
        target?.Dispose();
        camera.Target = target = new RenderTarget(width, rows, "held device");
        picture.Style.BackgroundImage = new TexturePicture(target.Texture);
        shownVersion = -1;
    }

    /// <summary>Converts a position on the game's screen, in pixels, to the canvas of the device.</summary>
    Vector2 FromScreen(Vector2 pixel)
    {
        if (target == null)
            return new Vector2(float.NaN);
        var at = pixel - Corner;
        var ray = camera.ScreenToRay(new Vector2(at.X, target.Height - at.Y));
        var origin = body.ToLocal(ray.Origin);
        var way = body.DirectionToLocal(ray.Direction);
        var hit = origin - way * (origin.Z / way.Z);
        var share = new Vector2(hit.X / screen.X + 0.5f, 0.5f - hit.Y);
        return share is { X: >= 0 and <= 1, Y: >= 0 and <= 1 } ? share * Canvas : new Vector2(float.NaN);
    }

    Vector2 ToScreen(Vector2 point)
    {
        var share = point / Canvas;
        var seen = camera.WorldToScreen(body.ToWorld(new Vector3((share.X - 0.5f) * screen.X, 0.5f - share.Y, 0)));
        return new Vector2(seen.X, (target?.Height ?? 0) - seen.Y) + Corner;
    }

    Vector2 Canvas => new(root.CanvasHeight * screen.X, root.CanvasHeight);

    Vector2 Corner => picture.WorldBox.Position * UIManager.RootView.PixelsPerUnit;
}
