using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using static Veyra.Base.Interface.UIEnum;

namespace Veyra.Play.Phone;

/// A thing in the hand whose screen shows a root of the interface. It lies on a small stage of its own, so that no wall comes
/// between, and an element over the HUD shows the picture of that. It is drawn only while it moves or something on it changes.
sealed class HeldDevice : IDisposable
{
    /// Metres up to where no city is seen, and from the eye to the device, whose screen is 1 m high.
    const float StageHeight = 1200, Distance = 4;

    /// How far below its place it waits, in heights of the screen, and how it is turned there.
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
        // Without a target it would pass for the window's own.
        camera.IsEnabled = false;
        picture.Style.Position = Position.Absolute;
        (picture.Style.Right, picture.Style.Bottom) = (look.Right, look.Bottom);
        // The room around the screen is as wide on all sides.
        (picture.Style.Width, picture.Style.Height) = (height * (look.Room - 1 + screen.X), height * look.Room);
        var above = UIManager.RootView.Find(nameof(UILayer.Full))!;
        above.Parent!.Insert(above.Parent.IndexOf(above), picture);
        Show(0);
    }

    /// 0 is out of sight, 1 in its place.
    internal float Raised => raised;

    internal static async Task<HeldDevice> Load(UIRoot root, string model, HeldDeviceLook look)
    {
        var place = new Vector3((int)root * 50, StageHeight, 0);
        var stage = await LoaderManager.InstantiateAsync(model, place, Quaternion.Identity, Vector3.One, null)
            ?? throw new FileNotFoundException($"There is no {model}: build the content.");
        return new HeldDevice(UIManager.RootViewDict[root], stage, look);
    }

    /// Whether pointers and keys reach what it shows.
    internal void Listen(bool isHeard)
    {
        root.FromScreen = isHeard ? FromScreen : null;
        root.ToScreen = isHeard ? ToScreen : null;
        root.KeepsFocus = isHeard;
    }

    internal void Show(float share)
    {
        raised = share;
        picture.Style.Display = share > 0 ? Display.Flex : Display.None;
        // It comes fast and settles.
        var left = (1 - share) * (1 - share);
        body.SetLocalPose(new Vector3(0.2f * left, -Below * left, 0), Angles.ToRotation(Vector3.Lerp(held, turnedAway, left)));
        shownVersion = -1;
    }

    /// Once a frame.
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

    /// As many pixels as it has on the screen.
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

    /// Where the ray through that pixel meets the screen, on its canvas.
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
