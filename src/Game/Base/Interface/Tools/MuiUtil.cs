using Engine.Drawing;
using Engine.Input;
using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>
/// Converts positions between the screen, the canvas and the world. The canvas is 1080 units high, with its origin in the upper left
/// corner. The screen is measured in pixels from its lower left corner.
/// </summary>
public static partial class MuiUtil
{
    public const int CanvasHeight = 1080;

    /// <summary>Size of the ellipse that limits the markers of distant targets, as a fraction of the canvas.</summary>
    public const float ScreenEllipseWidthPercent = 0.8f, ScreenEllipseHeightPercent = 0.8f;

    /// <summary>Pixels per unit of the canvas.</summary>
    public static float CanvasScale => Graphics.ScreenSize.Y / CanvasHeight;

    public static Vector2 CanvasSize => new(Graphics.ScreenSize.X / CanvasScale, CanvasHeight);

    public static Vector2 CanvasCenter => CanvasSize / 2;

    public static Vector2 EllipseHalfSize => CanvasSize * new Vector2(ScreenEllipseWidthPercent, ScreenEllipseHeightPercent) / 2;

    public static Vector2 RootViewSize => UIManager.RootView.Box.Size;

    /// <summary>Position of the mouse on the canvas. Like the canvas, the mouse is measured from the upper left corner.</summary>
    public static Vector2 MouseUiPos => Devices.MousePosition / CanvasScale;

    public static Vector2 ScreenToPanel(Vector2 screenPos) =>
        new(screenPos.X / CanvasScale, (Graphics.ScreenSize.Y - screenPos.Y) / CanvasScale);

    public static Vector2 CanvasToScreen(Vector2 canvasPos) =>
        new(canvasPos.X * CanvasScale, Graphics.ScreenSize.Y - canvasPos.Y * CanvasScale);

    public static bool ContainsPoint(Element ve, Vector2 uiPos) => ve.WorldBox.Contains(uiPos);

    public static bool IsPointerOverAnyUi() => UIManager.RootView.PickAt(MouseUiPos) != null;

    /// <summary>Returns the position for a tooltip beside an element, on the side with more room.</summary>
    public static Vector2 CalcPopProperPosWithElement(Element ve, float tipWidth, float tipHeight, float xSpace)
    {
        var box = ve.WorldBox;
        var isLeft = box.X - UIManager.SafePadding < RootViewSize.X * 0.5f;
        return new Vector2(isLeft ? box.Right - UIManager.SafePadding + xSpace : LeftOf(box, tipWidth, xSpace), TopBeside(box, tipHeight));
    }

    public static Vector2 SocialCalcPopProperPosWithElement(Element ve, float tipWidth, float tipHeight, float xSpace) =>
        new(LeftOf(ve.WorldBox, tipWidth, xSpace), TopBeside(ve.WorldBox, tipHeight));

    /// <summary>Returns the position for a tooltip beside the mouse. It moves to the other side where it would leave the canvas.</summary>
    public static Vector2 CalcTipProperPosUnderMouse(float tipWidth, float tipHeight, float xOffset, float yOffset)
    {
        var mouse = MouseUiPos;
        return new Vector2(Beside(mouse.X, xOffset, tipWidth, CanvasSize.X), Beside(mouse.Y, yOffset, tipHeight, CanvasHeight));

        static float Beside(float at, float offset, float size, float end) => at + offset + size > end ? at - offset - size : at + offset;
    }

    /// <summary>Returns the position of a world point on the canvas. Returns false if the point isn't on the screen.</summary>
    public static bool CalcWorldPosToUiPos(Vector3 worldPos, out Vector2 outPos)
    {
        var seen = Camera.Main!.WorldToScreen(worldPos);
        var size = Graphics.ScreenSize;
        var isSeen = seen is { X: >= 0, Y: >= 0, Z: >= 0 } && seen.X <= size.X && seen.Y <= size.Y;
        var share = new Vector2(seen.X / size.X, 1 - seen.Y / size.Y) * RootViewSize;
        outPos = isSeen ? new Vector2(MathF.Floor(share.X), MathF.Floor(share.Y)) : Vector2.Zero;
        return isSeen;
    }

