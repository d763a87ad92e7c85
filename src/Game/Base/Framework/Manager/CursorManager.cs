using Engine.Input;

namespace Veyra.Base.Framework;

/// Whether the mouse points at panels or turns the camera. Several panels can want the cursor at once, so showing and
/// hiding are counted; on touch screens there is nothing to show.
public sealed class CursorManager : BaseManager<CursorManager>
{
    /// Losing the window hides the cursor when this is set.
    public static bool FromAlt;

    static int cursorCount;

    public static bool CursorVisible => Cursor.IsVisible;

    public static void ShowCursor()
    {
        if (Define.platformType != EPlatformType.Standalone)
            return;
        MLog.Debug?.Log(LogModule.Gameplay + " CursorManager ShowCursor 显示光标");
        cursorCount++;
        ForceShowCursor();
    }

    public static void HideCursor()
    {
        if (Define.platformType != EPlatformType.Standalone)
            return;
        MLog.Debug?.Log(LogModule.Gameplay + " CursorManager 隐藏光标");
        if (--cursorCount >= 1)
            return;
        cursorCount = 0;
        LockCursor();
        LetMouseAct(true);
    }

    public static void ForceShowCursor()
    {
        Cursor.Lock = CursorLock.Confined;
        Cursor.IsVisible = true;
        LetMouseAct(false);
    }

    public static void ForceHideCursor()
    {
        cursorCount = 0;
        LockCursor();
        LetMouseAct(true);
        if (InputManager.IsInstanced)
            InputManager.RefreshSnapshot();
    }

    public static void SwitchCursorState()
    {
        if (CursorVisible)
            ForceHideCursor();
        else
            ForceShowCursor();
    }

    /// A mouse at a touch screen stays a finger among others.
    public static void LockCursor()
    {
        if (Define.platformType != EPlatformType.Mobile)
        {
            Cursor.Lock = CursorLock.Locked;
            Cursor.IsVisible = false;
        }
    }

    /// The mouse moves freely without a visible pointer.
    public static void UnLockCursor()
    {
        Cursor.Lock = CursorLock.Free;
        Cursor.IsVisible = false;
    }

    /// In the world: turn the camera, click.
    static void LetMouseAct(bool value)
    {
        if (!InputManager.IsInstanced)
            return;
        InputManager.CanCameraInput = InputManager.CanMouseInput = value;
    }

    protected override Task OnInit()
    {
        Listen(InterfaceEvents.SwitchCursorState, SwitchCursorState);
        Listen(InterfaceEvents.ShowCursor, ShowCursor);
        Listen(InterfaceEvents.HideCursor, HideCursor);
        return Task.CompletedTask;
    }

    protected override void OnApplicationFocus(bool focus)
    {
        if (FromAlt && !focus)
            HideCursor();
        FromAlt &= !focus;
    }
}