    /// <summary>
    /// Returns the marker's position for a target in the world. If the target is outside of the ellipse, returns false, the nearest point
    /// on the ellipse, and the direction in degrees, counter-clockwise from the right.
    /// </summary>
    public static bool CalccTargetPosInEllipse(Vector3 targetWorldPos, out Vector2 outPos, out float rotate)
    {
        var seen = Camera.Main!.WorldToScreen(targetWorldPos);
        // Targets behind the camera are marked at the lower edge.
        return CalcEllipseScreenPoint(new Vector2(seen.X, seen.Z < 0 ? -Graphics.ScreenSize.Y : seen.Y), out outPos, out rotate);
    }

    /// <summary>Lets mouse input pass through an element and everything in it. Buttons can be excepted.</summary>
    public static void DisableAllPickingEvent(Element ve, bool exceptButton)
    {
        if (!exceptButton || ve is not MButton)
            ve.Picking = Picking.Ignore;
        foreach (var child in ve.Children)
            DisableAllPickingEvent(child, exceptButton);
    }

    /// <summary>
    /// Lets mouse input pass through an element and everything in it. Elements of the excepted types aren't changed, and neither is their
    /// content, unless they are buttons.
    /// </summary>
    public static void DisableAllPickingEvent(Element ve, ICollection<Type> exceptTypes)
    {
        var isSpared = exceptTypes.Contains(ve.GetType());
        if (isSpared && ve is not MButton)
            return;
        if (!isSpared)
            ve.Picking = Picking.Ignore;
        foreach (var child in ve.Children)
        {
            if (isSpared)
                child.Picking = Picking.Ignore;
            DisableAllPickingEvent(child, exceptTypes);
        }
    }

    public static void ClearWidgets<T>(List<T> widgetList) where T : ICustomWidget
    {
        foreach (var widget in widgetList)
            widget.Clear();
        widgetList.Clear();
    }

    public static void ClearWidgets<TKey, T>(Dictionary<TKey, T> widgetDict) where TKey : notnull where T : UIWidget
    {
        foreach (var widget in widgetDict.Values)
            widget.Clear();
        widgetDict.Clear();
    }

    /// <summary>Shows an image in an element once it is loaded. Returns false if there is none.</summary>
    public static async Task<bool> ShowPicture(Element element, string? path)
    {
        if (path != null && path.EndsWith(".sign", StringComparison.Ordinal))
        {
            element.Style.BackgroundImage = new SignPicture(Path.GetFileNameWithoutExtension(path));
            return true;
        }
        var picture = string.IsNullOrEmpty(path) ? null : await LoaderManager.LoadAssetAsync<Texture>(path);
        element.Style.BackgroundImage = picture == null ? null : new TexturePicture(picture);
        return picture != null;
    }

    internal static bool CalcEllipseScreenPoint(Vector2 screenPoint, out Vector2 outPos, out float rotate)
    {
        outPos = ScreenToPanel(screenPoint);
        rotate = 0;
        var away = new Vector2(outPos.X - CanvasCenter.X, CanvasCenter.Y - outPos.Y);
        var half = EllipseHalfSize;
        if ((away / half).LengthSquared() <= 1)
            return true;
        var angle = MathF.Atan2(away.Y, away.X);
        rotate = angle * Angles.ToDegrees;
        var direction = new Vector2(MathF.Cos(angle), MathF.Sin(angle));
        var radius = 1 / (direction / half).Length();
        outPos = CanvasCenter + new Vector2(direction.X, -direction.Y) * radius;
        return false;
    }

    static float LeftOf(Rect box, float tipWidth, float xSpace) => box.X - UIManager.SafePadding - tipWidth - xSpace;

    /// <summary>Aligns the upper edges, or the lower ones if the tooltip would leave the canvas.</summary>
    static float TopBeside(Rect box, float tipHeight) => box.Y + tipHeight < RootViewSize.Y ? box.Y : box.Bottom - tipHeight;
}
